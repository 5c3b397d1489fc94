/*
 * Collects the fighters of a battle that is about to start, one per id, and copies them in that
 * order into the battle's initial record.
 */
#include "simulation/participants.h"

#include <algorithm>

#include "foundation/log.h"

namespace Tavro::Gameplay::Halvane {

void HVInitData::AddFighter(IHVFighter fighter) {
    if (std::ranges::any_of(_fighters, [&](const auto& other) { return other.Id == fighter.Id; })) {
        Foundation::ShareLogger::Instance().Warn("[HVInitData.AddFighter] repeated fighter, skip");
        return;
    }
    _fighters.push_back(std::move(fighter));
}

HVInitInfoData HVInitData::GenInfoData(int64_t battlefieldUid) const {
    HVInitInfoData info;
    info.BattlefieldUid = battlefieldUid;
    // Both lists are set before the loop, so a battle without fighters still carries the empty
    // value; no observer is added here.
    info.Fighters = info.Observers = info.Fighters.Empty();
    for (const auto& fighter : _fighters) {
        info.Fighters.push_back({fighter.DisplayName, fighter.Id, static_cast<uint8_t>(fighter.CampId),
                                 fighter.GuildName, fighter.RankScore});
    }
    return info;
}

}  // namespace Tavro::Gameplay::Halvane
