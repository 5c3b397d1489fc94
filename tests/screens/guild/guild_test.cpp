#include <gtest/gtest.h>

#include "devserver/world/boards.h"
#include "devserver/world/guilds.h"
#include "engine/canvas/input_field.h"
#include "engine/canvas/scroll_view.h"
#include "screens/chat/chat_lists.h"
#include "screens/chat/stickers.h"
#include "screens/guild/guild_messages.h"
#include "screens/social/social_texts.h"
#include "services/agents/pvp_room_agent.h"
#include "services/login/game_server_connection.h"
#include "support/game/battles.h"
#include "support/game/lobby.h"
#include "support/screenshots.h"
#include "support/servers/scripted_player.h"

namespace Tavro {
namespace {

using namespace Gameplay::Halvane;

/// Ann leads "Kites" and has its board before her; Bob is a member.
class Board : public testing::Test {
protected:
    void SetUp() override {
        game.FrameTime = 0.05;
        game.Servers.AddPlayer("Ann");
        game.Servers.JoinGuild("Ann", "Kites", HVGuildPrivilege::President);
        guild = game.Servers.JoinGuild("Bob", "Kites");
        ASSERT_TRUE(EnterLobby(game) && OpenLobbyPage(game, LobbyPage::Guild) && game.RunUntilText("2/2"));
    }
    UIGuildMsgGroup& Rows() { return *game.Find("GuildMessagesRows")->Get<UIGuildMsgGroup>(); }
    /// Of ten members, all at once.
    void Chatter(int count) {
        game.Servers.With([this, count](DevServer::World& world) {
            for (int i = 0; i < count; ++i)
                DevServer::Boards::Post(world, guild, DevServer::Boards::Draft({.Id = 1 + i % 10}, "Chatter"));
        });
    }
    bool Applies(DevServer::ScriptedPlayer& player) {
        game.Servers.With([this](DevServer::World& world) {
            DevServer::Guild kites = *DevServer::Guilds::Find(world, guild);
            kites.ValidateType = HVGuildValidateType::Approval;
            DevServer::Guilds::Save(world, kites);
        });
        return player.Ask(HVGuildReqJoinInfoData{.GuildId = guild}) == 0 && game.RunUntilShown("LetIn");
    }
    size_t Messages() const { return HVChatManager::Instance().CurrentMessages().size(); }
    bool IsInRoom() const { return PvpRoomAgent::Instance().OwnRoom() != nullptr; }

    WholeGame game;
    DevServer::ScriptedPlayer bob{game.Servers, "Bob"};
    int64_t guild = 0;
};

TEST(GuildMessages, TheEnvelopeAndItsSenderChooseTheKind) {
    using enum GuildMsgType;
    const struct {
        const char* Text;
        GuildMsgType Others, Own;
    } cases[] = {
        {"[Normal][Text][Battle][Public]x,k,n,0[/Public][/Battle][/Text][/Normal]", TalkMessageOther, TalkMessageMe},
        {"[Normal][Stamp]3[/Stamp][/Normal]", StickerOther, StickerMe},
        {"[Stamp][Stamp]3[/Stamp][/Stamp]", TalkMessageOther, TalkMessageOther},
        {"[System][Privilege]7,Bob,True,8[/Privilege][/System]", SystemPromote, SystemPromote},
        {"[System][Privilege]7,Bob,yes[/Privilege][/System]", SystemDemote, SystemDemote},
        {"[System][Apply]7,Bob[/Apply][/System]", JoinApplication, JoinApplication},
        {"[Battle][Public]x[/Public][/Battle]", BattleInviteAll, BattleInviteAllMe},
        {"[Battle][Observer]x[/Observer][/Battle]", ExpiredMsg, ExpiredMsg},
        {"[Replay][Text]x[/Text][/Replay]", ExpiredMsg, ExpiredMsg},
        {"[Donate][Text]x[/Text][/Donate]", DonateRequest, DonateRequestMe}};
    for (const auto& c : cases) {
        EXPECT_EQ(KindOfGuildMessage(HVMsgData::Unpack(c.Text), false), c.Others) << c.Text;
        EXPECT_EQ(KindOfGuildMessage(HVMsgData::Unpack(c.Text), true), c.Own) << c.Text;
    }
    EXPECT_EQ(UIGuildMsgGroup::MessageSort({.MsgId = 9, .Msg = cases[5].Text}, {.MsgId = 1, .Msg = cases[1].Text}), -1);
    EXPECT_EQ(UIGuildMsgGroup::MessageSort({.MsgId = 9, .Msg = cases[0].Text}, {.MsgId = 1, .Msg = cases[1].Text}), 1);
}

TEST_F(Board, AgesAndCountdownsHaveTwoUnitsAtMost) {
    const auto span = [](int minutes) { return Foundation::TimeSpan::FromSeconds(minutes * 60 + 40); };
    for (const auto& [minutes, age, left] : {std::tuple{0, " just now", "< 1 min"},
                                             {5, "  5 min ago", "  5 min"},
                                             {125, "  2 h  5 min ago", "  2 h  5 min"},
                                             {76 * 60 + 20, " 3 d  4 h ago", " 3 d  4 h"},
                                             {101 * 24 * 60, "", "101 d  0 h"}}) {
        EXPECT_EQ(MessageAgeText(span(minutes)), age);
        EXPECT_EQ(EventCountdownText(span(minutes)), left);
    }
}

TEST_F(Board, ANoticeOfPromotionNamesItsPlayerAndEveryKindHasItsWords) {
    game.Servers.AddPlayer("Cat");
    const std::string notice =
        Foundation::Format("[System][Privilege]{0},Dot,True,8[/Privilege][/System]", game.Servers.IdOf("Cat"));
    auto& group = *game.Find("GuildMessagesRows")->Get<UIGuildMsgGroup>();
    game.Run(0.5);
    group.Show({{.SenderId = bob.Id, .SenderName = "Bob", .Msg = notice}});
    EXPECT_EQ(game.TextOf("Author") + " " + game.TextOf("Position"),
              "Dot " + SocialText(HVGuildPrivilege::VicePresident));
    for (int kind = 0; kind <= static_cast<int>(GuildMsgType::ExpiredMsg); ++kind) {
        group.CardList().front()->SetInfo({.Msg = notice}, static_cast<GuildMsgType>(kind));
        game.Frame();
        EXPECT_EQ(Engine::FindUnfitTexts(), std::vector<std::string>()) << kind;
    }
    EXPECT_FALSE(game.IsShown("Raw"));
    group._showRawData = true;
    game.Frame();
    EXPECT_EQ(game.TextOf("Raw"), notice);
    ASSERT_TRUE(game.Tap("AuthorPortrait") && game.RunUntilShown("ProfilePage"));
    EXPECT_EQ(game.TextOf("ShownName"), "Cat");
}

TEST_F(Board, AnUnansweredRequestKeepsNoMemberFromTheDetail) {
    game.Servers.Fail("38/4=Silent");
    EXPECT_TRUE(game.Tap("OwnGuild") && game.RunUntilText("HV2/Social/President"));
}

TEST_F(Board, WhoMayNotLeaveIsToldSoAndStaysOnTheBoard) {
    game.Servers.Fail("38/2=Refuse:18");
    ASSERT_TRUE(game.Tap("OwnGuild") && game.Tap("LeaveGuild") && game.Tap("ReallyLeave"));
    ASSERT_TRUE(game.RunUntilText("HV2/Social/IllegalGuildPrivilege") && game.Confirm());
    game.Run(1);
    EXPECT_EQ(game.TextOf("OwnGuildName"), "Kites");
}

TEST_F(Board, AReportIsCalledCompleteOnlyWhenItWasFiled) {
    bob.Say(guild, "Rude words");
    ASSERT_TRUE(game.TapText("Rude words") && game.RunUntilShown("ReportPlayer"));
    ScreenshotScreen(game, "guild_board_selected");
    ASSERT_TRUE(game.Tap("GuildTalkTab") && game.RunUntilGone("ReportPlayer"));

    game.Servers.Fail("report=Refuse:500");
    for (const char* tip : {"HV2/Social/UnknownError", "HV2/Social/ReportComplete"})
        ASSERT_TRUE(game.TapText("Rude words") && game.Tap("ReportPlayer") && game.RunUntilText(tip) && game.Confirm());
    game.TakeErrors("Report");
    const auto reports = game.Servers.Servers().Web.Reports.Received(DevServer::ReportDesk::Problem);
    ASSERT_EQ(reports.size(), 1u);
    EXPECT_EQ(reports[0]["QuestionType"].AsInteger(), 6);
    EXPECT_EQ(reports[0]["Description"].AsString(),
              Foundation::Format("Report PlayerID : {0}, GuildID : {1}, MsgID : {2}", bob.Id, guild,
                                 HVChatManager::Instance().GetNewestMessage()->MsgId));
}

TEST_F(Board, OnlyWordsThatAreSubmittedAreSent) {
    const auto byKey = [this](Engine::Key key) { return [this, key] { game.Press(key); }; };
    const auto byTap = [this](const char* name) { return [this, name] { game.Tap(name); }; };
    const struct {
        const char* Typed;
        std::function<void()> End;
        size_t Sent;
    } cases[] = {{"a", byKey(Engine::Key::Return), 1},
                 {"b", byTap("SendToGuild"), 1},
                 {"  ", byTap("SendToGuild"), 0},
                 {"c", byTap("GuildTalkTab"), 0},
                 {"d", byKey(Engine::Key::Escape), 0}};
    for (const auto& c : cases) {
        const size_t before = Messages();
        ASSERT_TRUE(game.Tap("Talk") && !game.IsShown("Talk"));
        game.Type(c.Typed);
        c.End();
        game.Run(0.5);
        EXPECT_EQ(Messages() - before, c.Sent) << c.Typed;
        EXPECT_FALSE(game.IsShown("GuildInput") || game.IsShown("RoomEntry")) << c.Typed;
    }
}

TEST_F(Board, SaysWhoIsOnlineWheneverItIsOpened) {
    ASSERT_TRUE(OpenLobbyPage(game, LobbyPage::Home));
    bob.Leave();
    EXPECT_TRUE(OpenLobbyPage(game, LobbyPage::Guild) && game.RunUntilText("1/2"));
}

TEST_F(Board, AMessageForOneWhoHasScrolledUpIsMarkedAsUnread) {
    for (int i = 0; i < 15; ++i)
        bob.Say(guild, "Chatter");
    game.Run(1);
    EXPECT_FALSE(game.IsShown("ToNewest"));
    game.Find("GuildMessages")->Get<Engine::ScrollView>()->SetVerticalPosition(1);
    ASSERT_TRUE(game.RunUntilShown("ToNewest") && !game.IsShown("Unread"));
    bob.Say(guild, "News");
    EXPECT_TRUE(game.RunUntilShown("Unread") && game.Tap("ToNewest") && game.RunUntilGone("ToNewest"));
    EXPECT_FALSE(game.Find("GuildMessagesRows")->Get<UIGuildMsgGroup>()->HasUnread());
}

TEST_F(Board, ALivelyGuildShowsItsLastMessagesAndPaintsNoneThatNobodySees) {
    Chatter(150);
    game.Run(0.5);
    EXPECT_GE(Messages(), 150u);
    EXPECT_EQ(Rows().CardAmount(), 100);
    ASSERT_TRUE(OpenLobbyPage(game, LobbyPage::Home));
    bob.Say(guild, "Gossip");
    game.Run(0.5);
    EXPECT_FALSE(game.ShowsText("Gossip"));
    ASSERT_TRUE(OpenLobbyPage(game, LobbyPage::Guild));
    EXPECT_TRUE(game.RunUntilText("Gossip"));
}

TEST_F(Board, AnApplicantHasAFaceAndIsHeardAgainWhenTheTalkHasPassedHimBy) {
    DevServer::ScriptedPlayer cat(game.Servers, "Cat");
    ASSERT_TRUE(Applies(cat));
    EXPECT_TRUE(
        game.RunUntil([this] { return Rows().CardList().back()->Object().FindRecursively("AuthorHead")->IsActive(); }));

    Chatter(100);
    ASSERT_TRUE(game.RunUntilGone("LetIn"));
    ASSERT_EQ(cat.Ask(HVGuildReqJoinInfoData{.GuildId = guild}), 0);
    EXPECT_TRUE(game.Tap("LetIn") && game.RunUntilText("3/3"));
}

TEST_F(Board, AnApplicantWhomTwoOfficersLetInAtOnceIsAMember) {
    DevServer::ScriptedPlayer cat(game.Servers, "Cat");
    game.Servers.ChangePlayer("Bob", [](DevServer::Player& player) {
        player.Progress.GuildPrivilege = static_cast<int32_t>(HVGuildPrivilege::Manager);
    });
    ASSERT_TRUE(Applies(cat));
    game.Servers.Fail("38/6=Delay:1000");
    ASSERT_TRUE(game.Tap("LetIn"));
    game.Run(0.3);
    bob.Ask(HVGuildReqSetPrivilegeInfoData{.PlayerId = cat.Id});
    game.Run(2);
    EXPECT_EQ(game.Servers.ReadPlayer("Cat").Privilege(), HVGuildPrivilege::Member);
    EXPECT_TRUE(game.ShowsText("3/3") && !game.IsShown("PopupConfirm"));
}

TEST_F(Board, NobodyIsOfferedToLetInAnApplicantWhoHasJoinedAnotherGuild) {
    DevServer::ScriptedPlayer cat(game.Servers, "Cat");
    ASSERT_TRUE(Applies(cat));
    game.Run(1);
    game.Servers.JoinGuild("Cat", "Moons");
    ASSERT_TRUE(game.Tap("LetIn") && game.RunUntilText("UI/Guild/GoneElsewhere") && game.Confirm());
    game.Run(1);
    bob.Say(guild, "Who was that?");
    EXPECT_TRUE(game.RunUntilText("Who was that?") && !game.IsShown("LetIn"));
}

TEST_F(Board, AfterALinkLostInAnothersRoomTheNextChallengeStarts) {
    ASSERT_EQ(bob.Ask(HVPvpRoomReqCreateInfoData{.RoomType = PvpRoomType::Guild, .RoomName = "Come"}), 0);
    ASSERT_TRUE(game.Tap("AcceptBattle") && game.Tap("Match") && game.RunUntil([this] { return IsInRoom(); }));
    GameModel::LoginSystem::GameServerConnection::Instance()->SelfDisconnect();
    ASSERT_TRUE(game.Confirm() && ReturnToLobby(game));
    bob.Ask(HVPvpRoomReqLeaveInfoData{});

    ASSERT_TRUE(OpenLobbyPage(game, LobbyPage::Guild) && game.Tap("InviteToBattle") && game.Tap("Match") &&
                game.RunUntil([] { return PvpRoomAgent::Instance().IsOwner(); }));
    const std::string key = PvpRoomAgent::Instance().OwnRoom()->OwnKey;
    ASSERT_EQ(bob.Ask(HVPvpRoomReqJoinInfoData{.RoomType = PvpRoomType::Guild, .CustomKey = key}), 0);
    bob.Ask(HVPvpRoomReqSetReadyInfoData{.IsReady = true});
    EXPECT_TRUE(game.RunUntil([this] { return bob.TicksHeard > 0; }, /*seconds=*/40));
}

TEST_F(Board, AnOfficerSetsTheGuildUpAndClaimsItsReward) {
    ASSERT_TRUE(game.Tap("OwnGuild") && game.Tap("SetUpGuild") && game.Tap("Badge5") && game.Tap("Admission/More") &&
                game.Tap("NoticeInput"));
    game.Type(std::string(101, 'x'));
    ASSERT_TRUE(game.Tap("SaveGuild") && game.RunUntilText("HV2/Social/GuildDescLimit") && game.Confirm());
    game.Find("NoticeInput")->Get<Engine::InputField>()->SetContent("Fly high");
    ScreenshotScreen(game, "guild_setup");
    game.Servers.With([this](DevServer::World& world) {
        DevServer::Guild kites = *DevServer::Guilds::Find(world, guild);
        kites.RewardScore = kites.LastRewardScore = 900;
        DevServer::Guilds::Save(world, kites);
    });
    ASSERT_TRUE(game.Tap("SaveGuild") && game.RunUntilGone("GuildDetail") && game.Tap("GuildRewardsTab"));
    const HVGuildInfoData own = *HVGuildAgent::Instance().SelfGuildInfo();
    EXPECT_EQ(std::tuple(own.GuildBadge, own.ValidateType, own.Announcement),
              std::tuple(5, HVGuildValidateType::Approval, "Fly high"));
    ASSERT_TRUE(game.RunUntilShown("ClaimGuildReward"));
    ScreenshotScreen(game, "guild_rewards");
    EXPECT_EQ(game.TextOf("TierScore") + "/" + game.TextOf("TierGoal"), "400/1000");
    ASSERT_TRUE(game.Tap("OtherGuildsTab") && game.RunUntilText("Paper Moons"));
    ScreenshotScreen(game, "guild_list");
    EXPECT_TRUE(game.Tap("GuildRewardsTab") && game.Tap("ClaimGuildReward") &&
                game.RunUntil([this] { return game.Game.Scenes.Find("UI_BoosterPack") != nullptr; }));
}

TEST_F(Board, TheInviterStartsTheBattleOnlyWhenBothAreReady) {
    ASSERT_TRUE(game.Tap("InviteToBattle"));
    ScreenshotScreen(game, "guild_battle_entry");
    ASSERT_TRUE(game.Tap("Match") && game.RunUntil([this] { return IsInRoom(); }));
    game.Run(0.5);
    const std::string key =
        Foundation::Split(HVMsgData::Unpack(HVChatManager::Instance().GetNewestMessage()->Msg).Msg, ',')[1];
    ASSERT_EQ(bob.Ask(HVPvpRoomReqJoinInfoData{.RoomType = PvpRoomType::Guild, .CustomKey = key}), 0);
    game.Run(2);
    EXPECT_TRUE(IsInRoom() && game.State() == "Lobby");
    game.Servers.Fail("26/4=Silent*2");
    bob.Ask(HVPvpRoomReqSetReadyInfoData{.IsReady = true});
    EXPECT_TRUE(game.RunUntil([this] { return bob.TicksHeard > 0; }, /*seconds=*/40));
}

TEST_F(Board, AChallengeToOneMemberIsTakenUpByThatMember) {
    ASSERT_EQ(bob.Ask(HVPvpRoomReqCreateInfoData{
                  .RoomType = PvpRoomType::Guild, .RoomName = "You and me", .PlayerId = game.Servers.IdOf("Ann")}),
              0);
    ASSERT_TRUE(game.RunUntilText("You and me") && game.Tap("AcceptBattle") && game.Tap("Match"));
    EXPECT_TRUE(game.RunUntilText("Bob can start the battle"));
    ScreenshotScreen(game, "guild_battle_accepted");
    bob.Ask(HVPvpRoomReqLeaveInfoData{});
    ASSERT_TRUE(game.RunUntilText("UI/Room/Ended") && game.Confirm() && game.RunUntilGone("RoomEntry"));

    PvpRoomAgent::Instance().SendReqCreateRoom(PvpRoomType::Guild, "Only you", bob.Id);
    EXPECT_TRUE(game.RunUntilText("Only you") && !game.IsShown("AcceptBattle"));
}

TEST(Guild, ARefusedApplicationCanBeMadeAgainAndTheFilterNarrowsTheList) {
    WholeGame game;
    ASSERT_TRUE(EnterLobby(game) && OpenLobbyPage(game, LobbyPage::Guild));
    for (const auto& [fault, reason] : {std::pair("38/1=Refuse:16", "MemberFull"),
                                        {"38/1=Refuse:17", "ScoerInsufficient"},
                                        {"38/1=Refuse:21", "UnknownError"}}) {
        game.Servers.Fail(fault);
        ASSERT_TRUE(game.Tap("JoinGuild") && game.RunUntilText(SocialTerm(reason)) && game.Confirm());
        EXPECT_TRUE(HVMiscDataAgent::Instance().AppliedGuildIds.empty() && !game.IsShown("AppliedTag"));
    }
    game.Servers.Fail("38/1=Refuse:22");
    ASSERT_TRUE(game.TapText("Paper Moons") && game.Tap("ApplyToGuild") &&
                game.RunUntilText(SocialTerm("UnknownError")) && game.Confirm());
    EXPECT_TRUE(game.IsShown("ApplyToGuild") && game.Tap("GuildDetail/Back") && game.RunUntilGone("GuildDetail"));

    ASSERT_TRUE(game.Tap("CanApplyOnly") && game.Tap("GuildFilter") && game.Tap("MinMembers/More") &&
                game.Tap("MinMembers/More"));
    ScreenshotScreen(game, "guild_filter");
    ASSERT_TRUE(game.TapText("UI/Popup/Ok") && game.RunUntilShown("NoGuilds"));
    ScreenshotScreen(game, "guild_search_empty");
}

TEST(Guild, NobodyHasAppliedWhileTheServersAreAway) {
    WholeGame game;
    ASSERT_TRUE(EnterLobby(game) && OpenLobbyPage(game, LobbyPage::Guild) && game.RunUntilText("Paper Moons"));
    game.Servers.Stop();
    const auto& session = *Gameplay::Core::IGameServerConnection::GameServicePeer();
    ASSERT_TRUE(game.RunUntil([&] { return !session.IsConnected(); }, /*seconds=*/60));
    ASSERT_TRUE(game.Tap("JoinGuild") && game.RunUntilText(SocialTerm("UnknownError")) && game.Confirm());
    EXPECT_FALSE(game.IsShown("AppliedTag"));
    game.TakeErrors();
}

TEST(Guild, AnApplicationIsShownUntilAnOfficerAnswersIt) {
    WholeGame game;
    game.Servers.AddPlayer("Ann");
    game.Servers.SetRank("Ann", 1500);
    ASSERT_TRUE(EnterLobby(game) && OpenLobbyPage(game, LobbyPage::Guild) && game.TapText("Royal Box") &&
                game.Tap("ApplyToGuild") && game.RunUntilGone("GuildDetail") && game.RunUntilShown("AppliedTag"));
    game.Run(0.5);
    ASSERT_TRUE(game.TapText("Royal Box") && game.RunUntilShown("AppliedNote") && !game.IsShown("ApplyToGuild"));
    ScreenshotScreen(game, "guild_applied");
    EXPECT_TRUE(game.RunUntilText("UI/Guild/Admitted"));
    EXPECT_TRUE(game.RunUntilShown("LeaveGuild") && !game.IsShown("AppliedNote"));  // let in while the page is open
}

TEST(Guild, OneThatHasEndedLeavesTheListOfWhoWouldJoinIt) {
    for (const bool isFromItsPage : {false, true}) {
        WholeGame game;
        DevServer::ScriptedPlayer bob(game.Servers, "Bob");
        ASSERT_TRUE(EnterLobby(game));
        const int64_t kites = game.Servers.JoinGuild("Bob", "Kites", HVGuildPrivilege::President);
        ASSERT_TRUE(OpenLobbyPage(game, LobbyPage::Guild) && game.RunUntilText("Kites")) << "founded just now";
        ASSERT_TRUE(!isFromItsPage || (game.TapText("Kites") && game.RunUntilShown("ApplyToGuild")));
        game.Run(0.5);
        ASSERT_EQ(bob.Ask(HVGuildReqQuitInfoData{.GuildId = kites}), 0);
        ASSERT_TRUE(game.Tap(isFromItsPage ? "ApplyToGuild" : "JoinGuild") &&
                    game.RunUntilText(SocialTerm("GuildExpired")) && game.Confirm());
        EXPECT_TRUE(game.RunUntil([&] { return !game.ShowsText("Kites"); }) && game.ShowsText("Paper Moons"));
    }
}

TEST(Guild, WhoSignsInNextHasAppliedNowhere) {
    WholeGame game;
    game.Servers.AddPlayer("Ann");
    game.Servers.SetRank("Ann", 1500);
    game.Servers.Fail("38/1=Silent");
    ASSERT_TRUE(EnterLobby(game) && OpenLobbyPage(game, LobbyPage::Guild) && game.TapText("Royal Box") &&
                game.Tap("ApplyToGuild") &&
                game.RunUntil([] { return !HVMiscDataAgent::Instance().AppliedGuildIds.empty(); }));
    GameModel::LoginSystem::GameServerConnection::Instance()->Relogin();
    ASSERT_TRUE(game.RunUntilSettled("Login") && game.Tap("Enter") && EnterLobby(game) &&
                OpenLobbyPage(game, LobbyPage::Guild) && game.RunUntilText("Royal Box"));
    EXPECT_FALSE(game.IsShown("AppliedTag"));
}

TEST(Guild, APlayerJoinsTalksAndLeaves) {
    WholeGame game;
    ASSERT_TRUE(EnterLobby(game) && OpenLobbyPage(game, LobbyPage::Guild) && game.RunUntilText("Paper Moons"));
    ScreenshotScreen(game, "guild_search");
    ASSERT_TRUE(game.TapText("Paper Moons") && game.RunUntilText("HV2/Social/President"));
    ScreenshotScreen(game, "guild_detail");
    ASSERT_TRUE(game.Tap("ApplyToGuild") && game.RunUntilShown("OwnGuild") && game.Tap("Talk"));

    const std::string forged = "[Battle][Public]x,k,n,0[/Public][/Battle]";
    game.Type(forged);
    ScreenshotScreen(game, "guild_board_typing");
    ASSERT_TRUE(game.Tap("SendToGuild") && game.RunUntilText(forged));
    ASSERT_TRUE(game.Tap("PickSticker") && game.RunUntilShown("GuildStickers") && game.Tap("PickSticker") &&
                game.RunUntilGone("GuildStickers"));
    ASSERT_TRUE(game.Tap("PickSticker") && game.Tap("Sticker2") && game.RunUntilGone("GuildStickers"));
    game.Run(0.5);
    EXPECT_FALSE(game.ShowsText("UI/Guild/Message/BattleInviteAllMe"));
    ScreenshotScreen(game, "guild_board");

    ASSERT_TRUE(game.Tap("OwnGuild") && game.Tap("LeaveGuild") && game.Tap("ReallyLeave"));
    ASSERT_TRUE(game.RunUntilShown("FindGuildTab"));
    EXPECT_EQ(game.Servers.ReadPlayer("Ann").Progress.GuildId, 0);
    EXPECT_FALSE(game.ShowsText("UI/Guild/Expelled"));
}

TEST(Guild, WhoLeavesAgainWithoutALinkHasNotBeenExpelled) {
    WholeGame game;
    game.Servers.AddPlayer("Ann");
    game.Servers.JoinGuild("Ann", "Paper Moons");
    ASSERT_TRUE(EnterLobby(game) && OpenLobbyPage(game, LobbyPage::Guild) && game.RunUntilShown("OwnGuild"));
    auto& provider = *game.Find("OwnGuild")->GetInParents<UISocialDataProvider>();
    game.Servers.Fail("38/2=Delay:4000");
    provider.QuitGuild();
    game.Servers.Fail("31/0=Drop");
    HVMiscDataAgent::Instance().SendReqRetrieve();
    const auto& session = *Gameplay::Core::IGameServerConnection::GameServicePeer();
    ASSERT_TRUE(game.RunUntil([&] { return !session.IsConnected(); }));
    provider.QuitGuild();
    ASSERT_TRUE(game.RunUntilText(SocialTerm("UnknownError")) && game.Confirm());
    ASSERT_TRUE(game.RunUntilShown("FindGuildTab"));
    game.Run(1);
    EXPECT_FALSE(game.ShowsText("UI/Guild/Expelled"));
}

TEST(Guild, WhoIsExpelledIsToldSoAndWaitsForNoOpponentAnyMore) {
    WholeGame game;
    game.Servers.AddPlayer("Ann");
    DevServer::ScriptedPlayer bob(game.Servers, "Bob");
    game.Servers.JoinGuild("Bob", "Kites", HVGuildPrivilege::President);
    game.Servers.JoinGuild("Ann", "Kites");
    const auto isInRoom = [] { return PvpRoomAgent::Instance().OwnRoom() != nullptr; };
    ASSERT_TRUE(EnterLobby(game) && OpenLobbyPage(game, LobbyPage::Guild) && game.Tap("InviteToBattle") &&
                game.Tap("Match") && game.RunUntil(isInRoom));
    ASSERT_EQ(bob.Ask(HVGuildReqKickMemberInfoData{.PlayerId = game.Servers.IdOf("Ann")}), 0);
    ASSERT_TRUE(game.RunUntilText("UI/Guild/Expelled"));
    ScreenshotScreen(game, "guild_expelled");
    EXPECT_TRUE(game.Confirm() && game.RunUntilGone("RoomEntry") && game.RunUntilShown("FindGuildTab"));
    EXPECT_FALSE(isInRoom());
}

TEST(Guild, ALeaderLearnsThatTheMemberHeWouldPromoteHasLeft) {
    WholeGame game;
    game.Servers.AddPlayer("Ann");
    DevServer::ScriptedPlayer bob(game.Servers, "Bob");
    const int64_t kites = game.Servers.JoinGuild("Ann", "Kites", HVGuildPrivilege::President);
    game.Servers.JoinGuild("Bob", "Kites");
    ASSERT_TRUE(EnterLobby(game) && OpenLobbyPage(game, LobbyPage::Guild) && game.Tap("OwnGuild") &&
                game.TapText("Bob") && game.RunUntilShown("Promote"));
    ASSERT_EQ(bob.Ask(HVGuildReqQuitInfoData{.GuildId = kites}), 0);
    ASSERT_TRUE(game.Tap("Promote") && game.RunUntilText("UI/Guild/GoneElsewhere") && game.Confirm());
    EXPECT_TRUE(game.RunUntilGone("ShownGuild"));
}

TEST(Guild, APlayerFoundsOneWithTheChosenName) {
    WholeGame game;
    game.Servers.AddPlayer("Ann");
    game.Servers.SetRank("Ann", 2000);
    ASSERT_TRUE(EnterLobby(game) && OpenLobbyPage(game, LobbyPage::Guild) && game.Tap("FoundGuildTab"));
    ASSERT_TRUE(game.Tap("CreateGuild") && game.RunUntilText("HV2/Social/EnterGuildName") && game.Confirm());
    ASSERT_TRUE(game.Tap("Badge3") && game.Tap("NewGuildName"));
    game.Type("Kites");
    ScreenshotScreen(game, "guild_found");
    ASSERT_TRUE(game.Tap("CreateGuild") && game.RunUntilShown("OwnGuild") && game.RunUntilText("1/1"));
    EXPECT_EQ(game.TextOf("OwnGuildName"), "Kites");
}

TEST(Guild, IsFoundedAndLeftOnceHoweverLateTheAnswersCome) {
    WholeGame game;
    game.Servers.AddPlayer("Ann");
    game.Servers.SetRank("Ann", 2000);
    const auto isLocked = [&](const char* button) {
        game.Run(0.5);
        return !game.Find(button)->Get<Engine::Button>()->IsInteractable();
    };
    ASSERT_TRUE(EnterLobby(game) && OpenLobbyPage(game, LobbyPage::Guild) && game.Tap("FoundGuildTab") &&
                game.Tap("NewGuildName"));
    game.Type("Kites");
    game.Servers.Fail("38/0=Delay:8000");
    ASSERT_TRUE(game.Tap("CreateGuild"));
    EXPECT_TRUE(isLocked("CreateGuild"));
    game.Screenshot("guild_founding");
    ASSERT_TRUE(game.RunUntilShown("OwnGuild"));

    game.Servers.Fail("38/2=Delay:8000");
    ASSERT_TRUE(game.Tap("OwnGuild") && game.Tap("LeaveGuild") && game.Tap("ReallyLeave") &&
                game.RunUntilGone("GuildDetail"));
    game.Run(1);
    ASSERT_TRUE(game.Tap("OwnGuild") && game.RunUntilShown("LeaveGuild"));
    EXPECT_TRUE(isLocked("LeaveGuild"));
    game.Screenshot("guild_leaving");
    ASSERT_TRUE(game.Tap("GuildDetail/Back") && game.RunUntilShown("FindGuildTab"));
    EXPECT_FALSE(game.IsShown("PopupConfirm"));
}

TEST_F(Board, HostileMessagesLeaveTheBoardUsableAndAnInvitationCanBeWithdrawn) {
    for (const char* text : {"[Normal][Stamp]../../x[/Stamp][/Normal]", "[Normal][Stamp]-1[/Stamp][/Normal]",
                             "\xff\xc3", "<color=coral>red"})
        bob.Say(guild, text);
    ASSERT_TRUE(game.RunUntilText("<color=coral>red"));

    ASSERT_TRUE(game.Tap("InviteToBattle") && game.Tap("Match") && game.RunUntil([&] { return IsInRoom(); }));
    ASSERT_TRUE(game.Tap("CancelMatch") && game.RunUntil([&] { return !IsInRoom(); }) && game.Tap("Back"));
    EXPECT_TRUE(game.RunUntilText("UI/Guild/Message/ExpiredMsg"));
}

TEST_F(Board, AnAcceptedInvitationLeadsIntoTheBattle) {
    ASSERT_EQ(bob.Ask(HVPvpRoomReqCreateInfoData{.RoomType = PvpRoomType::Guild, .RoomName = "Come"}), 0);
    bob.Ask(HVPvpRoomReqSetReadyInfoData{.IsReady = true});
    ASSERT_TRUE(game.Tap("AcceptBattle") && game.Tap("Match"));
    ASSERT_TRUE(game.RunUntil([] {
        const auto* room = PvpRoomAgent::Instance().OwnRoom();
        return room && room->FighterList().size() == 2 && room->IsAllReady();
    }));
    bob.Ask(HVPvpRoomReqStartMatchInfoData{});
    EXPECT_TRUE(game.RunUntil([&] { return bob.TicksHeard > 0; }, /*seconds=*/40));
}

TEST_F(Board, WhoseOpponentLeavesAsTheBattleStartsMeetsTheNextOne) {
    DevServer::ScriptedPlayer cat(game.Servers, "Cat");
    game.Servers.JoinGuild("Cat", "Kites");
    ASSERT_TRUE(game.Tap("InviteToBattle") && game.Tap("Match") && game.RunUntil([this] { return IsInRoom(); }));
    const HVPvpRoomReqJoinInfoData join{.RoomType = PvpRoomType::Guild,
                                        .CustomKey = PvpRoomAgent::Instance().OwnRoom()->OwnKey};
    game.Servers.Fail("26/4=Delay:500");
    for (DevServer::ScriptedPlayer* opponent : {&bob, &cat}) {
        ASSERT_EQ(opponent->Ask(join), 0);
        opponent->Ask(HVPvpRoomReqSetReadyInfoData{.IsReady = true});
        game.Run(0.3);
        bob.Ask(HVPvpRoomReqLeaveInfoData{});
        game.Run(1);
    }
    EXPECT_TRUE(game.RunUntil([&] { return cat.TicksHeard > 0; }, /*seconds=*/40));
}

TEST_F(Board, WhoCancelsAsTheBattleStartsIsInItAndToldOfNoFailure) {
    ASSERT_TRUE(game.Tap("InviteToBattle") && game.Tap("Match") && game.RunUntil([this] { return IsInRoom(); }));
    bob.Ask(HVPvpRoomReqJoinInfoData{.RoomType = PvpRoomType::Guild,
                                     .CustomKey = PvpRoomAgent::Instance().OwnRoom()->OwnKey});
    game.Servers.Fail("26/2=Delay:1000");
    bob.Ask(HVPvpRoomReqSetReadyInfoData{.IsReady = true});
    ASSERT_TRUE(game.RunUntil([] { return PvpRoomAgent::Instance().OwnRoom()->IsAllReady(); }));
    game.HeadlessGame::Tap("CancelMatch");
    EXPECT_TRUE(RunUntilFighting(game) && !game.IsShown("PopupConfirm"));
}

TEST_F(Board, WhoAcceptsAnInvitationTooLateIsLedBackToTheBoard) {
    bob.Ask(HVPvpRoomReqCreateInfoData{.RoomType = PvpRoomType::Guild});
    ASSERT_TRUE(game.Tap("AcceptBattle") && game.RunUntilShown("Match"));
    bob.Ask(HVPvpRoomReqLeaveInfoData{});
    ASSERT_TRUE(game.Tap("Match") && game.RunUntilText("HV2/Social/RoomNotExist") && game.Confirm());
    EXPECT_TRUE(game.RunUntilGone("RoomEntry") && game.RunUntilText("UI/Guild/Message/ExpiredMsg"));
    game.TakeErrors("OnRespMatch");
}

TEST(Tournament, AnUnknownKeyIsRefusedAndAHostGetsOne) {
    WholeGame game;
    ASSERT_TRUE(EnterLobby(game) && game.Tap("TournamentEntry") && game.Tap("RoomKey"));
    game.Type("ZZZZ");
    EXPECT_TRUE(game.ShowsText("everybody's cards are level 3"));
    ScreenshotScreen(game, "tournament");
    game.Press(Engine::Key::Return);
    ASSERT_TRUE(game.Tap("WrongKeyOk") && game.Tap("HostTournament") && game.Tap("Match"));
    ASSERT_TRUE(game.RunUntilShown("KeyWindow"));
    ScreenshotScreen(game, "tournament_key");
    EXPECT_EQ(game.TextOf("HostedKey/Text"), Gameplay::Halvane::PvpRoomAgent::Instance().TournamentRoomKey);
    ASSERT_TRUE(game.Tap("KeyWindowOk") && game.RunUntilText(PvpRoomAgent::Instance().TournamentRoomKey));
    ScreenshotScreen(game, "tournament_hosting");
    ASSERT_TRUE(game.Tap("CancelMatch") && game.RunUntilGone("RoomEntry"));
}

TEST(Tournament, AGuestWhoseHostHasLeftIsLedBackToTheLobby) {
    WholeGame game;
    game.Servers.AddPlayer("Bob");
    DevServer::ScriptedPlayer bob(game.Servers, "Bob");
    ASSERT_EQ(bob.Ask(HVPvpRoomReqCreateTournamentInfoData{.RoomKey = "abcd"}), 0);
    ASSERT_TRUE(EnterLobby(game) && game.Tap("TournamentEntry") && game.Tap("RoomKey"));
    game.Type("abcd");
    game.Press(Engine::Key::Return);
    ASSERT_TRUE(game.RunUntilShown("Match"));
    bob.Ask(HVPvpRoomReqLeaveInfoData{});
    EXPECT_TRUE(game.Tap("Match") && game.Tap("NoRoomOk") && game.RunUntilGone("RoomEntry"));
}

TEST(Tournament, OneThatIsCancelledBeforeItStandsKeepsTheHostFromNoOther) {
    WholeGame game;
    DevServer::ScriptedPlayer bob(game.Servers, "Bob");
    const auto host = [&] { return game.Tap("TournamentEntry") && game.Tap("HostTournament") && game.Tap("Match"); };
    const auto cancel = [&] { return game.Tap("CancelMatch") && game.RunUntilGone("RoomEntry"); };
    ASSERT_TRUE(EnterLobby(game));
    for (const auto& [late, pause] : {std::pair("26/7=Delay:3000", 1), {"26/8=Delay:2000", 3}}) {
        SCOPED_TRACE(late);
        game.Servers.Fail(late);
        ASSERT_TRUE(host() && cancel());
        game.Run(pause);
        ASSERT_TRUE(host() && game.RunUntilShown("KeyWindow"));
        game.Run(3);
        EXPECT_EQ(bob.Ask(HVPvpRoomReqQueryTournamentInfoData{.RoomKey = game.TextOf("HostedKey/Text")}), 0);
        ASSERT_TRUE(game.Tap("KeyWindowOk") && cancel());
        EXPECT_EQ(PvpRoomAgent::Instance().OwnRoom(), nullptr);
    }
}

TEST(Tournament, TheLateAnswerAboutACancelledOneDoesntEndTheNext) {
    WholeGame game;
    ASSERT_TRUE(EnterLobby(game) && game.Tap("TournamentEntry") && game.Tap("HostTournament") && game.Tap("Match") &&
                game.Tap("KeyWindowOk"));
    game.Servers.Fail("26/2=Delay:6500");
    game.Servers.Fail("26/7=Delay:3000");  // a line keeps the order
    const std::string lastKey = PvpRoomAgent::Instance().TournamentRoomKey;
    ASSERT_TRUE(game.ShowsText(lastKey) && game.Tap("CancelMatch") && game.Tap("Match"));
    game.Run(0.5);
    EXPECT_FALSE(game.ShowsText(lastKey)) << "Who got it would find no room.";
    ASSERT_TRUE(game.RunUntilShown("KeyWindow"));
    game.Run(1);
    EXPECT_TRUE(game.IsShown("RoomEntry") && PvpRoomAgent::Instance().OwnRoom());
}

TEST(ChannelChat, ShowsTalkAndStickersOfItsChannelAndNoPathsFromOutside) {
    for (const std::string path : {"../x", "/etc/x", "a\\b", "c:x", "a\nb", ""})
        EXPECT_EQ(Gameplay::Halvane::StickerPicturePath("@#sti!~" + path), "") << path;
    WholeGame game;
    DevServer::ScriptedPlayer bob(game.Servers, "Bob");
    bob.Say(1, "Anybody here?");
    ASSERT_TRUE(EnterLobby(game) && game.Tap("ChatEntry") && game.RunUntilText("Anybody here?") &&
                game.Tap("ChatInput"));
    game.Type("Yes, hello");
    ASSERT_TRUE(game.Tap("SendToChannel") && game.Tap("ChatSticker0") && game.RunUntilText("Yes, hello"));
    ScreenshotScreen(game, "channel_chat");
    const auto width = [&](const char* name) { return Engine::Rectangle::Of(*game.Find(name)).Width(); };
    EXPECT_NEAR(width("OwnWords"),
                ChatUnit::CalculateTextWidth(*game.Find("OwnWords")->Get<Engine::Text>(), "Yes, hello"), 1);
    EXPECT_EQ(game.TextOf("Newest"), "Ann sent a sticker");

    game.Servers.With([&bob](DevServer::World& world) {
        for (int i = 1; i <= 70; ++i)
            DevServer::Boards::Post(world, 1, DevServer::Boards::Draft(world.Players.Get(bob.Id), std::to_string(i)));
    });
    bob.Say(1, "@#sti!~no/such/picture");
    game.Run(1);
    const auto& kept = game.Find("Chat")->Get<ChatListView>()->DataSource;
    ASSERT_EQ(kept.size(), 60u);
    EXPECT_EQ(kept[0].MessageData.Msg, "12");
    game.TakeErrors("no/such/picture");

    for (const char* sticker : {"emote_bravo", "sticker_cheer"}) {
        ASSERT_TRUE(game.Tap("MoreStickers") && game.Tap("ChatSticker6"));
        game.Run(0.5);
        EXPECT_EQ(kept[59].MessageData.Msg, Foundation::Format("@#sti!~sprites/emotes/{0}", sticker));
    }

    ASSERT_TRUE(game.Tap("PickChannel"));
    ScreenshotScreen(game, "channel_list");
    ASSERT_TRUE(game.TapText("Channel 5") && game.RunUntilGone("Channels") && kept.empty());
    ScreenshotScreen(game, "channel_chat_empty");
    ASSERT_TRUE(game.Tap("Back") && game.RunUntilGone("ChannelChat"));
}

TEST(ChannelChat, CanFillItsListWhileThatIsClosed) {
    WholeGame game;
    game.BeforeStart = [&game] {
        std::string scene = *Foundation::ReadFile(SourceDir() / "content/Scenes/UI_ChannelChat_L.json");
        const std::string_view off = "\"_preLoadData\": false";
        scene.replace(scene.find(off), off.size(), "\"_preLoadData\": true");
        game.Game.Content.Provide("Scenes/UI_ChannelChat_L.json", scene);
    };
    ASSERT_TRUE(EnterLobby(game) && game.Tap("ChatEntry") && game.RunUntil([&] { return game.Find("ChannelChat"); }));
    const auto* chat = game.Find("ChannelChat")->GetInChildren<ChatListView>(/*includeInactive=*/true);
    EXPECT_TRUE(game.RunUntil([&] { return chat->DataSource.size() == 3; }) && !game.IsShown("Chat"));
}

}  // namespace
}  // namespace Tavro
