#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>

#include "engine/render/gles_backend.h"
#include "engine/render/render_system.h"
#include "support/game/lobby.h"

// The whole game in the lobby, drawn at 720 x 1280: the median and the longest frame of what a player does there.
namespace Tavro {
namespace {

void MeasureFrames(benchmark::State& state, void (*play)(WholeGame&)) {
    using Stopwatch = std::chrono::steady_clock;
    WholeGame game;
    if (!EnterLobby(game)) return state.SkipWithError("no lobby");
    Engine::RenderSystem::Current().SetBackend(Engine::OpenOffscreen());
    game.Run(1.2);

    std::vector<double> frames;
    auto frameStart = Stopwatch::now();
    const auto listener = game.Game.During(Engine::FrameStep::Input).Add([&] {
        const auto now = Stopwatch::now();
        frames.push_back(std::chrono::duration<double, std::milli>(now - std::exchange(frameStart, now)).count());
    });
    for (auto _ : state)
        play(game);
    game.Game.During(Engine::FrameStep::Input).Remove(listener);
    std::ranges::sort(frames);
    state.counters["median_ms"] = frames[frames.size() / 2];
    state.counters["longest_ms"] = frames.back();
}

void SwipeOverAllPages(WholeGame& game) {
    for (const float way : {-400.0f, -400.0f, -400.0f, -400.0f, 400.0f, 400.0f, 400.0f, 400.0f}) {
        game.Drag({360 - way / 2, 700}, {360 + way / 2, 700}, /*release=*/true, /*frames=*/16);
        game.Run(0.6);
    }
}
BENCHMARK_CAPTURE(MeasureFrames, SwipeOverAllPages, SwipeOverAllPages)->Iterations(1)->Unit(benchmark::kSecond);

void OpenDeckChoice(WholeGame& game) {
    game.Tap("RankedEntry");
    game.Run(1.5);
}
BENCHMARK_CAPTURE(MeasureFrames, OpenDeckChoice, OpenDeckChoice)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
}  // namespace Tavro
