/*
 * Runs one ranked battle with Ann in the test's own game and Bob and Cat in other clients, and
 * checks that every simulation stays in step with the servers' one. Each Seat records a digest of
 * its field per tick, the servers' field is recorded whenever they are served, and Compare sets
 * two such records side by side. Between start and end Ann's link is dropped and Bob is killed and
 * started again, while Cat only watches. At last the replay must end in the very state that the
 * battle did.
 */
#include <gtest/gtest.h>

#include "devserver/battles/arena.h"
#include "devserver/battles/battle.h"
#include "records/battle_payloads.h"
#include "support/game/other_client.h"
#include "support/game/playing.h"

namespace Tavro::Gameplay::Halvane {
namespace {

/// The digest of a battle field after each tick that was seen.
struct Trace {
    // Indexed by tick; zero stands for a tick that wasn't seen. A tick of 2400 or more makes at()
    // throw.
    std::array<uint64_t, 2400> Digests{};

    void Note(const HVBattleField& field) {
        if (field.CurTick > 0) Digests.at(field.CurTick) = field.Digest();
    }
    /// In how many ticks both were seen; each in which they differ fails the test.
    int Compare(const Trace& other) const {
        int compared = 0;
        for (size_t tick = 0; tick < Digests.size(); ++tick) {
            if (Digests[tick] == 0 || other.Digests[tick] == 0) continue;
            if (Digests[tick] != other.Digests[tick]) {
                ADD_FAILURE() << "The fields differ from tick " << tick << " on.";
                // Stops at the first difference, so one divergence gives one failure, and the
                // count covers only the equal ticks before it.
                break;
            }
            ++compared;
        }
        return compared;
    }
};

/// Sits at one game: notes its field in every frame and, if told so, plays.
struct Seat : Foundation::Tracked {
    static Seat& Of(WholeGame& game) { return game.Game.System<Seat>(); }

    Seat() {
        Engine::Game::Current().During(Engine::FrameStep::Input).Add(this, [this] {
            const auto& agent = HVBattleAgent::Instance();
            // Noted before the hand moves, and also while Plays is off, so a watcher leaves a
            // trace too.
            if (agent.IsBattleReady()) Seen.Note(*agent.BattleField());
            if (Plays) Hand.Step();
        });
    }

    Trace Seen;
    Finger Hand;
    bool Plays = false;
};

constexpr auto AskForRankedMatch = [](WholeGame& game) { return game.Tap("RankedEntry") && game.Tap("Match"); };
constexpr auto TakeSeat = [](WholeGame& game) {
    if (!RunUntilFighting(game)) return false;
    // The same step serves players and watchers: whoever sits in neither camp only looks on.
    Seat::Of(game).Plays = HVBattleAgent::Instance().OwnerCamp != HVCamp::Obeserver;
    return true;
};
constexpr auto HasOwnEndBelow = [](WholeGame&) {
    // Player1's end lies at y = -6 and the other at 6, yet each player must see his own at the
    // smaller screen y, so the view has to be turned for one of them.
    const float ownEnd = HVBattleAgent::Instance().OwnerCamp == HVCamp::Player1 ? -6 : 6;
    return ScreenPointOf({0, ownEnd}).y < ScreenPointOf({0, -ownEnd}).y;
};
constexpr auto Drops = [](WholeGame& game) { return Seat::Of(game).Hand.Drops(); };
constexpr auto Seen = [](WholeGame& game) { return Seat::Of(game).Seen; };
constexpr auto LastDigest = [](WholeGame&) { return HVBattleAgent::Instance().BattleField()->Digest(); };

TEST(ThreeClients, TwoFightThroughALostLinkAndAKillWhileTheThirdWatches) {
    WholeGame game;
    game.FrameTime = 1.0 / 20;
    for (const char* name : {"Ann", "Bob", "Cat"}) {
        game.Servers.AddPlayer(name);
        game.Servers.JoinGuild(name, "Lamplighters");
    }
    ASSERT_TRUE(EnterLobby(game));
    OtherClient bob(game), cat(game);
    ASSERT_TRUE(bob.EnterLobbyAs("Bob") && cat.EnterLobbyAs("Cat"));

    Trace servers;
    struct : Foundation::Tracked {
    } listener;
    const int64_t ann = game.Servers.IdOf("Ann");
    game.Servers.OnServed.Add(&listener, [&] {
        if (const auto* battle = game.Servers.Servers().Battles().FoughtBy(ann)) servers.Note(battle->Field());
    });
    ASSERT_TRUE(AskForRankedMatch(game) && bob.Do(AskForRankedMatch));
    ASSERT_TRUE(game.RunUntilShown("Versus", 60));
    Seat::Of(game).Plays = true;
    ASSERT_TRUE(bob.Do(TakeSeat));
    EXPECT_TRUE(HasOwnEndBelow(game) && bob.Do(HasOwnEndBelow));
    game.Run(15);

    // Ann's link breaks with her next card, and the session goes on over a new one.
    bob.Do([](WholeGame& own) {
        // Bob stops between two gestures: once Plays is off nobody steps his hand, and a drag
        // begun would stay unfinished. With him idle, the next deploy request is Ann's.
        own.RunUntil([] { return !Engine::Input::Current().IsPointerDown(); });
        Seat::Of(own).Plays = false;
    });
    game.Run(0.5);
    game.Servers.Fail(Foundation::Format("27/{0}=Drop", static_cast<int>(BattleCode::ReqDeploy)));
    const int dropsBeforeTheBreak = Drops(game);
    // Waits for two more drops, from 3 to 5 for instance: one may go down with the link, the other
    // shows that play goes on.
    ASSERT_TRUE(game.RunUntil([&] { return Drops(game) > dropsBeforeTheBreak + 1; }, 60));

    ASSERT_TRUE(cat.Do([](WholeGame& own) {
        return own.Tap("ReplaysEntry") && own.Tap("LiveTab") && own.Tap("Observe") && TakeSeat(own);
    }));

    // Bob's drops and trace are read before the kill; what is read after the battle is measured
    // from his return.
    EXPECT_GE(bob.Do(Drops), 2);
    EXPECT_GT(servers.Compare(bob.Do(Seen)), 150);
    bob.Kill();
    game.Run(5);
    bob.Revive();
    ASSERT_TRUE(bob.StartAs("Bob") && bob.Do(TakeSeat));
    EXPECT_TRUE(bob.Do(HasOwnEndBelow));
    // Taken from Ann's field, which ran on while Bob was away.
    const int32_t rejoinedAt = HVBattleAgent::Instance().BattleField()->CurTick;

    ASSERT_TRUE(RunUntilBattleEnd(game));
    game.Run(1);
    const int32_t ticks = HVBattleAgent::Instance().BattleField()->CurTick;
    const uint64_t end = LastDigest(game);
    EXPECT_EQ(bob.Do(LastDigest), end);
    EXPECT_EQ(cat.Do(LastDigest), end);
    EXPECT_GE(bob.Do(Drops), 2);
    // Ticks that are caught up within one frame show only in those that follow.
    EXPECT_GT(servers.Compare(Seen(game)), ticks - 50);
    // Had the battle ended at tick 1800 and Bob come back at 700, he would need more than 1090
    // equal ticks. Cat came before that, so she gets no allowance and needs more than 1100.
    EXPECT_GT(servers.Compare(bob.Do(Seen)), ticks - rejoinedAt - 10);
    EXPECT_GT(servers.Compare(cat.Do(Seen)), ticks - rejoinedAt);
    EXPECT_TRUE(bob.Do([](WholeGame& own) { return TapThroughResult(own); }));
    EXPECT_TRUE(cat.Do([](WholeGame& own) { return TapThroughResult(own); }));
    ASSERT_TRUE(TapThroughResult(game));

    // Nobody may play into a replay. Ann's seat still notes fields, so her trace had to be
    // compared before this.
    Seat::Of(game).Plays = false;
    ASSERT_TRUE(game.Tap("ReplaysEntry") && game.Tap("WatchReplay") && RunUntilFighting(game));
    ASSERT_TRUE(RunUntilBattleEnd(game));
    EXPECT_EQ(LastDigest(game), end);
}

}  // namespace
}  // namespace Tavro::Gameplay::Halvane
