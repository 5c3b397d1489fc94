#include <gtest/gtest.h>

#include "engine/canvas/input_field.h"
#include "support/game/battles.h"
#include "support/game/lobby.h"
#include "support/screenshots.h"
#include "support/servers/scripted_player.h"

namespace Tavro {
namespace {

using namespace Gameplay::Halvane;

bool EnterRooms(WholeGame& game) {
    return EnterLobby(game) && game.Tap("RoomsEntry") && game.RunUntilSettled("MatchRoom");
}

TEST(Rooms, AListedRoomIsJoinedAndLeadsToABattle) {
    WholeGame game;
    ASSERT_TRUE(EnterRooms(game));
    ScreenshotScreen(game, "rooms");
    game.Servers.AddPlayer("Bob");
    DevServer::ScriptedPlayer bob(game.Servers, "Bob");
    ASSERT_TRUE(game.Tap("OpenRooms") && game.RunUntilShown("NoRooms"));
    bob.Ask(HVPvpRoomReqCreateInfoData{.RoomName = "<b>Bob's</b>"});
    bob.Ask(HVPvpRoomReqSetReadyInfoData{.IsReady = true});
    ASSERT_TRUE(game.RunUntilText("<b>Bob's</b>") && game.TapText("<b>Bob's</b>"));
    ScreenshotScreen(game, "rooms_join");
    ASSERT_TRUE(game.Tap("AsObserver") && game.RunUntilText("UI/Room/NoOpponent"));
    EXPECT_FALSE(game.IsShown("RoomReady")) << "nobody waits for a spectator";
    ASSERT_TRUE(game.Tap("WaitingRoom/Back") && game.Tap("OpenRooms") && game.TapText("<b>Bob's</b>"));
    ASSERT_TRUE(game.Tap("AsFighter") && game.Tap("RoomReady") && game.RunUntilText("Waiting..."));
    EXPECT_TRUE(game.ShowsText("Bob can start the battle"));
    ScreenshotScreen(game, "rooms_waiting");
    bob.Ask(HVPvpRoomReqStartMatchInfoData{});
    EXPECT_TRUE(RunUntilFighting(game));
}

TEST(Rooms, ARefusalIsNamedAndAnOwnRoomCanBeLeftForTheLobby) {
    WholeGame game;
    game.Servers.Fail("26/0=Refuse:4");
    ASSERT_TRUE(EnterRooms(game) && game.Tap("CreateRoom"));
    ScreenshotScreen(game, "rooms_create");
    ASSERT_TRUE(game.Tap("ForAnyone") && game.RunUntilText("AlreadyHasRoom") && game.Tap("FailureOk"));
    game.Servers.Fail("26/0=Delay:300*2");
    const Engine::Vec2 button = game.PlaceOf("ForAnyone");
    game.HeadlessGame::Tap(button);
    game.HeadlessGame::Tap(button);  // who taps twice isn't told of the second room's refusal
    game.Run(1);
    ASSERT_TRUE(game.Tap("RoomReady") && game.RunUntilText("Start to Fight") && game.Tap("RoomReady") &&
                game.RunUntilText("UI/Room/NoOpponent") && game.Confirm());
    ASSERT_TRUE(game.Tap("WaitingRoom/Back") && game.Tap("OpenRooms") && game.RunUntilShown("NoRooms"));
    ScreenshotScreen(game, "rooms_empty");
    EXPECT_TRUE(game.Tap("RoomList/Back") && game.Tap("RoomLobby/Back") && game.RunUntilSettled("Lobby"));
}

TEST(Rooms, ALateAnswerIsForWhatWasAskedThen) {
    WholeGame game;
    game.Servers.AddPlayer("Ann");
    DevServer::ScriptedPlayer bob(game.Servers, "Bob"), cat(game.Servers, "Cat");
    for (const char* name : {"Bob", "Ann"})
        game.Servers.JoinGuild(name, "Kites");
    bob.Ask(HVPvpRoomReqCreateInfoData{.RoomType = PvpRoomType::Guild, .RoomName = "Members"});
    cat.Ask(HVPvpRoomReqCreateInfoData{.RoomName = "Everybody"});
    ASSERT_TRUE(EnterRooms(game));
    game.Servers.Fail("26/3=Delay:2000");
    ASSERT_TRUE(game.Tap("OpenRooms") && game.Tap("GuildRooms") && game.RunUntilText("Members"));
    game.Run(2.4);
    EXPECT_TRUE(game.ShowsText("Members") && !game.ShowsText("Everybody"));

    game.Servers.Fail("26/1=Delay:2500*2");
    for (int times = 0; times < 2; ++times)
        ASSERT_TRUE(game.TapText("Members") && game.Tap("AsFighter"));
    game.Run(4);
    EXPECT_TRUE(game.IsShown("RoomReady") && !game.IsShown("RoomFailure"));
}

TEST(Rooms, WhoWaitsInAGuildsRoomHearsWhyItEnds) {
    WholeGame game;
    game.Servers.AddPlayer("Ann");
    DevServer::ScriptedPlayer bob(game.Servers, "Bob");
    for (const char* name : {"Bob", "Ann"})
        game.Servers.JoinGuild(name, "Kites");
    bob.Ask(HVPvpRoomReqCreateInfoData{.RoomType = PvpRoomType::Guild, .RoomName = "Come"});
    ASSERT_TRUE(EnterRooms(game) && game.Tap("GuildRooms") && game.TapText("Come") && game.Tap("AsFighter") &&
                game.Tap("RoomReady"));
    bob.Ask(HVPvpRoomReqLeaveInfoData{});
    ASSERT_TRUE(game.RunUntilText("UI/Room/Ended") && game.Confirm() && game.RunUntilGone("WaitingRoom"));
    ASSERT_TRUE(game.Tap("GuildRooms") && game.RunUntilShown("NoRooms") && game.Tap("RoomList/Back"));

    bob.Ask(HVPvpRoomReqCreateInfoData{.RoomType = PvpRoomType::Guild});
    ASSERT_TRUE(game.Tap("GuildRooms") && game.TapText("Bob") && game.Tap("AsFighter") &&
                game.RunUntilShown("RoomReady"));
    bob.Ask(HVGuildReqKickMemberInfoData{.PlayerId = game.Servers.IdOf("Ann")});
    EXPECT_TRUE(game.RunUntilText("UI/Guild/Expelled") && game.Confirm() && game.RunUntilGone("WaitingRoom"));
}

TEST(Rooms, WhoInvitesAnIdOfNobodyInTheGuildIsToldSo) {
    WholeGame game;
    game.Servers.AddPlayer("Ann");
    game.Servers.AddPlayer("Bob");
    game.Servers.JoinGuild("Ann", "Kites");
    ASSERT_TRUE(EnterRooms(game) && game.Tap("CreateRoom"));
    for (const auto& [id, reason] : {std::pair(std::to_string(game.Servers.IdOf("Bob")), "UI/Room/NoMember"),
                                     {std::string("Bob"), "UI/Room/NoMember"},
                                     {std::string("0"), "UI/Room/NoMember"},
                                     {std::to_string(game.Servers.IdOf("Ann")), "SamePlayer"}}) {
        game.Find("GuestInput")->Get<Engine::InputField>()->SetContent(id);
        ASSERT_TRUE(game.Tap("ForGuest") && game.RunUntilText(reason)) << id;
        ASSERT_TRUE(game.Tap("FailureOk") && game.RunUntilGone("RoomFailure"));
    }
}

}  // namespace
}  // namespace Tavro
