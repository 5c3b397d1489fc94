#include "app/main_loop.h"

#include <algorithm>
#include <chrono>
#include <thread>

#include "engine/core/game.h"

namespace Tavro {

void RunMainLoop(Engine::Game& game) {
    using Clock = std::chrono::steady_clock;
    Clock::time_point due = Clock::now();
    while (!game.QuitAsked()) {
        game.Frame();
        if (game.TargetFrameRate <= 0) continue;
        // Counted from when the frame was due, so that the rate holds; but a late frame is not made up for.
        due = std::max(due + Clock::duration(std::chrono::seconds(1)) / game.TargetFrameRate, Clock::now());
        std::this_thread::sleep_until(due);
    }
}

}  // namespace Tavro
