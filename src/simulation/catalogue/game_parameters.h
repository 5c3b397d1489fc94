#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/date_time.h"
#include "foundation/slot_map.h"
#include "simulation/catalogue/attribute_rows.h"
#include "simulation/catalogue/catalogue_enums.h"

namespace Tavro::Gameplay::Halvane {

/// The parameter rows that the game reads. A row's key is the name.
TAVRO_ENUM(ParamType, int32_t, HVBattleFieldConst, LevelMax, LevelUpExp1, LevelUpExp2, RankToExp, RankToDust, DustToExp,
           RankBeginLevel, LadderRankParam, LadderMatchParam, FreeBattleMatchParam, MatchAIPrarm, HVBattleFieldSizeX,
           HVBattleFieldSizeY, HVAttackRangeExtend, HVCardConst, HVQuestConst, HVBattlefieldTimeConst,
           HVBattlefieldGridConst, HVDailyRewardCoolDownTime, HVGridRewardConst, GuildConfig, HVMisc, VarskReward,
           GMCommandOnLogin, SpecialPackStayPeriod, AccountInitialQuests, TournamentDefine)

/// The parameter table by what its rows are for.
class HVParameterAttrDataPostLoader {
public:
    /// Keeps the row in place of an earlier one of that key; a row whose key names no parameter is left out.
    static void ReloadSingle(IParameterAttrData row);

    /// Null when there is no such row.
    static const IParameterAttrData* Get(ParamType type);
    /// By name; throws std::invalid_argument for a text that names no parameter.
    static const IParameterAttrData* Get(std::string_view key);

    // For those who can't do without: these throw std::invalid_argument that names the row and what it lacks.

    static const IParameterAttrData& Require(ParamType type);
    static int32_t Param(ParamType type, size_t index);
    static float Param10(ParamType type) { return Require(type).Param10; }

    /// Forgets all rows and the rules computed from them, for programs that load another content.
    static void Clear();
};

/// The game's rules, computed once from the parameter rows.
class HVGeneralParam {
public:
    /// Throws std::invalid_argument when a row or value is missing. Later calls do nothing.
    static void Init();

    static inline int32_t CardLevelMax = 0;
    /// From level 1 to 2, from 2 to 3 and so on.
    static inline std::vector<int32_t> CardLevelUpExp;
    static inline Foundation::SlotMap<HVRarity, int32_t> CardToExp;
    static inline Foundation::SlotMap<HVRarity, int32_t> CardToDust;
    static inline Foundation::SlotMap<HVRarity, int32_t> CardBeginLevel;
    static inline std::vector<int32_t> DailyRewardCoolDownTime;
    static inline int32_t GridRewardMax = 0;
    static inline bool EnableGridRewardOnRank = false;
    static inline bool EnableGridRewardOnFree = false;
    static inline int32_t GridPushMsgCountDown = 0;
    static inline int32_t WinnerRewardLimit = 0;
    static inline Foundation::TimeSpan ChangeNameCd;
    static inline int32_t GuildListCount = 0;
    static inline int32_t GuildCreateLevelLimit = 0;
    static inline int32_t GuildCreateGoldPrice = 0;
    static inline int32_t GuildMemberLimit = 0;
    static inline int32_t GuildNameLimit = 0;
    static inline int32_t VarskRewardId = 0;
    static inline int32_t VarskRewardNum = 0;
    static inline std::string VarskRewardMail;
    static inline std::vector<std::string> GmCommandsOnLogin;
    static inline int32_t MoneyOfChangeQuest = 0;
    static inline int32_t DiamondOfChangeQuest = 0;
    static inline int32_t QuestNumInit = 0;
    static inline int32_t QuestNumMax = 0;
    static inline Foundation::TimeSpan SpecialPackStayPeriod;
    static inline int32_t NewbieShopId = 0;
    static inline std::vector<int32_t> AccountInitialQuests;
    static inline int32_t TournamentHandCardLevel = 0;
    static inline int32_t SeachAiNum = 0;
};

}  // namespace Tavro::Gameplay::Halvane
