#include <gtest/gtest.h>

#include "net/session/service_agent.h"
#include "screens/lobby/waiting_blocker.h"
#include "support/game/lobby.h"

// Requests without a time-out of their own, to a server that keeps the link and says nothing.
namespace Tavro {
namespace {

using DevServer::Player;

class Unanswered : public testing::Test {
protected:
    Unanswered() { _game.FrameTime = 0.1; }

    void AddAnn(const std::function<void(Player&)>& change) {
        _game.Servers.AddPlayer("Ann", [&](Player& ann) {
            DevServer::LocalWorld::MakeRegular(ann);
            change(ann);
        });
    }
    bool BlockerComesAndGoes() { return _game.RunUntilShown("Waiting") && _game.RunUntilGone("Waiting"); }

    WholeGame _game;
};

TEST_F(Unanswered, AnnouncementsLeaveTheLobbyOpen) {
    _game.Servers.Fail("43/0=Silent");
    ASSERT_TRUE(_game.StartAs("Ann") && _game.RunUntilSettled("Lobby") && BlockerComesAndGoes());
    EXPECT_TRUE(OpenLobbyPage(_game, LobbyPage::Shop));
}

TEST_F(Unanswered, ADailyClaimCanBeRepeatedAndEachWaitHasItsOwnPatience) {
    ASSERT_TRUE(EnterLobby(_game));
    _game.Servers.Fail("31/8=Silent");
    ASSERT_TRUE(_game.Tap("DailyReward") && BlockerComesAndGoes());
    _game.Servers.Fail("31/8=Refuse:13");
    ASSERT_TRUE(_game.Tap("DailyReward") && _game.Confirm());

    _game.Run(Gameplay::Halvane::WaitingBlocker::Patience / 2);
    _game.Servers.Fail("31/8=Delay:8000");
    ASSERT_TRUE(_game.Tap("DailyReward"));
    _game.Run(7);
    EXPECT_TRUE(_game.IsShown("Waiting"));
    EXPECT_TRUE(_game.RunUntilShown("BookButton"));
}

TEST_F(Unanswered, ASignInDayLosesItsStampAndCanBeClosed) {
    AddAnn([](Player& ann) {
        ann.Progress.NewbieRewardLevel = 3;  // a card day
        ann.Progress.NewbieRewardTime = Foundation::DateTime(2025, 1, 1);
    });
    _game.Servers.Fail("31/10=Silent");
    ASSERT_TRUE(_game.StartAs("Ann") && _game.RunUntilShown("SignInDone"));
    EXPECT_FALSE(_game.IsShown("Day3/Stamp"));
    EXPECT_TRUE(_game.Tap("SignInDone") && _game.RunUntilGone("WeeklyLogin"));
}

TEST_F(Unanswered, NoSignInDayIsDueByTheDevicesClock) {
    AddAnn([](Player& ann) {
        ann.Progress.NewbieRewardLevel = 3;
        ann.Progress.NewbieRewardTime = Foundation::DateTime(2025, 1, 1);
    });
    _game.Servers.Fail("31/5=Delay:4000");
    ASSERT_TRUE(_game.StartAs("Ann") && _game.RunUntilSettled("Lobby") && _game.Tap("SignInEntry"));
    _game.Run(1);
    EXPECT_FALSE(_game.IsShown("Day3/Stamp"));
    ASSERT_TRUE(_game.Tap("SignInDone") && _game.RunUntilGone("WeeklyLogin"));
    _game.Run(4);
    EXPECT_TRUE(_game.Tap("SignInEntry") && _game.RunUntilShown("Day3/Stamp"));
}

TEST_F(Unanswered, QuestsAndNewsCanBeAskedForAgain) {
    _game.Servers.Fail("37/0=Silent");
    ASSERT_TRUE(EnterLobby(_game) && _game.Tap("QuestsEntry") && _game.Tap("QuestSlots/LoadAgain"));
    ASSERT_TRUE(_game.RunUntilGone("QuestSlots/LoadAgain") && _game.RunUntilText("Win a free or ranked battle"));
    ASSERT_TRUE(_game.Tap("QuestBoard/BoardClose"));
    _game.Servers.Fail("43/0=Silent");
    ASSERT_TRUE(_game.Tap("NewsEntry") && _game.Tap("Articles/LoadAgain"));
    EXPECT_TRUE(_game.RunUntilGone("Articles/LoadAgain") && _game.RunUntilText("The curtain rises!"));
}

TEST_F(Unanswered, AQuestCanBeClaimedAgain) {
    AddAnn([](Player& ann) { ann.Quests = {{1002, 1, 0, {}}}; });
    ASSERT_TRUE(EnterLobby(_game) && _game.Tap("QuestsEntry"));
    _game.Servers.Fail("37/1=Silent");
    ASSERT_TRUE(_game.TapText("UI/Quest/Claim"));
    _game.Run(6);
    ASSERT_TRUE(_game.TapText("UI/Quest/Claim"));
    _game.Run(3);
    EXPECT_TRUE(_game.IsShown("QuestDot")) << "the first answer may still be on its way";
    _game.Run(std::chrono::duration<double>(Gameplay::Core::ServiceSystem::ServiceAgent::LongestPause).count());
    EXPECT_TRUE(_game.TapText("UI/Quest/Claim") && _game.RunUntilGone("QuestDot"));
}

}  // namespace
}  // namespace Tavro
