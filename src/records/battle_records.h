#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "records/battle_enums.h"
#include "records/record_codec.h"

namespace Tavro::Gameplay::Halvane {

using Payload::WireArray;

/// A card in battle.
struct HVBattleCardInfoData {
    int32_t CardId = 0;
    int32_t CardLevel = 0;

    TAVRO_FIELDS(CardId, CardLevel)
};
std::string ToText(const HVBattleCardInfoData& card);

/// Someone who takes part in a battle.
struct HVPlayerInfoData {
    std::string PlayerName;
    int64_t PlayerId = 0;
    uint8_t CampId = 0;  ///< an HVCamp
    std::string GuildName;
    int32_t RankScore = 0;

    TAVRO_FIELDS(PlayerName, PlayerId, CampId, GuildName, RankScore)
};
std::string ToText(const HVPlayerInfoData& player);

/// How a battle begins.
struct HVInitInfoData {
    int64_t BattlefieldUid = 0;
    WireArray<HVPlayerInfoData> Fighters;
    WireArray<HVPlayerInfoData> Observers;

    TAVRO_FIELDS(BattlefieldUid, Fighters, Observers)
};

/// One player's cards and energy.
struct HVPlayerBattleStatusInfoData {
    uint8_t CampId = 0;       ///< an HVCamp
    int32_t Profession = 0;   ///< an HVProfession
    int32_t HandCardNum = 0;  ///< so many of the first cards are the hand, the others wait in their order
    WireArray<HVBattleCardInfoData> CardList;
    int32_t Mana = 0;
    int32_t ManaMax = 0;
    int64_t ManaTicking = 0;  ///< thousandths of one energy
    int32_t RandomSeed = 0;
    int32_t RandomTimes = 0;

    TAVRO_FIELDS(CampId, Profession, HandCardNum, CardList, Mana, ManaMax, ManaTicking, RandomSeed, RandomTimes)
};
std::string ToText(const HVPlayerBattleStatusInfoData& status);

struct HVAllPlayerBattleStatusInfoData {
    WireArray<HVPlayerBattleStatusInfoData> PlayerStatusArray;

    TAVRO_FIELDS(PlayerStatusArray)
};

/// A card played.
struct HVDeployInfoData {
    uint8_t OwnCamp = 0;  ///< an HVCamp
    std::optional<HVBattleCardInfoData> Card;
    float PosX = 0;
    float PosY = 0;
    int32_t TargetUid = 0;  ///< the unit that a spell aims at, or 0

    TAVRO_FIELDS(OwnCamp, Card, PosX, PosY, TargetUid)
};

/// What was played in one tick.
struct HVTickInfoData {
    int32_t Tick = 0;
    WireArray<HVDeployInfoData> DeployList;

    TAVRO_FIELDS(Tick, DeployList)
};

/// One player's energy at a tick.
struct HVPlayerTickInfoData {
    uint8_t CampId = 0;  ///< an HVCamp
    int32_t Mana = 0;
    int64_t ManaTicking = 0;  ///< thousandths of one energy

    TAVRO_FIELDS(CampId, Mana, ManaTicking)
};

/// All that a battle needs to go on by one tick.
struct HVTickFullInfoData {
    int64_t BattlefieldUid = 0;
    WireArray<HVPlayerTickInfoData> PlayerDataList;
    std::optional<HVTickInfoData> TickData;
    Foundation::DateTime TickTime;

    TAVRO_FIELDS(BattlefieldUid, PlayerDataList, TickData, TickTime)
};

/// A run of ticks.
struct HVDeployCmdQueueInfoData {
    WireArray<HVTickInfoData> TickInfoDataList;

    TAVRO_FIELDS(TickInfoDataList)
};

struct HVBattlePlayerMiscInfoData {
    int64_t PlayerId = 0;
    uint8_t CampId = 0;  ///< an HVCamp
    int64_t HeadIconId = 0;

    TAVRO_FIELDS(PlayerId, CampId, HeadIconId)
};
std::string ToText(const HVBattlePlayerMiscInfoData& player);

/// What a battle looks like.
struct HVBattleMiscInfoData {
    int32_t BattleStage = 0;  ///< selects the art of the battlefield
    WireArray<HVBattlePlayerMiscInfoData> PlayerDataArray = WireArray<HVBattlePlayerMiscInfoData>::Empty();
    /// The players while the record is being made; Build puts them where they travel.
    std::vector<HVBattlePlayerMiscInfoData> PlayerDataList;

    void Build() { PlayerDataArray = PlayerDataList; }

    TAVRO_SOME_FIELDS(BattleStage, PlayerDataArray)
};

/// All that is needed to come back into a running battle.
struct HVReinitInfoData {
    std::optional<HVInitInfoData> InitData;
    std::optional<HVBattleMiscInfoData> BattleMiscInfoData;
    std::optional<HVAllPlayerBattleStatusInfoData> CardData;  ///< hands and energy as it began
    std::optional<HVDeployCmdQueueInfoData> CmdQueue;         ///< every tick so far in which something was played

    TAVRO_FIELDS(InitData, BattleMiscInfoData, CardData, CmdQueue)
};

/// How a battle ended, for the player who receives it.
struct HVBattleResultInfoData {
    int32_t Tick = 0;
    HVCamp Winner = HVCamp::Obeserver;  ///< no camp after a draw
    int32_t GridP1 = 0;
    int32_t GridP2 = 0;
    int32_t RankStage = 0;
    int32_t RankScore = 0;  ///< 0 or less: the battle did not count for the rank
    int64_t Orb = 0;
    int16_t PlayerLevel = 0;
    int32_t PlayerExp = 0;

    TAVRO_FIELDS(Tick, Winner, GridP1, GridP2, RankStage, RankScore, Orb, PlayerLevel, PlayerExp)
};

}  // namespace Tavro::Gameplay::Halvane
