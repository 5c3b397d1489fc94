/*
 * Stores orders by tick and rewrites them by camp. The latest tick is tracked beside the map: Add
 * and Restore raise it, Filter leaves it as it is, and Clear puts it back to -1.
 */
#include "simulation/command_queues.h"

#include <stdexcept>

#include "foundation/format.h"

namespace Tavro::Gameplay::Halvane {

void HVDeployCmdQueue::Add(int32_t tick, HVDeployInfoData command) {
    // This hides the base method, which isn't virtual; adding through a TickQueue reference would
    // leave _maxTick behind.
    TickQueue::Add(tick, std::move(command));
    _maxTick = std::max(_maxTick, tick);
}

HVTickInfoData HVDeployCmdQueue::GenTickInfoData(int32_t tick) const {
    const auto* commands = Query(tick);
    return {tick, commands ? *commands : std::vector<HVDeployInfoData>{}};
}

void HVDeployCmdQueue::Restore(const HVDeployCmdQueueInfoData& data) {
    for (const auto& tick : data.TickInfoDataList) {
        if (!_ticks.emplace(tick.Tick, tick.DeployList).second) {
            // Ticks restored before the duplicate stay in the queue.
            throw std::invalid_argument(Foundation::Format("The tick {0} is restored twice.", tick.Tick));
        }
        _maxTick = std::max(_maxTick, tick.Tick);
    }
}

void HVDeployCmdQueue::Filter(HVCamp camp) {
    for (auto& [tick, commands] : _ticks) {
        // A tick that loses all its commands keeps its entry, so Query gives an empty list for it,
        // not null.
        std::erase_if(commands, [camp](const auto& command) { return command.OwnCamp != static_cast<uint8_t>(camp); });
    }
}

void HVDeployCmdQueue::SetCamp(HVCamp camp) {
    for (auto& [tick, commands] : _ticks) {
        for (auto& command : commands) {
            // Skipping the camp's own commands makes a repeated call harmless; a foreign one at
            // (3, -5) moves to (-3, 5).
            if (command.OwnCamp == static_cast<uint8_t>(camp)) continue;
            command.OwnCamp = static_cast<uint8_t>(camp);
            command.PosX = -command.PosX;
            command.PosY = -command.PosY;
        }
    }
}

void HVDeployCmdQueue::Clear() {
    TickQueue::Clear();
    _maxTick = -1;
}

}  // namespace Tavro::Gameplay::Halvane
