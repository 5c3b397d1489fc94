#pragma once

#include <functional>
#include <string>

#include "engine/core/routine.h"

namespace Tavro::Framework {

/// The next frame, also under a time-sliced driver, which would resume a plain NextFrame at once.
Engine::Wait LaterFrame();

/// Ends in the first step in which the condition holds, however often it is stepped before.
Engine::Routine WaitUntil(std::function<bool()> condition);

/// So many frames of waiting are silent; each further one logs a warning, and from the second limit on an error.
enum class WaitingLogRange : int32_t { Log = 0, Warning = 100, Error = 500 };

/// Logs the text as befits a wait that has lasted so many frames.
void LogLevelSwitcher(int framesWaited, const std::string& log);
/// Never gives up, but says so when it takes long.
Engine::Routine WaitAndComplain(std::function<bool()> isDone, std::string log);

}  // namespace Tavro::Framework
