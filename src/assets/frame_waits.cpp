/*
 * Waits for routines, counted in frames of the game's clock rather than in steps of the driver.
 */
#include "assets/frame_waits.h"

#include "foundation/clock.h"
#include "framework/debug_logger.h"

namespace Tavro::Framework {

Engine::Wait LaterFrame() {
    // The count is taken when the wait is made: one made in frame 7 ends at the first check in
    // frame 8 or later.
    const int64_t now = Foundation::Clock::Current().FrameCount();
    return Engine::Until([now] { return Foundation::Clock::Current().FrameCount() > now; });
}

Engine::Routine WaitUntil(std::function<bool()> condition) {
    // A condition that holds at the start ends the routine without any wait.
    while (!condition())
        co_await Engine::Until(condition);
}

void LogLevelSwitcher(int framesWaited, const std::string& log) {
    // The higher limit is tested first, since a count of 500 passes both.
    if (framesWaited >= static_cast<int>(WaitingLogRange::Error)) {
        DebugLogger::LogError("{0}", log);
    } else if (framesWaited >= static_cast<int>(WaitingLogRange::Warning)) {
        DebugLogger::LogWarning("{0}", log);
    }
}

Engine::Routine WaitAndComplain(std::function<bool()> isDone, std::string log) {
    for (int frames = 0; !isDone(); ++frames) {
        LogLevelSwitcher(frames, log);
        co_await LaterFrame();
    }
}

}  // namespace Tavro::Framework
