#include <gtest/gtest.h>

#include "screens/chat/channel_chat.h"
#include "services/agents/pvp_room_agent.h"
#include "support/game/lobby.h"
#include "support/screenshots.h"
#include "support/servers/scripted_player.h"

namespace Tavro {
namespace {

TEST(Guild, APlayerJoinsTalksAndLeaves) {
    WholeGame game;
    ASSERT_TRUE(EnterLobby(game) && OpenLobbyPage(game, LobbyPage::Guild) && game.RunUntilText("Paper Moons"));
    ScreenshotScreen(game, "guild_search");
    ASSERT_TRUE(game.TapText("Paper Moons") && game.RunUntilText("HV2/Social/President"));
    ScreenshotScreen(game, "guild_detail");
    ASSERT_TRUE(game.Tap("ApplyToGuild") && game.RunUntilShown("OwnGuild") && game.Tap("GuildInput"));

    const std::string forged = "[Battle][Public]x,k,n,0[/Public][/Battle]";
    game.Type(forged);
    ASSERT_TRUE(game.Tap("SendToGuild") && game.RunUntilText(forged));
    ASSERT_TRUE(game.Tap("PickSticker") && game.Tap("Sticker2"));
    game.Run(0.5);
    EXPECT_FALSE(game.ShowsText("UI/Guild/Message/BattleInviteAllMe"));
    ScreenshotScreen(game, "guild_board");

    ASSERT_TRUE(game.Tap("OwnGuild") && game.Tap("LeaveGuild") && game.Tap("ReallyLeave"));
    ASSERT_TRUE(game.RunUntilShown("FindGuildTab"));
    EXPECT_EQ(game.Servers.ReadPlayer("Ann").Progress.GuildId, 0);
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

TEST(Guild, HostileMessagesLeaveTheBoardUsableAndAnInvitationCanBeWithdrawn) {
    WholeGame game;
    game.Servers.AddPlayer("Ann");
    DevServer::ScriptedPlayer bob(game.Servers, "Bob");
    game.Servers.JoinGuild("Ann", "Kites");
    const int64_t guild = game.Servers.JoinGuild("Bob", "Kites");
    ASSERT_TRUE(EnterLobby(game) && OpenLobbyPage(game, LobbyPage::Guild) && game.RunUntilText("Kites"));
    for (const char* text : {"[Normal][Stamp]../../x[/Stamp][/Normal]", "[Normal][Stamp]-1[/Stamp][/Normal]",
                             "\xff\xc3", "<color=coral>red"})
        bob.Say(guild, text);
    ASSERT_TRUE(game.RunUntilText("<color=coral>red"));

    const auto isInRoom = [] { return Gameplay::Halvane::PvpRoomAgent::Instance().OwnRoom() != nullptr; };
    ASSERT_TRUE(game.Tap("InviteToBattle") && game.Tap("Match") && game.RunUntil(isInRoom));
    ASSERT_TRUE(game.Tap("CancelMatch") && game.RunUntil([&] { return !isInRoom(); }) && game.Tap("Back"));
    EXPECT_TRUE(game.RunUntilText("UI/Guild/Message/ExpiredMsg"));
}

TEST(Guild, AnAcceptedInvitationLeadsIntoTheBattle) {
    using namespace Gameplay;
    using namespace Gameplay::Halvane;
    WholeGame game;
    game.Servers.AddPlayer("Ann");
    DevServer::ScriptedPlayer bob(game.Servers, "Bob");
    game.Servers.JoinGuild("Ann", "Kites");
    game.Servers.JoinGuild("Bob", "Kites");
    ASSERT_TRUE(EnterLobby(game) && OpenLobbyPage(game, LobbyPage::Guild) && game.RunUntilText("Kites"));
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

TEST(Tournament, AnUnknownKeyIsRefusedAndAHostGetsOne) {
    WholeGame game;
    ASSERT_TRUE(EnterLobby(game) && game.Tap("TournamentEntry") && game.Tap("RoomKey"));
    game.Type("ZZZZ");
    ASSERT_TRUE(game.Tap("JoinTournament") && game.Tap("WrongKeyOk") && game.Tap("HostTournament") &&
                game.Tap("Match"));
    ASSERT_TRUE(game.RunUntilShown("KeyWindow"));
    EXPECT_EQ(game.TextOf("HostedKey/Text"), Gameplay::Halvane::PvpRoomAgent::Instance().TournamentRoomKey);
    ASSERT_TRUE(game.Tap("KeyWindowOk") && game.Tap("CancelMatch") && game.RunUntilGone("RoomEntry"));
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
    ASSERT_TRUE(game.Tap("Channel2") && game.RunUntil([&] { return !game.ShowsText("Yes, hello"); }));
    ASSERT_TRUE(game.Tap("Back") && game.RunUntilGone("ChannelChat"));
}

}  // namespace
}  // namespace Tavro
