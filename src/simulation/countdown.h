#pragma once

#include <utility>
#include <vector>

#include "simulation/battle_rules.h"

namespace Tavro::Gameplay::Halvane {

/// Lets a tick pass for what waits in a list, and runs what is due. That may add to the list; the time of what is added
/// runs from this pass on.
template <class Waiting, class Run>
void RunWhatIsDue(std::vector<Waiting>& list, const Run& run) {
    size_t kept = 0;
    for (size_t i = 0; i < list.size(); ++i) {
        Waiting waiting = std::move(list[i]);
        waiting.DelaySecs -= BattleRules::WorldStepDeltaSec;
        if (waiting.DelaySecs > 0.0f) {
            list[kept++] = std::move(waiting);
        } else {
            run(waiting);
        }
    }
    list.erase(list.begin() + static_cast<std::ptrdiff_t>(kept), list.end());
}

}  // namespace Tavro::Gameplay::Halvane
