/*
 * Moves the rows of loaded tables into the battle's catalogue and the game's rules. LoadGameData
 * does the whole round: it forgets the old data, loads each listed table from a folder, calls
 * FillBattleData and then reads the behaviour texts. FillBattleData sends its tables through one
 * TableWalk, which carries the outcome from table to table. Errors travel through the shared
 * logger, where LoadGameData picks them up with an ErrorCollector.
 */
#include "tables/battle_data.h"

#include "foundation/format.h"
#include "foundation/log.h"
#include "foundation/xml.h"
#include "simulation/battle_rules.h"
#include "simulation/behaviour_tree.h"
#include "simulation/catalogue/catalogue.h"
#include "simulation/catalogue/game_parameters.h"
#include "simulation/catalogue/rank_settings.h"
#include "simulation/catalogue/word_filter.h"
#include "tables/all_tables.h"
#include "tables/client_records.h"
#include "tables/table_source.h"

namespace Tavro::Gameplay::AttributeData {
namespace {

using namespace Halvane;
using Foundation::Format;
using Foundation::LogLevel;
using Foundation::ShareLogger;

void Report(std::string_view table, std::string_view error) {
    ShareLogger::Instance().Error("[{0}] {1}", table, error);
}

/// Notes the errors that the shared logger gets while it lives, and passes them on.
class ErrorCollector final : public Foundation::LoggerBase {
public:
    // The former logger is held by reference and put back by the destructor, so it must outlive
    // the collector, and nested collectors must end in reverse order.
    ErrorCollector() : LoggerBase(LogLevel::Error), _inner(ShareLogger::Instance().Inner()) {
        ShareLogger::Instance().SetInner(this);
    }
    ~ErrorCollector() override { ShareLogger::Instance().SetInner(&_inner); }

    std::vector<std::string> Errors;

private:
    // While the collector lives, texts below error level end here and don't reach the former
    // logger.
    void OnLogDebug(std::string_view) override {}
    void OnLogInfo(std::string_view) override {}
    void OnLogWarn(std::string_view) override {}
    void OnLogError(std::string_view text) override {
        Errors.emplace_back(text);
        // The former logger's level decides only about passing the text on; the list has it
        // already.
        if (_inner.Passes(LogLevel::Error)) _inner.Write(LogLevel::Error, text);
    }

    Foundation::ILogger& _inner;
};

/// Hands the rows of tables to the catalogue, and notes whether all were taken.
struct TableWalk {
    bool StopsAtError;
    // Never returns to true, so one failure marks the whole walk, whatever succeeds later.
    bool IsGood = true;

    bool GoesOn() const { return IsGood || !StopsAtError; }

    void Fail(std::string_view table, std::string_view error) {
        Report(table, error);
        IsGood = false;
    }

    template <class TData>
    void Over(const std::function<void(const TData&)>& take) {
        // After a failure with StopsAtError, the remaining tables are skipped without a report of
        // their own.
        if (!GoesOn()) return;
        const auto* table = BaseScriptableParser<TData>::Instance();
        if (!table) return Fail(TData::XmlFileName, "The table is not loaded.");
        for (const int32_t key : table->GetDataIDList()) {
            // The try stands inside the loop, so a bad row costs only itself. With keys 1, 2 and 3
            // where row 2 throws, rows 1 and 3 are still taken; with StopsAtError, row 3 is
            // skipped too.
            try {
                if (GoesOn()) take(*table->TryGetData(key));
            } catch (const std::exception& error) {
                Fail(TData::XmlFileName, Format("Row {0}: {1}", key, error.what()));
            }
        }
    }
};

// Monsters and totems share one table, and UnitType picks the record. A row of another type is
// left out without an error, so the walk stays good.
void TakeUnit(const MonsterAttrData& row) {
    switch (static_cast<HVUnitType>(row.UnitType)) {
        case HVUnitType::Monster:
            return HVUnitDataMgr::AddUnitData(HVMonsterClientData(row, HVUnitDataMgr::ReloadSingleMonster(row)));
        case HVUnitType::Totem:
            return HVUnitDataMgr::AddUnitData(HVTotemClientData(row, HVUnitDataMgr::ReloadSingleMonster(row)));
        default: return;
    }
}

}  // namespace

bool FillBattleData(const FillSettings& settings) {
    TableWalk walk{settings.StopsAtError};
    walk.Over<ParameterAttrData>(HVParameterAttrDataPostLoader::ReloadSingle);
    if (!walk.GoesOn()) return false;
    // The rules need the parameters taken above. Whatever Init, Get or OnParameters throws is
    // reported under the parameter table, and with StopsAtError it turns the walks below into
    // no-ops.
    try {
        HVGeneralParam::Init();
        BattleRules::Get();
        if (settings.OnParameters) settings.OnParameters();
    } catch (const std::exception& error) {
        walk.Fail(ParameterAttrData::XmlFileName, error.what());
    }

    // Units look up their patterns and triggers as they are taken, triggers their skills, and cards their units.
    walk.Over<SkillAttrData>([](const auto& row) { HVUnitDataMgr::ReloadSingleSkill(HVSkillClientData(row)); });
    walk.Over<SkillTriggerAttrData>(
        [](const auto& row) { HVUnitDataMgr::ReloadSingleSkillTrigger(HVSkillTriggerData(row)); });
    walk.Over<AttackPatternAttrData>(
        [](const auto& row) { HVUnitDataMgr::ReloadSingleAttackPattern(HVAttackPatternData(row)); });
    walk.Over<MonsterAttrData>(TakeUnit);
    walk.Over<MonsterCardAttrData>(
        [](const auto& row) { HVUnitDataMgr::ReloadSingleMonsterCard(HVMonsterCardClientData(row)); });
    walk.Over<SpellAffectAttrData>(
        [](const auto& row) { HVUnitDataMgr::ReloadSingleSpellAffect(HVSpellAffectClientData(row)); });
    // One row yields two records, the spell and its card. If the card throws, the row is reported
    // but the spell taken before it stays.
    walk.Over<SpellAttrData>([](const auto& row) {
        HVUnitDataMgr::ReloadSingleSpell(HVSpellData(row));
        HVUnitDataMgr::ReloadSingleSpellCard(HVSpellCardClientData(row));
    });
    walk.Over<AutoDeployAttrData>(
        [](const auto& row) { HVUnitDataMgr::ReloadSingleAutoDeploy(HVAutoDeployData(row)); });
    walk.Over<BuffAttrData>([](const auto& row) { HVUnitDataMgr::ReloadSingleBuff(HVBuffData(row)); });

    walk.Over<RankSettingAttrData>(HVRankSettingDataMgr::ReloadSingle);
    walk.Over<EventRewardAttrData>(
        [](const auto& row) { HVEventRewardDataMgr::ReloadSingle(HVEventRewardClientData(row)); });
    walk.Over<DirtyCharAttrData>([](const auto& row) { HVDirtyWordSystem::ReloadSingle(HVDirtyWordData(row)); });
    // Without a receiver the calendar isn't walked, so its table may then be unloaded without
    // making the result false.
    if (settings.OnRoutine) walk.Over<RoutineAttrData>(settings.OnRoutine);
    return walk.IsGood;
}

void ForgetGameData() {
    HVUnitDataMgr::Clear();
    HVAiDataMgr::Clear();
    HVParameterAttrDataPostLoader::Clear();
    HVRankSettingDataMgr::Clear();
    HVEventRewardDataMgr::Clear();
    HVDirtyWordSystem::Clear();
    for (const auto& table : AllTables())
        table.Clear();
}

std::vector<std::string> LoadGameData(const std::filesystem::path& folder) {
    // Stands first, so that it also gathers errors from the clearing and loading.
    ErrorCollector collector;
    ForgetGameData();

    FolderTableSource source(folder);
    // The source is a local object, hence the reset to null after the loop. LoadSO gets an empty
    // callback and nothing waits for it, so the tables must be complete when it returns.
    SetTableSource(&source);
    for (const auto& table : AllTables())
        table.LoadSO({});
    SetTableSource(nullptr);

    FillBattleData();
    // Holds the folder by reference, so the loader is replaced by an empty one before this
    // function returns. Only the first child of the root is handed on; a file that fails is
    // reported under its behaviour's name.
    HVAiDataMgr::RegLoader([&folder](const std::string& aiName, const HVAiDataMgr::OnPattern& onPattern) {
        try {
            const auto root = Foundation::XmlElement::Load((folder / "AI" / (aiName + ".xml")).string());
            if (root.Children.empty()) throw std::invalid_argument("The root holds no tree.");
            onPattern(root.Children.front());
        } catch (const std::exception& error) {
            Report(aiName, error.what());
        }
    });
    HVAiDataMgr::LoadAllAi();
    HVAiDataMgr::RegLoader({});
    // Errors is a member, so without the move the return would copy it.
    return std::move(collector.Errors);
}

}  // namespace Tavro::Gameplay::AttributeData
