#pragma once

#include <algorithm>
#include <cstdint>
#include <map>
#include <utility>
#include <vector>

#include "records/battle_records.h"

namespace Tavro::Gameplay::Halvane {

/// What was ordered in each tick of a battle, in order.
template <class Command>
class TickQueue {
public:
    void Add(int32_t tick, Command command) { _ticks[tick].push_back(std::move(command)); }

    /// The tick's live list, which stays where it is, or null when nothing was ever added for the tick.
    std::vector<Command>* Query(int32_t tick) {
        const auto found = _ticks.find(tick);
        return found == _ticks.end() ? nullptr : &found->second;
    }
    const std::vector<Command>* Query(int32_t tick) const { return const_cast<TickQueue*>(this)->Query(tick); }

    void Clear() { _ticks.clear(); }

    auto begin() const { return _ticks.begin(); }
    auto end() const { return _ticks.end(); }

protected:
    std::map<int32_t, std::vector<Command>> _ticks;
};

/// The cards played in a battle: recorded for its replay, or to be replayed.
class HVDeployCmdQueue : public TickQueue<HVDeployInfoData> {
public:
    /// The latest tick for which something was added, or -1.
    int32_t MaxTick() const { return _maxTick; }

    void Add(int32_t tick, HVDeployInfoData command);
    /// A copy of what the tick holds.
    HVTickInfoData GenTickInfoData(int32_t tick) const;
    /// Takes over a received run of ticks. Throws std::invalid_argument for a tick that is already there.
    void Restore(const HVDeployCmdQueueInfoData& data);

    /// Leaves only the commands of that camp.
    void Filter(HVCamp camp);
    /// Gives every command to that camp; those of the other one are mirrored through the field's centre.
    void SetCamp(HVCamp camp);

    void Clear();

private:
    int32_t _maxTick = -1;
};

/// An emoji shown by a player.
struct HVEmojiInfoData {
    uint8_t OwnCamp = 0;  ///< an HVCamp
    int32_t EmojiId = 0;

    TAVRO_FIELDS(OwnCamp, EmojiId)
};

using HVEmojiQueue = TickQueue<HVEmojiInfoData>;

}  // namespace Tavro::Gameplay::Halvane
