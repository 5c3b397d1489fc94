#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <ctime>

#include "battle/session/modes/phase_flows.h"
#include "engine/render/camera.h"
#include "engine/render/gles_backend.h"
#include "engine/render/image_effect.h"
#include "engine/render/render_system.h"
#include "simulation/unit_base.h"
#include "support/game/fight_of_forty.h"
#include "support/thread_time.h"

// The whole game in a battle, drawn at 720 x 1280. They stand beside FortyUnits, which is their measure.
namespace Tavro::Gameplay::Halvane {
namespace {

using Engine::RenderSystem;
using Stopwatch = std::chrono::steady_clock;

double MillisecondsSince(Stopwatch::time_point start) {
    return std::chrono::duration<double, std::milli>(Stopwatch::now() - start).count();
}

/// A frame of a fight of forty units, with effects and the battle's screen; the fallen are replaced. At each of the
/// two quality levels that players have.
void RealBattleOfFortyUnits(benchmark::State& state) {
    WholeGame game;
    if (!EnterLobby(game)) return state.SkipWithError("no lobby");
    RenderSystem::Current().QualityLevel = static_cast<int>(state.range(0));
    FightOfForty fight(game);
    if (!fight.Begin()) return state.SkipWithError("no battle");
    RenderSystem::Current().SetBackend(Engine::OpenOffscreen());
    fight.Run(10);

    const auto& field = *HVBattleAgent::Instance().BattleField();
    double units = 0;
    for (auto _ : state) {
        fight.Run(1);
        units += static_cast<double>(field.UnitMap().size());
    }
    state.counters["units"] = benchmark::Counter(units, benchmark::Counter::kAvgIterations);
    RenderSystem::Current().Capture().WritePng(BinaryDir() / "screenshots/real_battle_of_forty_units.png");
}
BENCHMARK(RealBattleOfFortyUnits)
    ->ArgName("quality")
    ->DenseRange(1, 2)
    ->Iterations(300)
    ->Unit(benchmark::kMillisecond)
    ->MeasureProcessCPUTime()
    ->UseRealTime();

/// What the higher level adds to the drawing of a battle's frame. The same frame is drawn with and without its post
/// effects by turns, so that whatever else the machine does hits both alike.
void PostEffectsOfTheHigherLevel(benchmark::State& state) {
    WholeGame game;
    if (!EnterLobby(game)) return state.SkipWithError("no lobby");
    auto& renderer = RenderSystem::Current();
    renderer.QualityLevel = 2;
    if (!EnterArcadeBattle(game, {.Cards = BusyDeck})) return state.SkipWithError("no battle");
    for (size_t turn = 0; turn < 20; ++turn)
        DeployInTurn(turn, MonstersOfBusyDeck);
    game.Run(3);
    renderer.SetBackend(Engine::OpenOffscreen());
    game.Frame(3);
    const auto effects = renderer.MainCamera()->Object().GetAll<Engine::ImageEffect>();
    if (effects.empty()) return state.SkipWithError("no effects");

    std::array<std::vector<double>, 2> frames, work;  // by the clock, and by the time of all threads
    for (auto _ : state) {
        for (const bool isOn : {false, true}) {
            for (auto* effect : effects)
                effect->SetEnabled(isOn);
            const auto start = Stopwatch::now();
            const std::clock_t workBefore = std::clock();
            renderer.DrawFrame();
            work[isOn].push_back(static_cast<double>(std::clock() - workBefore) * 1000 / CLOCKS_PER_SEC);
            frames[isOn].push_back(MillisecondsSince(start));
        }
    }
    const auto median = [](std::vector<double>& times) {
        std::ranges::sort(times);
        return times[times.size() / 2];
    };
    state.counters["plain_ms"] = median(frames[0]);
    state.counters["added_ms"] = median(frames[1]) - median(frames[0]);
    state.counters["plain_cpu_ms"] = median(work[0]);
    state.counters["added_cpu_ms"] = median(work[1]) - median(work[0]);
}
BENCHMARK(PostEffectsOfTheHigherLevel)->Iterations(100)->Unit(benchmark::kMillisecond)->UseRealTime();

/// Every frame from the opening to the result, first deploys included.
void LongestFrameOfABattle(benchmark::State& state) {
    WholeGame game;
    if (!EnterLobby(game)) return state.SkipWithError("no lobby");
    RenderSystem::Current().SetBackend(Engine::OpenOffscreen());
    game.FrameTime = 1.0 / 30;

    std::vector<double> frames, work;  // by the clock, and by the main thread's time
    double worked = 0;
    std::optional<Stopwatch::time_point> frameStart;
    struct : Foundation::Tracked {
    } listener;
    MessageSystem::MessageCmd::PreBattleOpening.AddListener(
        &listener, [&](const MessageSystem::ReadyCollector&) { frameStart = Stopwatch::now(); });
    game.Game.During(Engine::FrameStep::Input).Add(&listener, [&] {
        const double before = std::exchange(worked, ThreadMilliseconds());
        if (!frameStart) return;
        frames.push_back(MillisecondsSince(std::exchange(*frameStart, Stopwatch::now())));
        work.push_back(worked - before);
    });

    for (auto _ : state) {
        if (!EnterArcadeBattle(game, {.Cards = BusyDeck, .HasOpponent = true})) return state.SkipWithError("no battle");
        for (size_t turn = 0; HVBattleAgent::Instance().IsBattleReady(); turn += 2) {
            DeployInTurn(turn, BusyDeck.size());
            game.Run(5);
        }
        game.Run(8);
    }
    state.counters["longest_at_s"] =
        static_cast<double>(std::ranges::max_element(frames) - frames.begin()) * game.FrameTime;
    std::ranges::sort(frames);
    state.counters["frames"] = static_cast<double>(frames.size());
    state.counters["median_ms"] = frames[frames.size() / 2];
    state.counters["longest_ms"] = frames.back();
    state.counters["longest_main_ms"] = std::ranges::max(work);
    state.counters["over_50_ms"] = static_cast<double>(frames.end() - std::ranges::upper_bound(frames, 50.0));
}
BENCHMARK(LongestFrameOfABattle)->Iterations(1)->Unit(benchmark::kSecond)->UseRealTime();

/// From the loop's start to the end of fast-forwarding; "loading_ms" is what comes before, from the request on.
void RejoinAtTick1000(benchmark::State& state) {
    WholeGame game;
    DevServer::ScriptedPlayer bob(game.Servers, "Bob");
    if (!EnterMatchedBattle(game, bob, HVCamp::Player1)) return state.SkipWithError("no battle");
    auto& agent = HVBattleAgent::Instance();
    for (int turn = 0; agent.IsBattleReady() && agent.BattleField()->CurTick < 1000; ++turn) {
        const auto x = static_cast<float>(turn * 4 % 9 - 4);
        bob.PlayCard(turn % 4, x, 0);
        if (agent.PlayerBattleInfoData()->UseCard(turn % 4)) agent.SendReqDeploy(turn % 4, x, 0, 0);
        game.Run(1);
    }
    game.TakeErrors("Mana not enough");
    if (!agent.IsBattleReady()) return state.SkipWithError("the battle ended early");
    agent.OnBattleResult();
    BattleFlowHelper::LeaveBattle();
    game.RunUntilState("Lobby");
    RenderSystem::Current().SetBackend(Engine::OpenOffscreen());

    for (auto _ : state) {
        const auto asked = Stopwatch::now();
        agent.SendReqCheckBattling();
        game.RunUntil([&] { return agent.IsBattleReady(); });
        state.counters["loading_ms"] = MillisecondsSince(asked);
        const auto started = Stopwatch::now();
        game.RunUntil([&] { return !agent.IsFastForwarding(); });
        state.SetIterationTime(MillisecondsSince(started) / 1000);
    }
    state.counters["tick"] = agent.BattleField()->CurTick;
}
BENCHMARK(RejoinAtTick1000)->Iterations(1)->Unit(benchmark::kMillisecond)->UseManualTime();

}  // namespace
}  // namespace Tavro::Gameplay::Halvane
