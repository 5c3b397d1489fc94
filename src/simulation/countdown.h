#pragma once

#include <utility>
#include <vector>

#include "simulation/battle_rules.h"

namespace Tavro::Gameplay::Halvane {

/// Lets a tick pass for what waits in a list, and runs what is due. That may add to the list; the time of what is added
/// runs from this pass on. What throws ends the pass, and is gone from the list like all that was run.
template <class Waiting, class Run>
void RunWhatIsDue(std::vector<Waiting>& list, const Run& run) {
    struct Pass {
        std::vector<Waiting>& List;
        std::ptrdiff_t Kept = 0, Next = 0;  // between the two are emptied entries
        ~Pass() { List.erase(List.begin() + Kept, List.begin() + Next); }
    } pass{list};
    while (pass.Next < std::ssize(list)) {
        Waiting waiting = std::move(list[static_cast<size_t>(pass.Next++)]);
        waiting.DelaySecs -= BattleRules::WorldStepDeltaSec;
        if (waiting.DelaySecs > 0.0f) {
            list[static_cast<size_t>(pass.Kept++)] = std::move(waiting);
        } else {
            run(waiting);
        }
    }
}

}  // namespace Tavro::Gameplay::Halvane
