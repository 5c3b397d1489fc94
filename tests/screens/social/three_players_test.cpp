/*
 * Plays whole social stories with three clients on the same local servers: a guild from founding
 * to expulsion, a private room with an observer, and a tournament joined by key. Ann's game is
 * driven directly, while Bob and Cat get their steps through Do, which runs a function on the
 * client's own game and hands back its result. The steps depend on each other, so most are ASSERTs
 * that wait for one client to see what another did. Final guild membership is read from the
 * servers, not from a screen.
 */
#include <gtest/gtest.h>

#include "services/agents/pvp_room_agent.h"
#include "support/game/other_client.h"
#include "support/game/playing.h"

namespace Tavro::Gameplay::Halvane {
namespace {

/// Ann's game, and the whole clients of Bob and Cat. All that they do, they do by taps.
class ThreePlayers : public testing::Test {
protected:
    // The players and Ann's rank are set before anyone enters the lobby. A failed ASSERT in SetUp
    // keeps the test body from running, which a constructor couldn't do.
    void SetUp() override {
        game.FrameTime = 0.05;
        for (const char* name : {"Ann", "Bob", "Cat"})
            game.Servers.AddPlayer(name);
        game.Servers.SetRank("Ann", 2000);
        ASSERT_TRUE(EnterLobby(game) && bob.EnterLobbyAs("Bob") && cat.EnterLobbyAs("Cat"));
    }

    // Bob finishes before Cat starts, and Cat does nothing if Bob failed. Work given to the other
    // clients captures nothing here; what it needs goes along as arguments, so keep to that when
    // adding steps.
    template <class Work, class... Arguments>
    bool Others(Work work, const Arguments&... arguments) {
        return bob.Do(work, arguments...) && cat.Do(work, arguments...);
    }

    // The game must be declared before the two clients that are built on it; they are then also
    // destroyed before it.
    WholeGame game;
    OtherClient bob{game}, cat{game};
};

using Words = std::string;

// True means that the button could be tapped, not that the words were accepted. Callers wait for
// the outcome themselves.
bool Write(WholeGame& game, std::string_view field, const Words& words, std::string_view button) {
    if (!game.Tap(field)) return false;
    game.Frame();
    game.Type(words);
    return game.Tap(button);
}

constexpr auto Reads = [](WholeGame& game, Words words) { return game.RunUntilText(words); };
constexpr auto SeesPicture = [](WholeGame& game, Words object) { return game.RunUntilShown(object); };
constexpr auto Camp = [](WholeGame& game) {
    const HVBattleAgent& agent = HVBattleAgent::Instance();
    // The field is asked for its tick only once the battle is ready. If the limit runs out, the
    // camp is returned as it stands, and the caller's comparison has to notice.
    game.RunUntil([&] { return agent.IsBattleReady() && agent.BattleField()->CurTick > 0; }, 60);
    return agent.OwnerCamp;
};
// Gives the first loaded scene with the prefix, or an empty name without one, so call it after
// Camp has waited for the battle.
constexpr auto Arena = [](WholeGame& game) {
    for (const auto& scene : game.Game.Scenes.Loaded()) {
        if (scene->Name().starts_with("BattleArt_")) return scene->Name();
    }
    return Words();
};
constexpr auto GoesOn = [](WholeGame& game) { return TapThroughResult(game); };

TEST_F(ThreePlayers, FoundAGuildTalkFightAndPart) {
    ASSERT_TRUE(OpenLobbyPage(game, LobbyPage::Guild) && game.Tap("FoundGuildTab") && game.Tap("Admission/More"));
    ASSERT_TRUE(Write(game, "NewGuildName", "Kites", "CreateGuild") && game.RunUntilShown("OwnGuild"));
    const int64_t guild = game.Servers.ReadPlayer("Ann").Progress.GuildId;

    for (OtherClient* other : {&bob, &cat}) {
        // The search for "kit" has to find "Kites". Waiting until "Paper Moons" is gone keeps the
        // tap off the list from before the search. Applying alone must not open the guild; that
        // takes Ann's LetIn, given before the next player applies.
        ASSERT_TRUE(other->Do([](WholeGame& own) {
            return OpenLobbyPage(own, LobbyPage::Guild) && Write(own, "GuildPattern", "kit", "SearchGuilds") &&
                   own.RunUntil([&] { return !own.ShowsText("Paper Moons"); }) && own.TapText("Kites") &&
                   own.Tap("ApplyToGuild") && own.RunUntilGone("GuildDetail") && !own.IsShown("OwnGuild");
        }));
        ASSERT_TRUE(game.Tap("LetIn") && other->Do(SeesPicture, Words("OwnGuild")));
    }
    // Both numbers follow the membership: 3/3 with Ann, Bob and Cat, and 2/2 below, once Cat is
    // expelled.
    ASSERT_TRUE(game.RunUntilText("3/3"));

    ASSERT_TRUE(Write(game, "Talk", "Welcome, both", "SendToGuild") && Others(Reads, Words("Welcome, both")));
    ASSERT_TRUE(bob.Do([](WholeGame& own) { return own.Tap("PickSticker") && own.Tap("Sticker1"); }));
    ASSERT_TRUE(game.RunUntilShown("Sticker") && cat.Do(SeesPicture, Words("Sticker")));

    const auto openChannel = [](WholeGame& own) {
        return OpenLobbyPage(own, LobbyPage::Home) && own.Tap("ChatEntry") && own.Tap("PickChannel") &&
               own.TapText("Channel 4") && own.RunUntilGone("Channels");
    };
    ASSERT_TRUE(openChannel(game) && Others(openChannel));
    ASSERT_TRUE(cat.Do([](WholeGame& own) { return Write(own, "ChatInput", "Over here", "SendToChannel"); }));
    ASSERT_TRUE(Reads(game, "Cat：Over here") && bob.Do(Reads, Words("Over here")));
    ASSERT_TRUE(game.Tap("ChatSticker3") && Others(SeesPicture, Words("OtherSticker")));
    const auto closeChannel = [](WholeGame& own) {
        return own.Tap("ChannelChat/Back") && own.RunUntilGone("ChannelChat");
    };
    ASSERT_TRUE(closeChannel(game) && Others(closeChannel));

    // Ann has to invite first, or Bob would have nothing to accept. The one who invites is then
    // Player1.
    ASSERT_TRUE(OpenLobbyPage(game, LobbyPage::Guild) && game.Tap("InviteToBattle") && game.Tap("Match"));
    ASSERT_TRUE(bob.Do([](WholeGame& own) {
        return OpenLobbyPage(own, LobbyPage::Guild) && own.Tap("AcceptBattle") && own.Tap("Match");
    }));
    // Camp also serves as a wait: with both fighters in a running battle, Cat finds one to
    // observe.
    EXPECT_EQ(Camp(game), HVCamp::Player1);
    EXPECT_EQ(bob.Do(Camp), HVCamp::Player2);
    ASSERT_TRUE(
        cat.Do([](WholeGame& own) { return own.Tap("ReplaysEntry") && own.Tap("LiveTab") && own.Tap("Observe"); }));
    EXPECT_EQ(cat.Do(Camp), HVCamp::Obeserver);
    ASSERT_TRUE(PlayUntilBattleEnd(game));
    EXPECT_TRUE(cat.Do(SeesPicture, Words("Winner"))) << "who only watches hasn't lost";
    ASSERT_TRUE(Others(GoesOn) && GoesOn(game));
    // The replay puts its viewer on the left: Bob fought as Player2, yet the result reads "Bob
    // Ann".
    EXPECT_EQ(bob.Do([](WholeGame& own) {
        OpenLobbyPage(own, LobbyPage::Home) && own.Tap("ReplaysEntry") && own.RunUntilShown("WatchReplay");
        return own.TextOf("LeftSide/Fighter") + " " + own.TextOf("RightSide/Fighter");
    }),
              "Bob Ann");

    // Expelling asks for a confirmation and promoting doesn't, so "Promote" skips Confirm. The
    // action is compared as a std::string, since two char pointers would compare addresses.
    const auto treat = [this](const char* member, const char* action) {
        return game.Tap("OwnGuild") && game.RunUntilText("HV2/Social/President") && game.RunUntilShown("MemberName") &&
               game.TapText(member) && game.Tap(action) && (action != std::string("Expel") || game.Confirm()) &&
               game.Tap("ProfilePage/Back");
    };
    // Cat opens the guild page to witness Bob's promotion, so her own expulsion has to come last.
    ASSERT_TRUE(cat.Do([](WholeGame& own) { return OpenLobbyPage(own, LobbyPage::Guild); }));
    ASSERT_TRUE(OpenLobbyPage(game, LobbyPage::Guild) && treat("Bob", "Promote"));
    EXPECT_TRUE(cat.Do(Reads, Words("UI/Guild/Message/SystemPromote")));
    ASSERT_TRUE(treat("Cat", "Expel"));
    EXPECT_TRUE(cat.Do(SeesPicture, Words("FindGuildTab")) && game.RunUntilText("2/2"));
    EXPECT_EQ(game.Servers.ReadPlayer("Bob").Privilege(), HVGuildPrivilege::Manager);
    EXPECT_EQ(game.Servers.ReadPlayer("Bob").Progress.GuildId, guild);
    EXPECT_EQ(game.Servers.ReadPlayer("Cat").Progress.GuildId, 0);
}

TEST_F(ThreePlayers, APrivateRoomLeadsToABattleWithAnObserver) {
    const auto enter = [](WholeGame& own) { return own.Tap("RoomsEntry") && own.RunUntilSettled("MatchRoom"); };
    const auto join = [](WholeGame& own, Words as) {
        return own.Tap("OpenRooms") && own.TapText("A Room") && own.Tap(as) && own.RunUntilShown("MemberName");
    };
    ASSERT_TRUE(enter(game) && Others(enter) && game.Tap("CreateRoom") && game.Tap("ForAnyone"));
    ASSERT_TRUE(bob.Do(join, Words("AsFighter")) && cat.Do(join, Words("AsObserver")));
    // The same button serves twice for the host: first Ann is ready and waits, and once Bob is
    // ready too, it starts the fight.
    ASSERT_TRUE(game.Tap("RoomReady") && game.RunUntilText("Waiting..."));
    ASSERT_TRUE(bob.Do([](WholeGame& own) { return own.Tap("RoomReady"); }));
    ASSERT_TRUE(game.RunUntilText("Start to Fight") && game.Tap("RoomReady"));
    EXPECT_EQ(Camp(game), HVCamp::Player1);
    EXPECT_EQ(bob.Do(Camp), HVCamp::Player2);
    EXPECT_EQ(cat.Do(Camp), HVCamp::Obeserver);
    EXPECT_EQ(bob.Do(Arena), Arena(game));
    EXPECT_EQ(cat.Do(Arena), Arena(game));
}

TEST_F(ThreePlayers, ATournamentKeyLeadsToABattleAndIsUsedUpThen) {
    ASSERT_TRUE(game.Tap("TournamentEntry") && game.Tap("HostTournament") && game.Tap("Match") &&
                game.RunUntilShown("KeyWindow"));
    Words key = game.TextOf("HostedKey/Text");
    // Bob types the key in capitals, which must be accepted as well. The unsigned char matters
    // because toupper is undefined for negative values.
    std::ranges::transform(key, key.begin(), [](unsigned char letter) { return std::toupper(letter); });
    const auto apply = [](WholeGame& own, Words typed) {
        return own.Tap("TournamentEntry") && Write(own, "RoomKey", typed, "JoinTournament");
    };
    ASSERT_TRUE(bob.Do(apply, key) && bob.Do([](WholeGame& own) { return own.Tap("Match"); }));
    EXPECT_EQ(Camp(game), HVCamp::Player1);
    EXPECT_EQ(bob.Do(Camp), HVCamp::Player2);
    // Runs after both fighters are in battle, when the key is spent. The taps of apply succeed
    // even with a refused key, so the refusal is read from WrongKey.
    EXPECT_TRUE(cat.Do(apply, key) && cat.Do(SeesPicture, Words("WrongKey")));
}

}  // namespace
}  // namespace Tavro::Gameplay::Halvane
