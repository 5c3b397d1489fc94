/*
 * Stores the parameter rows by name and computes the game's general rules from them. Rows come in
 * through ReloadSingle; HVGeneralParam::Init then reads them through Param and Require, which
 * throw when something is missing, and fills its static fields. The rows must be loaded before
 * Init, and once it has succeeded, new rows don't reach those fields until Clear has run and Init
 * is called again.
 */
#include "simulation/catalogue/game_parameters.h"

#include <map>
#include <stdexcept>

#include "foundation/format.h"
#include "foundation/text.h"
#include "simulation/battle_rules.h"

namespace Tavro::Gameplay::Halvane {

using Foundation::Format;
using Foundation::TimeSpan;

namespace {

constexpr size_t LevelsPerRow = 10;

// Rows and flag live together so that one assignment in Clear resets both. The map keeps its nodes
// in place, so a pointer to one row survives the loading of others.
struct Parameters {
    std::map<ParamType, IParameterAttrData> Rows;
    bool RulesAreComputed = false;
};

Parameters& TheParameters() {
    static Parameters data;
    return data;
}

int32_t Param(ParamType type, size_t index) { return HVParameterAttrDataPostLoader::Param(type, index); }

// The row's first four columns follow the order of the rarities, and all four must be filled, or
// Param throws.
Foundation::SlotMap<HVRarity, int32_t> ByRarity(ParamType type) {
    using enum HVRarity;
    return {
        {Normal, Param(type, 0)}, {Rare, Param(type, 1)}, {SuperRare, Param(type, 2)}, {UltimateRare, Param(type, 3)}};
}

/// The steps of all levels, ten to a row.
std::vector<int32_t> LevelUpSteps(int32_t levelMax) {
    std::vector<int32_t> steps;
    // A level cap needs one step fewer than it has levels. With a cap of 12, steps 0 to 9 come
    // from LevelUpExp1 and step 10 from column 0 of LevelUpExp2. The comparison is signed so that
    // a cap of 0 gives an empty list instead of a huge unsigned bound.
    for (size_t i = 0; static_cast<int32_t>(i) < levelMax - 1; ++i) {
        const std::string key = Format("LevelUpExp{0}", i / LevelsPerRow + 1);
        const auto row = Foundation::ParseEnum<ParamType>(key);
        // ParamType names two such rows, enough for 20 steps and thus a cap of 21. A higher cap
        // needs a further name in the enum as well as the row.
        if (!row) throw std::invalid_argument(Format("LevelMax {0} asks for a parameter {1}.", levelMax, key));
        steps.push_back(Param(*row, i % LevelsPerRow));
    }
    return steps;
}

}  // namespace

void HVParameterAttrDataPostLoader::ReloadSingle(IParameterAttrData row) {
    // The key is parsed before the row is moved into the map.
    if (const auto type = Foundation::ParseEnum<ParamType>(row.Key)) {
        TheParameters().Rows[*type] = std::move(row);
    }
}

const IParameterAttrData* HVParameterAttrDataPostLoader::Get(ParamType type) {
    const auto found = TheParameters().Rows.find(type);
    return found == TheParameters().Rows.end() ? nullptr : &found->second;
}

// An unknown name throws, but a known name whose row wasn't loaded gives null.
const IParameterAttrData* HVParameterAttrDataPostLoader::Get(std::string_view key) {
    const auto type = Foundation::ParseEnum<ParamType>(key);
    if (!type) throw std::invalid_argument(Format("No parameter is named {0}.", key));
    return Get(*type);
}

const IParameterAttrData& HVParameterAttrDataPostLoader::Require(ParamType type) {
    if (const auto* row = Get(type)) return *row;
    throw std::invalid_argument(Format("The parameter table has no row {0}.", type));
}

int32_t HVParameterAttrDataPostLoader::Param(ParamType type, size_t index) {
    const auto& row = Require(type);
    // Columns count from 0, so a row with four values answers for 0 to 3.
    if (index < row.Param.size()) return row.Param[index];
    throw std::invalid_argument(Format("The parameter {0} (row {1}) has no Param{2}: {3} of its columns are filled.",
                                       type, row.ID, index, row.Param.size()));
}

// HVGeneralParam's fields keep their old values until Init runs again. BattleRules is told to
// forget too, so that nothing it holds outlasts the rows.
void HVParameterAttrDataPostLoader::Clear() {
    TheParameters() = {};
    BattleRules::Forget();
}

void HVGeneralParam::Init() {
    if (TheParameters().RulesAreComputed) return;
    const auto& row = HVParameterAttrDataPostLoader::Require;

    // The cap comes first because it decides how many steps are read next.
    CardLevelMax = Param(ParamType::LevelMax, 0);
    CardLevelUpExp = LevelUpSteps(CardLevelMax);
    CardToExp = ByRarity(ParamType::RankToExp);
    CardToDust = ByRarity(ParamType::RankToDust);
    CardBeginLevel = ByRarity(ParamType::RankBeginLevel);
    DailyRewardCoolDownTime = row(ParamType::HVDailyRewardCoolDownTime).Param;
    GridRewardMax = Param(ParamType::HVGridRewardConst, 0);
    // These columns are switches: above 0 is on, 0 or less is off.
    EnableGridRewardOnRank = Param(ParamType::HVGridRewardConst, 1) > 0;
    EnableGridRewardOnFree = Param(ParamType::HVGridRewardConst, 2) > 0;
    GridPushMsgCountDown = Param(ParamType::HVGridRewardConst, 3);
    WinnerRewardLimit = Param(ParamType::HVMisc, 0);
    // The column counts minutes, so 60 makes an hour.
    ChangeNameCd = TimeSpan{Param(ParamType::HVMisc, 1) * TimeSpan::PerMinute};
    GuildListCount = Param(ParamType::GuildConfig, 0);
    GuildCreateLevelLimit = Param(ParamType::GuildConfig, 1);
    GuildCreateGoldPrice = Param(ParamType::GuildConfig, 2);
    GuildMemberLimit = Param(ParamType::GuildConfig, 3);
    GuildNameLimit = Param(ParamType::GuildConfig, 4);
    VarskRewardId = Param(ParamType::VarskReward, 0);
    VarskRewardNum = Param(ParamType::VarskReward, 1);
    VarskRewardMail = row(ParamType::VarskReward).ParamString;
    const std::string& commands = row(ParamType::GMCommandOnLogin).ParamString;
    // An empty text gives no commands, without asking Split; "a;b" gives two.
    GmCommandsOnLogin = commands.empty() ? std::vector<std::string>{} : Foundation::Split(commands, ';');
    MoneyOfChangeQuest = Param(ParamType::HVQuestConst, 0);
    DiamondOfChangeQuest = Param(ParamType::HVQuestConst, 1);
    QuestNumInit = Param(ParamType::HVQuestConst, 2);
    QuestNumMax = Param(ParamType::HVQuestConst, 3);
    // This column counts hours, so 48 makes two days.
    SpecialPackStayPeriod = TimeSpan{Param(ParamType::SpecialPackStayPeriod, 0) * TimeSpan::PerHour};
    NewbieShopId = Param(ParamType::SpecialPackStayPeriod, 1);
    AccountInitialQuests = row(ParamType::AccountInitialQuests).Param;
    TournamentHandCardLevel = Param(ParamType::TournamentDefine, 0);
    // Reads the sixth column, so a shorter row makes Init throw.
    SeachAiNum = Param(ParamType::MatchAIPrarm, 5);

    // Set last, so that an Init which threw midway starts over on the next call.
    TheParameters().RulesAreComputed = true;
}

}  // namespace Tavro::Gameplay::Halvane
