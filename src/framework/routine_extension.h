#pragma once

#include <functional>
#include <vector>

#include "engine/core/routine.h"

namespace Tavro::Framework::BehaviourExtension {

using Engine::Routine;

/// Lets a routine that only waits for the next frame go on in the same one, for up to so many milliseconds. Every other
/// wait is waited for.
Routine Execute(Routine routine, int64_t minMilliseconds);

/// Calls back when the routine has ended.
Routine Execute(Routine routine, std::function<void()> onFinish);

/// One after the other; where one ends, the next takes its first step at once.
Routine SequenceRoutines(std::vector<Routine> routines);

/// Steps each of them once a frame, whatever it waits for, until all have ended.
Routine ParallelRoutines(std::vector<Routine> routines);

}  // namespace Tavro::Framework::BehaviourExtension
