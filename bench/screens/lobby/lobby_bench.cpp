#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>

#include "battle/simulation/catalogue/catalogue.h"
#include "engine/canvas/scroll_view.h"
#include "engine/render/gles_backend.h"
#include "engine/render/render_system.h"
#include "services/agents/card_agent.h"
#include "support/game/lobby.h"
#include "tables/client_records.h"

// The whole game in the lobby, drawn at 720 x 1280: the median and the longest frame of what a player does there.
namespace Tavro {
namespace {

void MeasureFrames(benchmark::State& state, void (*play)(WholeGame&), void (*prepare)(WholeGame&) = nullptr) {
    using Stopwatch = std::chrono::steady_clock;
    WholeGame game;
    if (!EnterLobby(game)) return state.SkipWithError("no lobby");
    Engine::RenderSystem::Current().SetBackend(Engine::OpenOffscreen());
    if (prepare) prepare(game);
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

void OpenProfile(WholeGame& game) {
    game.Tap("Profile");
    game.Run(1.5);
}
BENCHMARK_CAPTURE(MeasureFrames, OpenProfile, OpenProfile)->Iterations(1)->Unit(benchmark::kSecond);

void OpenHeadIcons(WholeGame& game) {
    game.Tap("ChangePortrait");
    game.Run(1.5);
}
BENCHMARK_CAPTURE(MeasureFrames, OpenHeadIcons, OpenHeadIcons, OpenProfile)->Iterations(1)->Unit(benchmark::kSecond);

void OpenAnnouncements(WholeGame& game) {
    game.Tap("NewsEntry");
    game.Run(1.5);
}
BENCHMARK_CAPTURE(MeasureFrames, OpenAnnouncements, OpenAnnouncements)->Iterations(1)->Unit(benchmark::kSecond);

void TurnToDecks(WholeGame& game) { OpenLobbyPage(game, LobbyPage::Decks); }

void OpenDeckEditor(WholeGame& game) {
    game.Tap("EditDeck");
    game.Run(1.5);
}
BENCHMARK_CAPTURE(MeasureFrames, OpenDeckEditor, OpenDeckEditor, TurnToDecks)->Iterations(1)->Unit(benchmark::kSecond);

void OpenCardDetail(WholeGame& game) {
    game.Tap("DeckCards/CardUnit(Clone)");
    game.Run(1.5);
}
BENCHMARK_CAPTURE(MeasureFrames, OpenCardDetail, OpenCardDetail, TurnToDecks)->Iterations(1)->Unit(benchmark::kSecond);

/// The player's creatures again and again, under new ids.
void OwnFiveHundredCards(WholeGame& game) {
    using namespace Gameplay::Halvane;
    auto& agent = HVCardAgent::Instance();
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
BENCHMARK_CAPTURE(MeasureFrames, ScrollFiveHundredCards, ScrollFiveHundredCards, OwnFiveHundredCards)
    ->Iterations(1)
    ->Unit(benchmark::kSecond);

}  // namespace
}  // namespace Tavro
