/*
 * Turns a stored replay into what the lists show: its two fighters, the share of the field each
 * holds, and its age in words. FightersOf unpacks three records and joins them by slot; the two
 * text functions work on plain values.
 */
#include "screens/replays/replay_summary.h"

#include <algorithm>
#include <cmath>

#include "foundation/format.h"
#include "foundation/log.h"
#include "framework/script_localization.h"
#include "simulation/packed_records.h"

namespace Tavro::Gameplay::Halvane {

std::array<std::optional<ReplayFighter>, 2> FightersOf(const HVReplayMetaInfoData& replay, int64_t playerId) {
    std::array<std::optional<ReplayFighter>, 2> fighters;
    try {
        const HVInitInfoData init = HVReplayAgent::TryUnpack(replay.InitData);
        const auto decks = Unpack<HVAllPlayerBattleStatusInfoData>(replay.CardData);
        const auto result = Unpack<HVBattleResult>(replay.ResultData);
        for (size_t i = 0; i < fighters.size(); ++i) {
            const auto* player = init.Fighters.Slot(i);
            const auto* deck = decks.PlayerStatusArray.Slot(i);
            // A slot missing in either record leaves that fighter empty. The records are unpacked
            // before the loop, so an unpacking that throws leaves both empty.
            if (!player || !deck) continue;
            fighters[i] = ReplayFighter{player->PlayerName,
                                        player->CampId,
                                        deck->Profession,
                                        i == 0 ? result.GridP1 : result.GridP2,
                                        {deck->CardList.begin(), deck->CardList.end()}};
        }
    } catch (const std::runtime_error& error) {
        Foundation::ShareLogger::Instance().Warn("Replay {0} can't be read: {1}", replay.ReplayId, error.what());
    }
    // Swapped only once names, decks and cell counts are joined, so each count stays with its
    // fighter.
    if (replay.PlayerId2 == playerId) std::swap(fighters[0], fighters[1]);
    return fighters;
}

std::string TerritoryShareText(int32_t cells, int32_t cellsOfField) {
    // One cell of 800 gives 0.125, which becomes 12.5, then 12, then 0.12%. cellsOfField must not
    // be 0.
    const float share = static_cast<float>(cells) * 100 / static_cast<float>(cellsOfField);
    return Foundation::Format("{0:f2}%", std::nearbyint(share * 100) / 100);  // a half to the even side, as the result
}

// 1505 minutes are 25 hours, so the parts are 1 day, 1 hour and 5 minutes. A negative age counts
// as 0 minutes.
std::string ReplayAgeText(Foundation::TimeSpan age) {
    using Foundation::Format, Foundation::TimeSpan, Framework::ScriptLocalization::Get;
    const int64_t minutes = std::max<int64_t>(0, age.Ticks / TimeSpan::PerMinute), hours = minutes / 60;
    std::string text;
    if (hours >= 24) text += Format(Get("{0,1}天"), hours / 24);
    if (hours >= 1) text += Format(Get("{0,2}小時"), hours % 24);
    return text + Format(Get("{0,2}分鐘前"), minutes % 60);
}

}  // namespace Tavro::Gameplay::Halvane
