#include <gtest/gtest.h>

#include <list>
#include <utility>

#include "engine/store/settings_store.h"
#include "screens/ranks/rank_up_checker.h"
#include "screens/ranks/rank_up_show.h"
#include "support/game/battles.h"
#include "support/game/lobby.h"
#include "support/game/playing.h"
#include "tables/battle_rows.h"

namespace Tavro {
namespace {

using namespace Gameplay::Halvane;

void SetStage(WholeGame& game, int32_t score, int32_t seen) {
    game.Servers.SetRank("Ann", score);
    game.Servers.ChangePlayer("Ann", [seen](DevServer::Player& ann) { ann.Progress.RankStageMaxRead = seen; });
}

/// A number of the game's data is another for as long as this lives.
class Changed {
public:
    Changed(const int32_t& number, int32_t value)
        : _number(const_cast<int32_t&>(number)), _before(std::exchange(_number, value)) {}
    Changed(const Changed&) = delete;
    ~Changed() { _number = _before; }

private:
    int32_t& _number;
    const int32_t _before;
};

TEST(RankUp, ARiseIsShownOnceAndCanBeClosedOnlyAtItsEnd) {
    WholeGame game;
    game.Servers.AddPlayer("Ann");
    SetStage(game, 230, /*seen=*/1);
    ASSERT_TRUE(game.StartAs("Ann") && game.RunUntilShown("RankUpRibbon"));
    game.Run(0.5);
    game.Screenshot("rank_up_burst");
    game.Press(Engine::Key::Escape);
    EXPECT_FALSE(game.IsShown("CloseRankUp"));
    EXPECT_EQ(game.Servers.ReadPlayer("Ann").Progress.RankStageMaxRead, 1);

    ASSERT_TRUE(game.RunUntilShown("CloseRankUp"));
    EXPECT_EQ(game.TextOf("NewStage") + " " + game.TextOf("CountingScore"), "2 230");
    EXPECT_TRUE(game.ShowsText("Packs of rank 2"));
    EXPECT_FALSE(game.IsShown("DailyTitle") || game.IsShown("GridPack")) << "these packs hold as many cards as before";
    auto* show = game.Game.Scenes.FindFirst<UIRankUpHelper>();
    ScreenshotScreen(game, "rank_up", [show] { show->SetOtherReward(2); });
    ASSERT_TRUE(game.Tap("CloseRankUp") && game.RunUntilGone("RankUpShow") && OpenLobbyPage(game, LobbyPage::Shop));
    EXPECT_EQ(game.Servers.ReadPlayer("Ann").Progress.RankStageMaxRead, 2);

    Engine::SettingsStore::Current().Delete(UIRankUpChecker::RankStageKey);  // as on another device
    game.Restart();
    ASSERT_TRUE(game.Tap("Enter") && EnterLobby(game) && OpenLobbyPage(game, LobbyPage::Shop));
    EXPECT_FALSE(game.IsShown("RankUpShow"));
}

TEST(RankUp, AWinThatCrossesAStageCountsUpFromTheScoreBeforeIt) {
    WholeGame game;
    game.FrameTime = 1.0 / 20;
    game.Servers.AddPlayer("Ann");
    game.Servers.SetRank("Ann", 199);
    DevServer::ScriptedPlayer bob(game.Servers, "Bob");  // who only watches
    game.Servers.SetRank("Bob", 199);
    ASSERT_TRUE(EnterMatchedBattle(game, bob, HVCamp::Player1) && PlayUntilBattleEnd(game) && TapThroughResult(game));
    const int32_t score = game.Servers.ReadPlayer("Ann").Progress.RankScore;
    ASSERT_GE(score, 210);
    ASSERT_TRUE(game.RunUntilShown("CountingScore") &&
                game.RunUntil([&] { return !game.TextOf("CountingScore").empty(); }));
    const int early = std::stoi(game.TextOf("CountingScore"));
    EXPECT_TRUE(early >= 199 && early < score) << early;
    ASSERT_TRUE(game.RunUntilShown("CloseRankUp"));
    EXPECT_EQ(game.TextOf("CountingScore"), std::to_string(score));
}

TEST(RankUp, OnlyAStageThatIsNewToDeviceAndServerOpensTheShow) {
    WholeGame game;
    ASSERT_TRUE(EnterLobby(game));
    game.Run(0.5);
    game.Find("RankUpCheck")->DestroyNow();
    auto& store = Engine::SettingsStore::Current();
    const struct {
        int32_t Score, Stage, Stored, Seen;
        bool Opens;
    } cases[] = {{200, 2, 0, 1, true},   {100, 1, 0, 0, false}, {1400, 5, 5, 4, false},
                 {1400, 5, 4, 5, false}, {900, 4, 5, 3, false}, {1400, 5, 4, 4, true}};
    for (const auto& c : cases) {
        SetStage(game, c.Score, c.Seen);
        game.Run(0.2);
        store.SetInt(UIRankUpChecker::RankStageKey, c.Stored);
        Engine::SceneObject& host = *game.Build(R"([{"UIRankUpChecker": {}}])")->Roots().front();
        game.Frame();
        std::optional<bool> opens;
        host.Get<UIRankUpChecker>()->Check([&opens](bool isNeedOpen) { opens = isNeedOpen; });
        EXPECT_FALSE(opens) << "it waits for a fresh record";
        game.Servers.ChangePlayer("Ann", [](DevServer::Player&) {});
        game.Run(0.2);
        EXPECT_EQ(opens, c.Opens) << c.Stage << " " << c.Stored << " " << c.Seen;
        EXPECT_EQ(store.GetInt(UIRankUpChecker::RankStageKey), c.Stage);
        host.DestroyNow();
    }
}

TEST(RankUp, CardsTurnUpRowByRowAndPacksThatGrewSlideIntoView) {
    WholeGame game;
    game.Servers.AddPlayer("Ann");
    SetStage(game, 520, /*seen=*/2);
    const Changed bigPacks(Gameplay::AttributeData::CardPoolProbSoParser::Instance()->TryGetData(503)->CardQuantity, 7);
    std::list<Changed> moreCards;
    for (const auto& card : Gameplay::AttributeData::MonsterCardSoParser::Instance()->Data()) {
        if (static_cast<HVRarity>(card.Rarity) == HVRarity::Rare) moreCards.emplace_back(card.RankStage, 3);
    }
    game.BeforeStart = [&] {
        game.Game.Content.Provide("Scenes/UI_RankUp.json", R"([{"template": "ranks/rank_up/show",
            "inside": {"UnlockedCards": {"GridLayout": {"columnCount": 4}}}}])");
    };
    ASSERT_TRUE(game.StartAs("Ann") && game.RunUntilShown("RankUpRibbon"));
    const auto cards = game.Find("UnlockedCards")->Get<UICardGroup>()->CardList();
    ASSERT_GT(cards.size(), 4u);
    std::vector<double> times(cards.size());
    ASSERT_TRUE(game.RunUntil([&] {
        for (size_t i = 0; i < cards.size(); ++i) {
            if (times[i] == 0 && cards[i]->Object().LocalScale().x > 0) times[i] = game.Clock.Time();
        }
        return std::ranges::count(times, 0.0) == 0;
    }));
    for (size_t i = 0; i < cards.size(); ++i)
        EXPECT_NEAR(times[i] - times[0], 0.2 * static_cast<double>(i / 4) + 0.1 * static_cast<double>(i % 4), 0.03);
    const auto* show = game.Game.Scenes.FindFirst<UIRankUpHelper>();
    for (int i = 0; const double delay : {0.0, 0.1, 0.2, 0.2, 0.3, 0.4, 0.4})
        EXPECT_NEAR(show->RevealDelay(i++, /*columns=*/3), delay, 1e-6);

    ASSERT_TRUE(game.RunUntilShown("CloseRankUp"));
    EXPECT_FALSE(game.IsShown("Daily1") || game.IsShown("Daily2"));
    EXPECT_TRUE(game.ShowsText("Cards in the big one: +2") && game.ShowsText("Cards in it: +2"));
    const auto lowerLeft = [&](const char* name) { return Engine::Rectangle::Of(*game.Find(name)).WorldCorners()[0]; };
    EXPECT_NEAR(lowerLeft("TicketGain/Picture").y, lowerLeft("Gains/Viewport").y, 1);
    EXPECT_GT(lowerLeft("TicketGain/Picture").x, lowerLeft("Gains/Viewport").x);
    game.Screenshot("rank_up_packs");
}

TEST(RankUp, TheViewerPlaysAStageToItsEndAndRestsAtTheNewCards) {
    WholeGame game;
    ASSERT_TRUE(game.StartAtScene("RankUpViewer") && game.Tap("StageNumber"));
    game.Type("1");  // of which there are the most
    game.Press(Engine::Key::Return);
    ASSERT_TRUE(game.RunUntilShown("CloseRankUp", 12));
    EXPECT_EQ(game.TextOf("NewStage"), "1");
    const float before = game.PlaceOf("UnlockedCards").y;
    game.Run(1.5);
    EXPECT_LT(game.PlaceOf("UnlockedCards").y, before) << "The list has scrolled back.";
}

}  // namespace
}  // namespace Tavro
