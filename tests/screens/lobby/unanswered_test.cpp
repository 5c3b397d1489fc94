#include <gtest/gtest.h>

#include "net/session/service_agent.h"
#include "screens/lobby/waiting_blocker.h"
#include "screens/rewards/booster_pack_data.h"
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
    /// Until no answer can come any more.
    void GiveUp() { _game.Run(Gameplay::Core::ServiceSystem::ServiceAgent::LongestPause); }
    bool SeePack() {
        if (!_game.Tap("BookButton") || !_game.Tap("SkipPack")) return false;
        _game.Run(2);
        const bool hasHeadIcons = !Gameplay::Halvane::BoosterPackDataHelper::HeadIcons().empty();
        return _game.Tap("RewardListDone") && (!hasHeadIcons || _game.Tap("HeadIconListDone")) &&
               _game.RunUntilGone("PackShow");
    }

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
    GiveUp();
    _game.Servers.Fail("31/8=Refuse:13");
    ASSERT_TRUE(_game.Tap("DailyReward") && _game.Confirm());

    _game.Run(Gameplay::Halvane::WaitingBlocker::Patience / 2);
    _game.Servers.Fail("31/8=Delay:8000");
    ASSERT_TRUE(_game.Tap("DailyReward"));
    _game.Run(7);
    EXPECT_TRUE(_game.IsShown("Waiting"));
    EXPECT_TRUE(_game.RunUntilShown("BookButton"));
}

TEST_F(Unanswered, AFreePackIsAskedForOnceAndTheOtherWaitsForIt) {
    AddAnn([](Player& ann) { ann.Progress.GridRewardProgress = 1000; });
    ASSERT_TRUE(EnterLobby(_game));
    _game.Servers.Fail("31/8=Delay:14000");
    ASSERT_TRUE(_game.Tap("DailyReward") && BlockerComesAndGoes());
    for (const char* pack : {"DailyReward", "GridReward"}) {
        ASSERT_TRUE(_game.Tap(pack));
        _game.Run(0.5);
        EXPECT_FALSE(_game.IsShown("Waiting")) << pack;
    }
    _game.Screenshot("screens/lobby_pack_awaited");
    ASSERT_TRUE(SeePack());
    EXPECT_TRUE(_game.Tap("GridReward") && SeePack());
    EXPECT_FALSE(_game.IsShown("PopupConfirm"));
}

TEST_F(Unanswered, AFreePackIsOpenedAlsoForWhoHasGoneToTheStory) {
    ASSERT_TRUE(EnterLobby(_game));
    _game.Servers.Fail("31/8=Delay:16000");
    ASSERT_TRUE(_game.Tap("DailyReward") && BlockerComesAndGoes() && _game.Tap("StoryEntry") &&
                _game.RunUntilSettled("Scenario"));
    EXPECT_TRUE(SeePack() && _game.Tap("OpenChapter"));
}

TEST_F(Unanswered, AGiftOfTheSignInIsAskedForOnceAndShownAlsoToWhoHasClosedIt) {
    for (const auto& [player, day] : {std::pair("Ann", 3), {"Bob", 7}}) {
        _game.Servers.AddPlayer(player, [day = day](Player& newcomer) {
            DevServer::LocalWorld::MakeRegular(newcomer);
            newcomer.Progress.NewbieRewardLevel = day;
            newcomer.Progress.NewbieRewardTime = Foundation::DateTime(2025, 1, 1);
        });
        _game.Servers.Fail("31/10=Delay:16000");
        ASSERT_TRUE(_game.StartAs(player) && _game.Tap("SignInDone") && _game.RunUntilGone("WeeklyLogin"));
        if (day == 3) {
            ASSERT_TRUE(_game.RunUntilShown("RevealCanvas"));
            _game.Run(3);
            EXPECT_TRUE(_game.Tap("RevealButton") && _game.RunUntilGone("RevealCanvas"));
        } else {
            ASSERT_TRUE(_game.Tap("SignInEntry") && _game.RunUntilShown("WeeklyLogin") && SeePack());
            EXPECT_TRUE(_game.IsShown("Day7/Stamp") && _game.Tap("SignInDone") && _game.RunUntilGone("WeeklyLogin"));
        }
        _game.Run(1);
        EXPECT_FALSE(_game.IsShown("PopupConfirm"));
        _game.EndClient();
    }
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
    GiveUp();
    EXPECT_TRUE(_game.TapText("UI/Quest/Claim") && _game.RunUntilGone("QuestDot"));
}

}  // namespace
}  // namespace Tavro
