/*
 * Times lobby actions frame by frame. Measure registers a name with two deeds, and MeasureFrames
 * runs them on a fresh game: the optional preparation first, under the fixture's manual clock,
 * then the measured play under a RunningClock. A listener at the end of the frame collects times
 * while the play goes on, and ReportFrames turns them into counters. Preparation comes before the
 * clock is swapped and the listener added, so its frames stay out of the figures.
 */
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <ctime>
#include <thread>

#include "devserver/world/boards.h"
#include "engine/canvas/scroll_view.h"
#include "engine/render/gles_backend.h"
#include "engine/render/render_system.h"
#include "services/agents/card_agent.h"
#include "simulation/catalogue/catalogue.h"
#include "support/game/lobby.h"
#include "tables/client_records.h"

// The whole game in the lobby, drawn at 720 x 1280 and at the pace of a real one: the median and the longest frame of
// what a player does there. The "own" figures are the main thread's CPU time, which a busy machine changes less.
namespace Tavro {
namespace {

using Stopwatch = std::chrono::steady_clock;
using Deed = std::function<void(WholeGame&)>;

/// Goes on in real time from where a manual clock stands. Under that one every frame waits for the worker threads and
/// no time slice ever ends, so a whole load would count as one frame.
class RunningClock : public Foundation::Clock {
public:
    explicit RunningClock(const Foundation::ManualClock& from)
        : Clock(from), _monotonic(from.Monotonic()), _utc(from.UtcNow()) {
        _longestDelta = std::chrono::milliseconds(100);
    }

    Duration Monotonic() const override { return _monotonic + Elapsed(); }
    // The division turns nanoseconds into units of 100 ns: 1 ms is a count of 1,000,000 and
    // becomes 10,000.
    Foundation::DateTime UtcNow() const override { return _utc + Foundation::TimeSpan{Elapsed().count() / 100}; }

private:
    Duration Elapsed() const { return Stopwatch::now() - _start; }

    Duration _monotonic;
    Foundation::DateTime _utc;
    Stopwatch::time_point _start = Stopwatch::now();
};

// Counts for the calling thread alone and stands still while it sleeps, so two readings can be
// compared only if they come from the same thread.
double OwnMilliseconds() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

// Takes a copy of the frames because it sorts them. The list must not be empty; with an even count
// the median is the upper of the middle two, so of four frames it is the third smallest.
void ReportFrames(benchmark::State& state, const std::string& unit, std::vector<double> frames) {
    std::ranges::sort(frames);
    state.counters["median_" + unit] = frames[frames.size() / 2];
    state.counters["longest_" + unit] = frames.back();
}

void MeasureFrames(benchmark::State& state, const Deed& play, const Deed& prepare) {
    WholeGame game;
    if (!EnterLobby(game)) return state.SkipWithError("no lobby");
    Engine::RenderSystem::Current().SetBackend(Engine::OpenOffscreen());
    if (prepare) prepare(game);
    game.Run(1.2);

    // Starts from the manual clock's present reading, so it has to be made after the preparation.
    // The scope below is destroyed first, so the clock outlives its use.
    RunningClock clock(game.Clock);
    const Foundation::ClockScope scope(clock);
    std::vector<double> frames, ownFrames;
    auto start = Stopwatch::now();
    double ownStart = OwnMilliseconds();
    const auto listener = game.Game.During(Engine::FrameStep::EndOfFrame).Add([&] {
        // Both times are read before the clock update and the sleep, and both starts are set again
        // after them, so neither counts as part of a frame.
        frames.push_back(std::chrono::duration<double, std::milli>(Stopwatch::now() - start).count());
        ownFrames.push_back(OwnMilliseconds() - ownStart);
        game.Clock.BeginFrame();  // the fixture's waits end by that clock
        // With a FrameTime of 1/30 s, a frame of 12 ms sleeps for about 21 ms; one of 50 ms
        // doesn't sleep, and the lost time isn't caught up.
        std::this_thread::sleep_until(start + std::chrono::duration<double>(game.FrameTime));
        start = Stopwatch::now();
        ownStart = OwnMilliseconds();
    });
    for (auto _ : state)
        play(game);
    // The listener refers to the vectors, which are destroyed before the game is.
    game.Game.During(Engine::FrameStep::EndOfFrame).Remove(listener);
    ReportFrames(state, "ms", frames);
    ReportFrames(state, "own_ms", ownFrames);
}

/// Taps these one after the other, and watches what each opens.
Deed Tapping(std::vector<std::string> names) {
    return [names](WholeGame& game) {
        for (const std::string& name : names) {
            game.Tap(name);
            game.Run(1.5);
        }
    };
}

Deed OnPage(LobbyPage page) {
    return [page](WholeGame& game) { OpenLobbyPage(game, page); };
}

void TurnToMarket(WholeGame& game) {
    OpenLobbyPage(game, LobbyPage::Shop);
    game.TapText("UI/Shop/Market");
}

void SwipeOverAllPages(WholeGame& game) {
    // A way of -400 drags from x 560 to 160 and one of 400 from 160 to 560, so four swipes go one
    // way and four come back.
    for (const float way : {-400.0f, -400.0f, -400.0f, -400.0f, 400.0f, 400.0f, 400.0f, 400.0f}) {
        game.Drag({360 - way / 2, 700}, {360 + way / 2, 700}, /*release=*/true, /*frames=*/16);
        game.Run(1);
    }
}

/// The player's creatures again and again, under new ids.
void OwnFiveHundredCards(WholeGame& game) {
    using namespace Gameplay::Halvane;
    auto& agent = HVCardAgent::Instance();
    // The list grows as i walks along it, so a short collection can still supply the copies,
    // provided that it holds a monster card. The id of a copy comes from i, which keeps the copies
    // apart: card 7 gives 190000007.
    for (size_t i = 0; agent.CardList().size() < 500; ++i) {
        const auto* model =
            dynamic_cast<const HVMonsterCardClientData*>(HVUnitDataMgr::GetCardData(agent.CardList()[i].CardId, 1));
        if (!model) continue;
        auto card = *model;
        card.Id = 190000000 + static_cast<int32_t>(i);
        HVUnitDataMgr::AddCardData(card);
        agent.UpdateCardInfo(HVCardInfoData{card.Id, 1, 1, 0});
    }
    OpenLobbyPage(game, LobbyPage::Cards);
}

void ScrollFiveHundredCards(WholeGame& game) {
    const auto& list = *game.Find("Collection")->Get<Engine::ScrollView>();
    while (list.Position().y > 0.001f) {
        game.Drag({360, 300}, {360, 1000}, /*release=*/true, /*frames=*/12);
        game.Run(0.3);
    }
}

void Chatter(WholeGame& game, int messages) {
    const int64_t guild = game.Servers.ReadPlayer("Ann").Progress.GuildId;
    game.Servers.With([=](DevServer::World& world) {
        for (int i = 0; i < messages; ++i)
            DevServer::Boards::Post(world, guild, DevServer::Boards::Draft(DevServer::Player{.Id = 1}, "Chatter"));
    });
}

void JoinALivelyGuild(WholeGame& game) {
    game.Servers.JoinGuild("Ann", "Kites");
    OpenLobbyPage(game, LobbyPage::Guild);
    Chatter(game, 600);
}

void HearTenMessagesAFrame(WholeGame& game) {
    // Thirty frames of ten make 300 messages, on top of the 600 from the preparation.
    for (int frame = 0; frame < 30; ++frame) {
        Chatter(game, 10);
        game.Frame();
    }
}

// There is one iteration because the play uses up a state that is prepared once per run. Without a
// preparation the deed is empty, which MeasureFrames tests for.
void Measure(const char* name, Deed play, Deed prepare = nullptr) {
    benchmark::RegisterBenchmark(name, MeasureFrames, play, prepare)->Iterations(1)->Unit(benchmark::kSecond);
}

// Initialising this constant is what registers the benchmarks, at program start.
[[maybe_unused]] const bool AreRegistered = [] {
    Measure("SwipeOverAllPages", SwipeOverAllPages);
    Measure("ScrollFiveHundredCards", ScrollFiveHundredCards, OwnFiveHundredCards);
    Measure("HearTenMessagesAFrame", HearTenMessagesAFrame, JoinALivelyGuild);
    Measure("OpenDeckChoice", Tapping({"RankedEntry"}));
    Measure("OpenProfile", Tapping({"Profile"}));
    Measure("OpenHeadIcons", Tapping({"ChangePortrait"}), Tapping({"Profile"}));
    Measure("OpenAnnouncements", Tapping({"NewsEntry"}));
    Measure("OpenQuests", Tapping({"QuestsEntry"}));
    Measure("OpenSignIn", [](WholeGame& game) {
        game.Game.Scenes.Load("UI_WeeklyLogin", Engine::LoadMode::Additive);  // a regular has no entry for it
        game.Run(1.5);
    });
    Measure("OpenMenu", Tapping({"MenuEntry"}));
    Measure("OpenDeckEditor", Tapping({"EditDeck"}), OnPage(LobbyPage::Decks));
    Measure("OpenCardDetail", Tapping({"DeckCards/CardUnit(Clone)"}), OnPage(LobbyPage::Decks));
    Measure("OpenPackContents", Tapping({"NormalPack_101/PackInfo"}), TurnToMarket);
    Measure("OpenPack", Tapping({"NormalPack_101/BuyGold", "PurchaseYes", "BookButton"}), TurnToMarket);
    return true;
}();

}  // namespace
}  // namespace Tavro
