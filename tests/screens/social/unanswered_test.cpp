/*
 * Checks that requests which are answered late or not at all neither hold the player nor change
 * anything afterwards. The first test drives RequestGate alone; the parameterized one walks
 * through tables of visits, spoils one request in each and leaves the screen before an answer can
 * come. The last two delay the confirmation of a tournament key while the dialog is closed or the
 * key retyped.
 */
#include <gtest/gtest.h>

#include "engine/canvas/input_field.h"
#include "foundation/text.h"
#include "services/agents/pvp_room_agent.h"
#include "services/request_gate.h"
#include "support/game/lobby.h"
#include "support/servers/scripted_player.h"

namespace Tavro::Gameplay::Halvane {
namespace {

TEST(RequestGate, HasOneRequestOutAndEndsEachExactlyOnce) {
    Engine::HeadlessGame game;
    RequestGate gate;
    std::string heard;
    // The name is captured by copy, because the inner functions outlive this call.
    const auto ask = [&](char name) {
        return [&, name] { gate.Begin([&, name](bool success) { heard += {name, success ? '+' : '-'}; }); };
    };
    // Enqueue sends a at once, so x is refused on the spot: "x-". The first Complete ends a with
    // "a+"; the second finds nothing out, since b waits for Step.
    gate.Enqueue({ask('a'), ask('b'), ask('c'), ask('d')});
    ask('x')();
    gate.Complete(true);
    gate.Complete(true);
    gate.Step();
    // The limit lies between 4.9 and 5.1 seconds after b began. The next Step ends b and sends c;
    // Release then fails c and drops d, which is never heard of.
    game.Run(4.9);
    gate.Step();
    EXPECT_EQ(heard, "x-a+");
    game.Run(0.2);
    gate.Step();
    gate.Release();
    gate.Step();
    EXPECT_EQ(heard, "x-a+b-c-");
    EXPECT_FALSE(gate.IsBusy());
}

/// The taps into a screen, those that then send the request, and those that leave it.
struct Visit {
    // In, Asking and Out hold object names separated by spaces, and an empty string means no taps.
    // Out must lead back to where the visit began, as the next one starts there.
    const char *Request, *In, *Asking, *Out;
};

constexpr Visit FromHome[] = {
    {"41/4", "", "MailEntry", "MailPage/Back"},
    {"41/8", "MailEntry", "MailRow(Clone)/Claim", "MailPage/Back"},
    {"41/4", "MailEntry", "ClaimAll", "MailPage/Back"},
    {"35/0", "", "LeadersEntry", "LeaderboardPage/Back"},
    {"35/1", "", "LeadersEntry", "LeaderboardPage/Back"},
    {"15/0", "", "ChatEntry", "ChannelChat/Back"},
    {"15/2", "ChatEntry", "ChatSticker0", "ChannelChat/Back"},
    {"30/0", "", "ReplaysEntry", "ReplayPage/Back"},
    {"39/0", "ReplaysEntry", "LiveTab", "ReplayPage/Back"},
    {"26/0", "RoomsEntry CreateRoom", "ForAnyone", "NewRoom/BoardClose RoomLobby/Back"},
    {"26/1", "RoomsEntry OpenRooms RoomName", "AsFighter", "RoomList/Back RoomLobby/Back"},
    {"26/3", "RoomsEntry", "OpenRooms", "RoomLobby/Back"},
};
constexpr Visit FromTheBoard[] = {
    {"38/4", "", "OwnGuild", "GuildDetail/Back"},
    {"39/0", "", "OwnGuild", "GuildDetail/Back"},
    {"38/5", "OtherGuildsTab", "SearchGuilds", "GuildTalkTab"},
    {"26/0", "InviteToBattle", "Match", "CancelMatch RoomEntry/Back"},
};

class Unanswered : public testing::TestWithParam<const char*> {
protected:
    bool TapAll(std::string_view names) {
        return std::ranges::all_of(Foundation::Split(names, ' '),
                                   [this](const std::string& name) { return name.empty() || game.Tap(name); });
    }

    void Make(const Visit& visit) {
        SCOPED_TRACE(std::string(visit.Request) + " by " + visit.Asking);
        ASSERT_TRUE(TapAll(visit.In));
        // Set after the way in, so that the same request is still answered there: 41/4 fills the
        // mail page before ClaimAll sends it again.
        game.Servers.Fail(std::string(visit.Request) + "=" + GetParam());
        ASSERT_TRUE(TapAll(visit.Asking));
        const double asked = game.Clock.UnscaledTime();
        ASSERT_TRUE(TapAll(visit.Out));
        EXPECT_LT(game.Clock.UnscaledTime() - asked, 3) << "The player had to wait for the answer.";
        ASSERT_TRUE(game.RunUntilSettled("Lobby"));
        // Nine seconds outlast the "Delay:8000" of the Late run, so its answer arrives after the
        // screen is gone. It must not put the player into a room.
        game.Run(9);
        EXPECT_EQ(game.State(), "Lobby");
        EXPECT_EQ(PvpRoomAgent::Instance().OwnRoom(), nullptr);
    }

    WholeGame game;
};

TEST_P(Unanswered, EveryScreenCanBeLeftAndALateAnswerHarmsNothing) {
    game.FrameTime = 0.1;
    game.Servers.AddPlayer("Ann");
    game.Servers.JoinGuild("Ann", "Kites");
    game.Servers.SendMail("Ann", {HVCurrencyType::Money, 1});
    DevServer::ScriptedPlayer bob(game.Servers, "Bob");
    bob.Ask(HVPvpRoomReqCreateInfoData{.RoomName = "Open"});
    ASSERT_TRUE(EnterLobby(game));
    // A fatal failure inside Make leaves only Make, so the loop has to check for it.
    for (const Visit& visit : FromHome)
        ASSERT_NO_FATAL_FAILURE(Make(visit));
    ASSERT_TRUE(OpenLobbyPage(game, LobbyPage::Guild));
    for (const Visit& visit : FromTheBoard)
        ASSERT_NO_FATAL_FAILURE(Make(visit));
    // The visit that was just spoiled now has to work, which shows that nothing of it lingers.
    EXPECT_TRUE(game.Tap("InviteToBattle") && game.Tap("Match") &&
                game.RunUntil([] { return PvpRoomAgent::Instance().OwnRoom() != nullptr; }));
}

/// Bob hosts a tournament, and the server takes its time to confirm the key to Ann. Later than this, the request's
/// guard would end the session.
struct UnansweredKey : testing::Test {
    void SetUp() override {
        ASSERT_EQ(bob.Ask(HVPvpRoomReqCreateTournamentInfoData{.RoomKey = "kate"}), 0);
        game.Servers.Fail("26/9=Delay:3000*2");
        ASSERT_TRUE(EnterLobby(game) && game.Tap("TournamentEntry") && game.Tap("RoomKey"));
    }

    WholeGame game;
    DevServer::ScriptedPlayer bob{game.Servers, "Bob"};
};

TEST_F(UnansweredKey, OpensNothingOnceItsDialogHasClosed) {
    game.Type("kate");
    ASSERT_TRUE(game.Tap("JoinTournament") && game.Tap("Tournament/BoardClose"));
    // Long enough for the delayed confirmation to arrive with its dialog gone.
    game.Run(6);
    EXPECT_FALSE(game.IsShown("RoomEntry") || PvpRoomAgent::Instance().IsTournamentMode);
    EXPECT_TRUE(game.Tap("MailEntry"));
}

TEST_F(UnansweredKey, IsNotMistakenForOneThatIsTypedMeanwhile) {
    // The second key is entered a second after the first is sent, while its answer is still out.
    // The room must then carry "kate", the key that was confirmed, and not what the field holds by
    // then.
    for (const char* key : {"kate", "zzzz"}) {
        game.Find("RoomKey")->Get<Engine::InputField>()->SetContent(key);
        game.Run(1);
        game.HeadlessGame::Tap("JoinTournament");
    }
    ASSERT_TRUE(game.RunUntilShown("RoomEntry"));
    EXPECT_EQ(PvpRoomAgent::Instance().TournamentRoomKey, "kate");
}

// The names go by position, so reordering the values would swap Never and Late.
INSTANTIATE_TEST_SUITE_P(Requests, Unanswered, testing::Values("Silent", "Delay:8000"),
                         [](const auto& info) { return info.index == 0 ? "Never" : "Late"; });

}  // namespace
}  // namespace Tavro::Gameplay::Halvane
