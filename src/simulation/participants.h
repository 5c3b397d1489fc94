#pragma once

#include <any>
#include <cstdint>
#include <string>
#include <vector>

#include "records/battle_records.h"

namespace Tavro::Gameplay::Halvane {

/// Someone who takes part in a battle.
struct IHVPlayer {
    std::string DisplayName;
    int64_t Id = 0;
    HVCamp CampId = HVCamp::Obeserver;
};

struct IHVFighter : IHVPlayer {
    std::string GuildName;
    int32_t RankScore = 0;
};

/// Who takes part in a battle that is about to start.
class HVInitData {
public:
    HVInitData() = default;
    explicit HVInitData(std::any customData) : CustomData(std::move(customData)) {}

    /// Carried for whoever made this.
    std::any CustomData;

    /// Skips, with a warning, a fighter whose id is already there.
    void AddFighter(IHVFighter fighter);
    /// In the order in which they were added.
    const std::vector<IHVFighter>& GetFighterEnumerator() const { return _fighters; }

    HVInitInfoData GenInfoData(int64_t battlefieldUid) const;

private:
    std::vector<IHVFighter> _fighters;
};

}  // namespace Tavro::Gameplay::Halvane
