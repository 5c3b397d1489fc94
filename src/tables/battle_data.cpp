#include "tables/battle_data.h"

#include "battle/simulation/battle_rules.h"
#include "battle/simulation/behaviour_tree.h"
#include "battle/simulation/catalogue/catalogue.h"
#include "battle/simulation/catalogue/game_parameters.h"
#include "battle/simulation/catalogue/rank_settings.h"
#include "battle/simulation/catalogue/word_filter.h"
#include "foundation/format.h"
#include "foundation/log.h"
#include "foundation/xml.h"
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
    ErrorCollector() : LoggerBase(LogLevel::Error), _inner(ShareLogger::Instance().Inner()) {
        ShareLogger::Instance().SetInner(this);
    }
    ~ErrorCollector() override { ShareLogger::Instance().SetInner(&_inner); }

    std::vector<std::string> Errors;

private:
    void OnLogDebug(std::string_view) override {}
    void OnLogInfo(std::string_view) override {}
    void OnLogWarn(std::string_view) override {}
    void OnLogError(std::string_view text) override {
        Errors.emplace_back(text);
        if (_inner.Passes(LogLevel::Error)) _inner.Write(LogLevel::Error, text);
    }

    Foundation::ILogger& _inner;
};

/// Hands each row of a table to the catalogue, in the table's order. False when one was refused.
template <class TData>
bool Walk(const std::function<void(const TData&)>& take) {
    const auto* table = BaseScriptableParser<TData>::Instance();
    if (!table) {
        Report(TData::XmlFileName, "The table is not loaded.");
        return false;
    }
    bool allTaken = true;
    for (const int32_t key : table->GetDataIDList()) {
        try {
            take(*table->TryGetData(key));
        } catch (const std::exception& error) {
            Report(TData::XmlFileName, Format("Row {0}: {1}", key, error.what()));
            allTaken = false;
        }
    }
    return allTaken;
}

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

bool FillBattleData(const std::function<void(const RoutineAttrData&)>& onRoutine) {
    bool isGood = Walk<ParameterAttrData>(HVParameterAttrDataPostLoader::ReloadSingle);
    try {
        HVGeneralParam::Init();
        BattleRules::Get();
    } catch (const std::exception& error) {
        Report(ParameterAttrData::XmlFileName, error.what());
        isGood = false;
    }

    // Units look up their patterns and triggers as they are taken, triggers their skills, and cards their units.
    isGood &= Walk<SkillAttrData>([](const auto& row) { HVUnitDataMgr::ReloadSingleSkill(HVSkillClientData(row)); });
    isGood &= Walk<SkillTriggerAttrData>(
        [](const auto& row) { HVUnitDataMgr::ReloadSingleSkillTrigger(HVSkillTriggerData(row)); });
    isGood &= Walk<AttackPatternAttrData>(
        [](const auto& row) { HVUnitDataMgr::ReloadSingleAttackPattern(HVAttackPatternData(row)); });
    isGood &= Walk<MonsterAttrData>(TakeUnit);
    isGood &= Walk<MonsterCardAttrData>(
        [](const auto& row) { HVUnitDataMgr::ReloadSingleMonsterCard(HVMonsterCardClientData(row)); });
    isGood &= Walk<SpellAffectAttrData>(
        [](const auto& row) { HVUnitDataMgr::ReloadSingleSpellAffect(HVSpellAffectClientData(row)); });
    isGood &= Walk<SpellAttrData>([](const auto& row) {
        HVUnitDataMgr::ReloadSingleSpell(HVSpellData(row));
        HVUnitDataMgr::ReloadSingleSpellCard(HVSpellCardClientData(row));
    });
    isGood &=
        Walk<AutoDeployAttrData>([](const auto& row) { HVUnitDataMgr::ReloadSingleAutoDeploy(HVAutoDeployData(row)); });
    isGood &= Walk<BuffAttrData>([](const auto& row) { HVUnitDataMgr::ReloadSingleBuff(HVBuffData(row)); });

    isGood &= Walk<RankSettingAttrData>(HVRankSettingDataMgr::ReloadSingle);
    isGood &= Walk<EventRewardAttrData>(
        [](const auto& row) { HVEventRewardDataMgr::ReloadSingle(HVEventRewardClientData(row)); });
    isGood &= Walk<DirtyCharAttrData>([](const auto& row) { HVDirtyWordSystem::ReloadSingle(HVDirtyWordData(row)); });
    if (onRoutine) isGood &= Walk<RoutineAttrData>(onRoutine);
    return isGood;
}

std::vector<std::string> LoadGameData(const std::filesystem::path& folder) {
    ErrorCollector collector;
    HVUnitDataMgr::Clear();
    HVAiDataMgr::Clear();
    HVParameterAttrDataPostLoader::Clear();
    HVRankSettingDataMgr::Clear();
    HVEventRewardDataMgr::Clear();
    HVDirtyWordSystem::Clear();

    FolderTableSource source(folder);
    SetTableSource(&source);
    for (const auto& table : AllTables()) {
        table.Clear();
        table.LoadSO({});
    }
    SetTableSource(nullptr);

    FillBattleData();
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
    return std::move(collector.Errors);
}

}  // namespace Tavro::Gameplay::AttributeData
