#include <gtest/gtest.h>

#include "battle/screens/cards/ui_card.h"
#include "engine/canvas/button.h"
#include "engine/canvas/canvas_image.h"
#include "engine/canvas/input_field.h"
#include "engine/canvas/text.h"
#include "framework/message_cmd.h"
#include "screens/decks/ui_deck_unit.h"
#include "screens/lobby/waiting_blocker.h"
#include "services/agents/head_icon_agent.h"
#include "support/game/lobby.h"
#include "support/servers/scripted_player.h"

namespace Tavro {
namespace {

using namespace Gameplay::Halvane;

class Profile : public testing::Test {
protected:
    bool OpenOwn(const std::string& name = "Ann") {
        return EnterLobby(_game, name) && _game.Tap("Profile") && _game.RunUntilShown("ProfilePage");
    }
    bool AskForName(const std::string& name) {
        if (_game.IsShown("RenameDialog")) {
            _game.Find("NameInput")->Get<Engine::InputField>()->SelectAll();
            _game.Press(Engine::Key::Backspace);
        } else if (!_game.Tap("Rename")) {
            return false;
        }
        _game.Type(name);  // over the old one
        return _game.Tap("ConfirmName");
    }
    bool AskForHead(const std::string& icon) {
        return _game.Tap("ChangePortrait") && _game.Tap(icon) && _game.Tap("ConfirmHead");
    }
    bool OpenMember(const std::string& name) {
        return _game.Tap("OwnGuild") && _game.RunUntilShown("MemberList") && _game.TapText(name) &&
               _game.RunUntilShown("ProfilePage") && _game.RunUntilGone("GuildDetail");
    }
    bool IsOpen(const std::string& scene) const { return _game.Game.Scenes.Find(scene) != nullptr; }
    auto HeadOf(std::string_view owner) const {
        return _game.Find(owner)->FindRecursively("Head")->Get<Engine::CanvasImage>()->Sprite();
    }
    bool ShowsGuildActions(std::vector<std::string> expected) {
        return _game.RunUntil([&] {
            std::vector<std::string> shown;
            for (const char* action : {"Promote", "Transfer", "Demote", "Expel"}) {
                if (_game.IsShown(action)) shown.push_back(action);
            }
            return shown == expected;
        });
    }

    WholeGame _game;
};

TEST_F(Profile, TheLongestNamesStandWholeInTheLobby) {
    ASSERT_TRUE(EnterLobby(_game));
    auto* shown = _game.Find("PlayerBar/PlayerName")->Get<Engine::Text>();
    for (const char* name : {"MidnightHedgehog", "WWWWWWWWWWWWWWWW", "夕焼けカワウソ真夜中のハリネズミ"}) {
        shown->SetContent(name);
        EXPECT_TRUE(shown->Fits()) << name;
    }
}

TEST_F(Profile, NameAndHeadIconChangeAndOutlastARestart) {
    ASSERT_TRUE(OpenOwn() && _game.Tap("RecordTab") && _game.RunUntilShown("NoWins"));
    EXPECT_EQ(_game.TextOf("ShownName"), "Ann");
    EXPECT_EQ(_game.TextOf("ShownId"), std::to_string(_game.Servers.IdOf("Ann")));
    EXPECT_FALSE(_game.IsShown("ShownGuild") || _game.IsShown("CopyDeck"));
    ScreenshotScreen(_game, "profile_newcomer");

    ASSERT_TRUE(AskForName("Annika") && _game.RunUntil([&] { return !_game.Find("RenameDialog"); }));
    EXPECT_EQ(_game.TextOf("ShownName"), "Annika");
    EXPECT_EQ(_game.TextOf("PlayerBar/PlayerName"), "Annika");
    ASSERT_TRUE(AskForName("Anneli") && _game.RunUntilShown("NameTooSoon") && _game.Tap("CancelName"));

    ASSERT_TRUE(_game.Tap("ChangePortrait") && _game.Tap("head_green"));
    ScreenshotScreen(_game, "profile_head_icons");
    ASSERT_TRUE(_game.Tap("head_falling_star/Locked") && _game.RunUntilText("HV2/HeadIcon/UnlockByCard"));
    const auto chosen = HeadOf("head_green");
    ASSERT_TRUE(_game.Tap("ConfirmHead"));
    _game.Run(0.5);
    EXPECT_EQ(HeadOf("ProfilePage"), chosen);
    EXPECT_EQ(HeadOf("PlayerBar"), chosen);

    _game.Servers.Restart();
    _game.Restart();
    ASSERT_TRUE(_game.Tap("Enter") && OpenOwn() && _game.Tap("ChangePortrait") && _game.RunUntilShown("head_green"));
    EXPECT_EQ(_game.TextOf("ShownName"), "Annika");
    EXPECT_TRUE(_game.IsShown("head_green/Chosen"));
}

TEST_F(Profile, ANameThatIsCorrectedBeforeTheAnswerIsNotAskedForToo) {
    ASSERT_TRUE(OpenOwn());
    _game.Servers.Fail("31/3=Delay:14000");
    ASSERT_TRUE(AskForName("Anika"));
    _game.Run(1);
    _game.Tap(_game.PlaceOf("CancelName"));
    _game.Run(WaitingBlocker::Patience);
    EXPECT_TRUE(_game.IsShown("RenameDialog")) << "it can't be taken back";
    EXPECT_FALSE(_game.Find("ConfirmName")->Get<Engine::Button>()->IsInteractable());
    _game.Find("NameInput")->Get<Engine::InputField>()->SelectAll();
    _game.Type("Annika");
    _game.Tap(_game.PlaceOf("ConfirmName"));
    _game.Press(Engine::Key::Return);
    ScreenshotScreen(_game, "profile_rename_awaited");
    ASSERT_TRUE(_game.RunUntil([&] { return !_game.Find("RenameDialog"); }));
    _game.Run(1);
    const std::string name = _game.Servers.ReadPlayer("Anika").Name;
    EXPECT_EQ(_game.TextOf("ShownName"), name);
    EXPECT_EQ(_game.TextOf("PlayerBar/PlayerName"), name);
    _game.TakeErrors("OnRespChangeName");
}

TEST_F(Profile, RefusalsTellTheirReasonAndChangeNothing) {
    _game.Servers.AddPlayer("Bob");
    ASSERT_TRUE(OpenOwn() && AskForName("Bob") && _game.RunUntilShown("NameUsed"));
    ASSERT_TRUE(AskForName("") && _game.RunUntilShown("NameInvalid"));
    ScreenshotScreen(_game, "profile_rename");
    EXPECT_FALSE(_game.IsShown("NameUsed"));
    ASSERT_TRUE(_game.Tap("CancelName"));
    EXPECT_EQ(_game.TextOf("ShownName"), "Ann");

    const auto before = HeadOf("PlayerBar");
    _game.Servers.Fail("36/2=Refuse:3");
    ASSERT_TRUE(AskForHead("head_black"));
    _game.Run(0.5);
    EXPECT_EQ(HVHeadIconAgent::Instance().CurrentIconTableId(), 0);
    EXPECT_EQ(HeadOf("PlayerBar"), before);
    EXPECT_EQ(HeadOf("ProfilePage"), before);
    _game.TakeErrors("OnRespChangeName");
    _game.TakeErrors("OnRespSelect");
}

TEST_F(Profile, ChangesThatAreCutOffLeaveWhatTheServerHas) {
    ASSERT_TRUE(OpenOwn());
    const std::string before = HVHeadIconAgent::Instance().CurrentIcon();
    _game.Servers.Fail("31/3=Silent");
    _game.Servers.Fail("36/2=Silent");
    ASSERT_TRUE(AskForName("Annika") && _game.Tap("CancelName") && AskForHead("head_black"));
    _game.Servers.Restart();
    ASSERT_TRUE(_game.RunUntilShown("PopupConfirm", 60) && _game.Confirm());
    ASSERT_TRUE(ReturnToLobby(_game) && OpenOwn());
    EXPECT_EQ(_game.TextOf("ShownName"), "Ann");
    EXPECT_EQ(HVHeadIconAgent::Instance().CurrentIcon(), before);
    _game.TakeErrors();
}

TEST_F(Profile, TheOwnOneShowsGuildPlaceDeckAndRecord) {
    _game.Servers.AddPlayer("Ann");
    _game.Servers.SetRank("Ann", 1128);
    _game.Servers.JoinGuild("Ann", "Paper Moons");
    _game.Servers.ChangePlayer("Ann", [](DevServer::Player& ann) {
        ann.WinCounts = {{101, 50}, {102, 120}, {1, 30}, {2, 60}, {3, 0}, {4, 21}, {7, 9}};
    });
    ASSERT_TRUE(OpenOwn() && _game.RunUntilShown("ShownPlace") && _game.RunUntilText("HV2/Social/Member"));
    EXPECT_EQ(_game.TextOf("ShownScore"), "1128");
    EXPECT_EQ(_game.TextOf("ShownGuild/GuildName"), "Paper Moons");
    EXPECT_EQ(_game.TextOf("AverageCost").find('.'), 1u);
    ScreenshotScreen(_game, "profile");

    ASSERT_TRUE(_game.Tap("RecordTab") && _game.RunUntilText("120") && _game.Tap("DeckTab") && _game.Tap("RecordTab"));
    EXPECT_EQ(_game.TextOf("FullWins/Value"), "50");
    const Engine::SceneObject& rows = *_game.Find("WinRows");
    ASSERT_EQ(rows.ChildCount(), 5u);  // with the pattern
    EXPECT_EQ(rows.Child(2)->FindRecursively("WinBar")->Get<Engine::CanvasImage>()->FillAmount(), 0.5f);
    ScreenshotScreen(_game, "profile_record");
}

TEST_F(Profile, ALeaderboardRowOpensThatPlayerWhoseDeckCanBeCopied) {
    using Gameplay::MessageSystem::MessageCmd::IsOtherPlayerInfo;
    _game.Servers.AddPlayer("Ann");
    _game.Servers.AddPlayer("Bob");
    _game.Servers.SetRank("Bob", 4321);
    int32_t lacking = 0;
    _game.Servers.ChangePlayer("Bob", [&](DevServer::Player& bob) {
        bob.WinCounts = {{102, 7}, {1, 7}};
        lacking = bob.Decks[0].CardList[2] = 200010600;  // no newcomer has it
        bob.Cards.push_back({.CardId = lacking, .CardLevel = 3});
    });
    ASSERT_TRUE(EnterLobby(_game) && _game.Tap("LeadersEntry") && _game.RunUntilShown("Gold"));
    ASSERT_TRUE(_game.Tap("Gold") && _game.RunUntilShown("CopyDeck"));
    EXPECT_EQ(_game.TextOf("ShownPlace"), "1");
    EXPECT_TRUE(IsOtherPlayerInfo.IsSet());
    EXPECT_FALSE(_game.IsShown("PrivateInfo"));
    ScreenshotScreen(_game, "player_info");
    ASSERT_TRUE(_game.Tap("RecordTab") && _game.RunUntilShown("WinBar") && _game.Tap("DeckTab"));
    ASSERT_TRUE(_game.Tap("ShownCards/CardUnit(Clone)") && _game.RunUntil([&] { return IsOpen("UI_CardInfo"); }));
    _game.Run(1);
    _game.Screenshot("player_info_card");
    _game.Press(Engine::Key::Escape);
    ASSERT_TRUE(_game.Tap("CopyDeck") && _game.RunUntilShown("LackDialog"));
    const auto faces = _game.Find("LackCards")->GetAllInChildren<UICard>();
    ASSERT_EQ(faces.size(), 1u);
    EXPECT_EQ(faces[0]->CardData()->ID, lacking);
    EXPECT_EQ(faces[0]->CardData()->Level, 3);
    ScreenshotScreen(_game, "player_info_lacking");

    ASSERT_TRUE(_game.Tap("CopyAnyway") && _game.RunUntilShown("CopiedDeck"));
    _game.Run(1);
    const auto slots = _game.Find("CopySlots")->GetAllInChildren<UIDeckUnit>();
    const auto empty = std::ranges::find(slots, false, &UIDeckUnit::HasDeck);
    ASSERT_NE(empty, slots.end());
    const int32_t slotId = (*empty)->Index - 1;
    (*empty)->Object().SetName("EmptySlot");
    ASSERT_TRUE(_game.Tap("EmptySlot") && _game.RunUntilGone("ProfilePage") && _game.RunUntilShown("DecksTitle"));
    EXPECT_FALSE(IsOtherPlayerInfo.IsSet() || IsOpen("UI_LeaderBoard"));
    const auto decks = _game.Servers.ReadPlayer("Ann").Decks;
    const auto saved = std::ranges::find(decks, slotId, &HVDeckInfoData::DeckId);
    ASSERT_NE(saved, decks.end());
    auto wanted = _game.Servers.ReadPlayer("Bob").Decks[0].CardList;
    EXPECT_NE(saved->CardList[2], lacking);
    wanted[2] = saved->CardList[2];
    EXPECT_EQ(std::vector<int32_t>(saved->CardList), std::vector<int32_t>(wanted));
}

TEST_F(Profile, ASpeakerOnTheBoardOpensWithOwnHeadIconAndARefusedGuildIsHidden) {
    _game.Servers.AddPlayer("Ann");
    DevServer::ScriptedPlayer bob(_game.Servers, "Bob");
    _game.Servers.ChangePlayer("Bob", [](DevServer::Player& player) { player.Progress.SelectedHeadIconId = 4; });
    _game.Servers.JoinGuild("Ann", "Kites");
    const int64_t guild = _game.Servers.JoinGuild("Bob", "Kites");
    ASSERT_TRUE(EnterLobby(_game) && OpenLobbyPage(_game, LobbyPage::Guild) && _game.RunUntilText("Kites"));
    bob.Say(guild, "Look at my deck");
    ASSERT_TRUE(_game.RunUntilText("Look at my deck"));
    _game.Servers.Fail("38/4=Refuse:3");
    ASSERT_TRUE(_game.TapText("Look at my deck") && _game.Tap("ShowAuthor") && _game.RunUntilShown("CopyDeck") &&
                _game.RunUntilGone("ShownGuild"));
    _game.Run(0.5);
    EXPECT_EQ(_game.TextOf("ShownName"), "Bob");
    EXPECT_NE(HeadOf("ProfilePage"), HeadOf("PlayerBar"));
    EXPECT_FALSE(_game.IsShown("PlaceRow"));
}

TEST_F(Profile, APresidentPromotesDemotesAndExpels) {
    for (const char* name : {"Ann", "Bob"})
        _game.Servers.AddPlayer(name);
    _game.Servers.JoinGuild("Ann", "Kites", HVGuildPrivilege::President);
    _game.Servers.JoinGuild("Bob", "Kites");
    ASSERT_TRUE(EnterLobby(_game) && OpenLobbyPage(_game, LobbyPage::Guild) && OpenMember("Bob"));
    ASSERT_TRUE(ShowsGuildActions({"Promote", "Expel"}));
    ScreenshotScreen(_game, "player_info_member");
    // However often a hasty finger taps, it means one step.
    const auto tapInHaste = [&](const char* action) {
        const Engine::Vec2 at = _game.PlaceOf(action);
        for (int i = 0; i < 5; ++i) {
            _game.Tap(at);
            _game.Run(0.3);
        }
        _game.Run(0.4);
        return true;
    };
    ASSERT_TRUE(tapInHaste("Promote") && ShowsGuildActions({"Promote", "Demote"}));
    ASSERT_TRUE(tapInHaste("Promote") && ShowsGuildActions({"Transfer", "Demote"}));
    EXPECT_EQ(_game.Servers.ReadPlayer("Bob").Privilege(), HVGuildPrivilege::VicePresident);
    ASSERT_TRUE(tapInHaste("Demote") && ShowsGuildActions({"Promote", "Demote"}));
    ASSERT_TRUE(tapInHaste("Demote") && ShowsGuildActions({"Promote", "Expel"}));
    ASSERT_TRUE(_game.Tap("Expel") && _game.RunUntilText("Bob will no longer be a member of Kites."));
    ScreenshotScreen(_game, "player_info_expel");
    ASSERT_TRUE(_game.Cancel());
    _game.Run(0.5);
    EXPECT_GT(_game.Servers.ReadPlayer("Bob").Progress.GuildId, 0);
    ASSERT_TRUE(_game.Tap("Expel") && _game.Confirm() && _game.RunUntilGone("ShownGuild"));
    EXPECT_EQ(_game.Servers.ReadPlayer("Bob").Progress.GuildId, 0);
}

TEST_F(Profile, APresidentWhoHandsOverHasNoMoreSay) {
    for (const char* name : {"Ann", "Bob"})
        _game.Servers.AddPlayer(name);
    _game.Servers.JoinGuild("Ann", "Kites", HVGuildPrivilege::President);
    _game.Servers.JoinGuild("Bob", "Kites", HVGuildPrivilege::VicePresident);
    ASSERT_TRUE(EnterLobby(_game) && OpenLobbyPage(_game, LobbyPage::Guild) && OpenMember("Bob"));
    ASSERT_TRUE(_game.Tap("Transfer") && _game.Confirm() && ShowsGuildActions({}));
    EXPECT_EQ(_game.Servers.ReadPlayer("Bob").Privilege(), HVGuildPrivilege::President);
}

}  // namespace
}  // namespace Tavro
