/*
 * Times whole stretches of play and reads the memory that the process holds. StartToTitle starts
 * the program itself and watches for named objects to come and go; the others drive a WholeGame,
 * bring it to the right screen first and then call Draw, so that the way there isn't counted.
 * Where the clock or the frames are the measure, a RealTime is set up last. A step that fails on
 * the way ends these benchmarks with an error.
 */
#include <benchmark/benchmark.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <fstream>

#include "engine/render/gles_backend.h"
#include "engine/render/render_system.h"
#include "support/game/fight_of_forty.h"
#include "support/game/playing.h"
#include "support/game/real_game.h"
#include "support/thread_time.h"

// What a player waits for, and what the game takes of the machine, at 720 x 1280. But for the start, the local servers
// run in the game's own process and thread, and count towards its figures.
namespace Tavro::Gameplay::Halvane {
namespace {

using Stopwatch = std::chrono::steady_clock;

double SecondsSince(Stopwatch::time_point start) {
    return std::chrono::duration<double>(Stopwatch::now() - start).count();
}

double ResidentMegabytes() {
    double size = 0, residentPages = 0;
    // The second field counts pages in memory: 25,000 of them at 4096 bytes give 102.4. If the
    // file can't be opened, both stay 0 and so does the result.
    std::ifstream("/proc/self/statm") >> size >> residentPages;
    return residentPages * static_cast<double>(getpagesize()) / 1e6;
}

void Draw() { Engine::RenderSystem::Current().SetBackend(Engine::OpenOffscreen()); }

/// Makes the game's clock follow the real one, at no more than 60 frames a second, and notes how long frames take.
class RealTime : public Foundation::Tracked {
public:
    explicit RealTime(WholeGame& game) {
        game.Game.During(Engine::FrameStep::Input).Add(this, [this, &game] {
            // The exchange hands back the old start and sets the new one, so an entry spans one
            // input step to the next; the first runs from the construction of this object.
            Frames.push_back(SecondsSince(std::exchange(_frameStart, Stopwatch::now())));
            // A frame of 50 ms sets 50 ms, one of 5 ms still a full sixtieth, so time read from
            // the game's clock counts quick frames as 16.7 ms.
            game.FrameTime = std::max(Frames.back(), 1.0 / 60);
        });
    }

    std::vector<double> Frames;

private:
    Stopwatch::time_point _frameStart = Stopwatch::now();
};

/// The program itself, without the time in which its logo plays.
void StartToTitle(benchmark::State& state) {
    RealGame game;
    const auto until = [&](const std::string& name, bool isThere) {
        while (game.Look({name})[0].IsThere != isThere) {
        }
        return Stopwatch::now();
    };
    for (auto _ : state) {
        const auto start = Stopwatch::now();
        game.Start();
        const auto logo = until("Logos", true), logoEnd = until("Logos", false);
        until("Title", true);
        // A title after 4 s with a logo from 0.5 to 3 s counts as 1.5 s.
        state.SetIterationTime(SecondsSince(start) - std::chrono::duration<double>(logoEnd - logo).count());
        game.Close();
    }
}
BENCHMARK(StartToTitle)->Iterations(3)->Unit(benchmark::kMillisecond)->UseManualTime();

void EnterToLobby(benchmark::State& state) {
    WholeGame game;
    if (!EnterLobby(game)) return state.SkipWithError("no lobby");
    for (auto _ : state) {
        game.Restart();
        Draw();
        if (!game.RunUntilSettled("Login")) return state.SkipWithError("no login");
        const RealTime pace(game);
        game.Tap("Enter");
        const double start = game.Clock.UnscaledTime();
        if (!game.RunUntilSettled("Lobby")) return state.SkipWithError("no lobby");
        state.SetIterationTime(game.Clock.UnscaledTime() - start);
    }
}
BENCHMARK(EnterToLobby)->Iterations(3)->Unit(benchmark::kMillisecond)->UseManualTime();

void MatchToOpening(benchmark::State& state) {
    WholeGame game;
    DevServer::ScriptedPlayer bob(game.Servers, "Bob");
    if (!EnterLobby(game)) return state.SkipWithError("no lobby");
    Draw();
    if (!game.Tap("RankedEntry") || !game.Tap("Match")) return state.SkipWithError("no search");
    game.Run(1);
    const RealTime pace(game);
    const double workBefore = ThreadMilliseconds();
    for (auto _ : state) {
        const double start = game.Clock.UnscaledTime();
        // The game has been searching since the tap on Match; this request brings the opponent, so
        // the time starts right before it.
        bob.Ask(SubsystemCategory::HVMatchSystem, MatchCode::ReqMatchRank);
        if (!game.RunUntil([&] { return game.IsShown("Versus") && !game.ShowsLoadingScreen(); }))
            return state.SkipWithError("no opening");
        state.SetIterationTime(game.Clock.UnscaledTime() - start);
    }
    // The sum isn't divided by the iterations; it fits the single one that is set below.
    state.counters["main_ms"] = ThreadMilliseconds() - workBefore;
}
BENCHMARK(MatchToOpening)->Iterations(1)->Unit(benchmark::kMillisecond)->UseManualTime();

void BattleOfFortyUnits(benchmark::State& state) {
    WholeGame game;
    if (!EnterLobby(game)) return state.SkipWithError("no lobby");
    FightOfForty fight(game);
    if (!fight.Begin()) return state.SkipWithError("no battle");
    Draw();
    // Runs before RealTime exists, so these steps leave nothing in Frames.
    fight.Run(60);
    RealTime pace(game);
    for (auto _ : state)
        fight.Run(1);
    std::ranges::sort(pace.Frames);
    state.counters["median_ms"] = 1000 * pace.Frames[pace.Frames.size() / 2];
    state.counters["longest_ms"] = 1000 * pace.Frames.back();
    state.counters["memory_mb"] = ResidentMegabytes();
}
BENCHMARK(BattleOfFortyUnits)->Iterations(600)->Unit(benchmark::kMillisecond)->UseRealTime();

/// Through the lobby's pages, some screens and a short battle.
bool GoRound(WholeGame& game) {
    for (const auto page : {LobbyPage::Decks, LobbyPage::Cards, LobbyPage::Guild, LobbyPage::Shop, LobbyPage::Home}) {
        if (!OpenLobbyPage(game, page)) return false;
    }
    for (const char* entry : {"Profile", "NewsEntry", "RankedEntry"}) {
        if (!game.Tap(entry) || !game.Tap("Back")) return false;
    }
    if (!EnterArcadeBattle(game, {.HasOpponent = true, .HasEndlessEnergy = true})) return false;
    // Slots 0 to 3 go to x = -3, -1, 1 and 3, so the cards land apart.
    for (int slot = 0; slot < 4; ++slot)
        DragCard(game, slot, {static_cast<float>(2 * slot - 3), -6.5f});
    game.Run(6);
    EndArcadeBattle(HVCamp::Player1);
    return LeaveBattle(game);
}

void MemoryAfterTwentyRounds(benchmark::State& state) {
    WholeGame game;
    if (!EnterLobby(game)) return state.SkipWithError("no lobby");
    Draw();
    // Six times the sixtieth that RealTime keeps as its least, so a round needs fewer frames; no
    // RealTime is set up here to change it again.
    game.FrameTime = 0.1;
    std::vector<double> memory;
    for (auto _ : state) {
        if (!GoRound(game)) return state.SkipWithError("the round fails");
        // Emptied before memory is read, so what gathers there doesn't pass for growth of the
        // game.
        game.Entries.clear();
        memory.push_back(ResidentMegabytes());
    }
    // Round 2 is the base, so what the first round loads once doesn't count as growth; from 400 to
    // 420 MB gives a ratio of 1.05.
    state.counters["after_2_mb"] = memory[1];
    state.counters["after_20_mb"] = memory.back();
    state.counters["ratio"] = memory.back() / memory[1];
}
BENCHMARK(MemoryAfterTwentyRounds)->Iterations(20)->Unit(benchmark::kSecond)->UseRealTime();

}  // namespace
}  // namespace Tavro::Gameplay::Halvane
