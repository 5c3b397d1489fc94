/*
 * Plays whole battles through a socket against the development server and checks that a simulation
 * on the player's side ends just as the server says. Handlers on the client's peer drive
 * everything: the init or reinit message builds a new field, and each tick message then queues its
 * deployments and steps that field up to the server's tick. Nothing arrives unless the world is
 * pumped, so waiting and fighting are both loops of pumps. A field must exist before Fight, which
 * reads its uid for each card. The tests then disturb this course with a silent link, a second
 * login, a migration, a slow opponent and a lost one.
 */
#include <algorithm>

#include "records/battle_payloads.h"
#include "records/card_records.h"
#include "records/match_records.h"
#include "simulation/battle_field.h"
#include "socket_world.h"

namespace Tavro::DevServer {

using namespace Gameplay::Halvane;
using namespace BattleCode;
using Gameplay::Payload::RecordPayload;

namespace {

constexpr auto OfBattle = static_cast<uint8_t>(SubsystemCategory::HVBattleSystem),
               OfCards = static_cast<uint8_t>(SubsystemCategory::HVCardSystem),
               OfMatch = static_cast<uint8_t>(SubsystemCategory::HVMatchSystem);

/// A player's side of battles: its own simulation, which follows what the server tells.
class Fighter {
public:
    Fighter(SocketWorld& world, Client& client) : Peer(*client.Game.GameServicePeer()), _world(world) { Listen(); }

    /// Once in each session.
    void Listen() {
        // Cards come before the init info, so Enter must leave them alone or it would wipe what
        // has just arrived.
        On<HVAllPlayerBattleStatusInfoData>(EventInitCards, [this](const auto& cards) { Cards = cards; });
        On<HVInitInfoData>(EventInitInfo, [this](const auto& init) { Enter(init); });
        // Enter has to run first because it clears the queue that Restore then fills. The new
        // field starts from its beginning, so the next tick message replays the whole past from
        // that queue.
        On<HVReinitInfoData>(EventReinit, [this](const auto& past) {
            Enter(*past.InitData);
            Cards = *past.CardData;
            _played.Restore(*past.CmdQueue);
        });
        // Ticks that arrive before there is a field are dropped, and the count of server ticks
        // then starts with the first one followed.
        On<HVTickFullInfoData>(EventTickSync, [this](const auto& news) {
            if (Field) Follow(*news.TickData);
        });
        On<HVBattleResultInfoData>(EventBattleResult, [this](const auto& result) { Result = result; });
        Peer.AddCommandHandler(OfBattle, RespDeploy, [this](auto&, const Params& parameters) {
            HVBattleAck ack{};
            int64_t uid = 0;
            int32_t serial = 0, card = 0;
            EXPECT_TRUE(HVBattlePayload::RespDeploy::Parse(parameters, ack, uid, serial, card));
            Answers.push_back(ack);
        });
    }

    // The assertion returns from the handler, so take is never called with a missing record.
    template <class R, class Take>
    void On(int16_t code, Take take) {
        Peer.AddCommandHandler(OfBattle, code, [take](auto&, const Params& parameters) {
            std::optional<R> record;
            ASSERT_TRUE(RecordPayload<R>::ParsePayload(parameters, record) && record);
            take(*record);
        });
    }

    void FindOpponent(int16_t request = MatchCode::ReqMatchFree) {
        // Without this the wait below would be satisfied at once by the field of the battle
        // before.
        Field = nullptr;
        Peer.SendCommand(OfMatch, request, std::nullopt, true);
        // A failure leaves only this method: the load is then not reported, but the calling test
        // goes on.
        ASSERT_TRUE(_world.Until([this] { return Field != nullptr; }, 30000));
        Peer.SendCommand(OfBattle, ReqClientLoadDone, std::nullopt, true);
    }

    void AwaitFirstTick() {
        // Gives up after 200 pumps without failing. When a battle is taken up again the tick is
        // already known and no time passes.
        for (int pumps = 0; pumps < 200 && !_serverTick; ++pumps)
            _world.Pump(100);
    }

    /// Plays cards for so many ticks, or until the battle ends.
    void Fight(int ticks = 2000) {
        AwaitFirstTick();
        for (int tick = 0; tick < ticks && !Result; ++tick) {
            if (tick % 50 == 0) {
                // Six places in turn, from -150 to 100 in steps of 50, while the first argument
                // goes round 0 to 3. At tick 200 that gives x = 50, first argument 0 and last
                // argument 5.
                const int32_t x = tick % 300 - 150;
                Peer.SendCommand(OfBattle, ReqDeploy,
                                 HVBattlePayload::ReqDeploy::Create(tick / 50 % 4, x, DeployY, 0, Field->BattleFieldUid,
                                                                    tick / 50 + 1),
                                 true);
            }
            _world.Pump(100);
        }
    }

    // Needs a finished battle. Follow stops stepping once the field has ended, so its tick stays
    // at the end and can be compared with the server's.
    void ExpectSameEnd() const {
        ASSERT_TRUE(Result);
        EXPECT_TRUE(Field->IsBattleEnd);
        EXPECT_EQ(Result->Tick, Field->CurTick);
        EXPECT_EQ(Result->Winner, Field->Winner);
        EXPECT_EQ(Result->GridP1, Field->GridP1());
        EXPECT_EQ(Result->GridP2, Field->GridP2());
    }

    auto CardsPlayed() const { return std::ranges::count(Answers, HVBattleAck::Success); }

    Framework::IServerPeer& Peer;
    HVInitInfoData Init;
    HVAllPlayerBattleStatusInfoData Cards;
    // Null until the init or reinit message of a battle arrives; FindOpponent sets it back to null
    // to wait for the next.
    std::unique_ptr<HVBattleField> Field;
    // Empty while a battle runs; a value makes Fight stop.
    std::optional<HVBattleResultInfoData> Result;
    int32_t DeployY = -300;            ///< on the own side
    std::vector<HVBattleAck> Answers;  ///< to the cards played

private:
    // Drops all that belonged to the battle before. With the server tick forgotten, the new battle
    // may begin at any number, as it does after a reinit.
    void Enter(const HVInitInfoData& init) {
        Init = init;
        Field = std::make_unique<HVBattleField>(nullptr, init.BattlefieldUid);
        Result.reset();
        _played.Clear();
        _serverTick.reset();
    }

    void Follow(const HVTickInfoData& tick) {
        // The first tick is compared with itself: for 57 with nothing before, 56 + 1 = 57. After
        // that a tick that is skipped or repeated fails.
        EXPECT_EQ(tick.Tick, _serverTick.value_or(tick.Tick - 1) + 1);
        _serverTick = tick.Tick;
        for (const auto& deploy : tick.DeployList)
            _played.Add(tick.Tick, deploy);
        // Includes the tick just told, and catches up over many ticks when the field is behind, as
        // after a reinit.
        while (!Field->IsBattleEnd && Field->CurTick <= tick.Tick) {
            // The cards of a tick must be on the field before it is stepped, or the simulation
            // would part from the server's.
            for (const auto& deploy : _played.GenTickInfoData(Field->CurTick).DeployList)
                EXPECT_TRUE(Field->DeployByQueue(deploy));
            Field->Step();
        }
    }

    SocketWorld& _world;
    HVDeployCmdQueue _played;
    // Only Enter resets it, so it outlives a reconnection and shows whether ticks were lost
    // meanwhile.
    std::optional<int32_t> _serverTick;
};

class Battles : public testing::Test {
protected:
    Battles() { _client.Play("Ann"); }

    // Declared before the client, which is built on it and so is also destroyed first.
    SocketWorld _world{ConnectionMode::TCP};
    Client _client{_world};
};

}  // namespace

TEST_F(Battles, ABuiltDeckFightsForRankAndThenForFun) {
    Fighter ann(_world, _client);
    std::vector<int16_t> heard;
    // These handlers stand beside those of the fighter, which still has to receive its cards and
    // init info.
    for (const auto& [category, code] : {std::pair<uint8_t, int16_t>{OfMatch, MatchCode::RespMatchRank},
                                         {OfBattle, EventBattleMiscData},
                                         {OfBattle, EventInitCards},
                                         {OfBattle, EventInitInfo}})
        ann.Peer.AddCommandHandler(category, code, [&heard, code](auto&, const Params&) { heard.push_back(code); });

    const Player before = _world.ReadPlayer("Ann");
    const HVDeckInfoData deck{
        .DeckId = 7, .DeckName = "Mine", .Profession = 3, .CardList = before.Decks.at(2).CardList};
    ann.Peer.SendCommand(OfCards, CardCode::ReqEditDeck, RecordPayload<HVDeckInfoData>::CreatePayload(deck), true);
    ann.Peer.SendCommand(OfCards, CardCode::ReqSelectDeck, HVCardPayload::PayloadDeckId::Create(7), true);
    // Close enough to the next stage that a win reaches stage 2, while a draw or a loss stays in
    // stage 1.
    _world.SetRank("Ann", 195);

    ann.FindOpponent(MatchCode::ReqMatchRank);
    EXPECT_EQ(heard,
              (std::vector<int16_t>{MatchCode::RespMatchRank, EventBattleMiscData, EventInitCards, EventInitInfo}))
        << "The answer comes before the battle.";
    ASSERT_EQ(ann.Cards.PlayerStatusArray.size(), 2u);
    EXPECT_EQ(ann.Cards.PlayerStatusArray[0].Profession, 3);
    EXPECT_EQ(ann.Cards.PlayerStatusArray[0].CardList.size(), 10u);
    ann.Fight();
    ann.ExpectSameEnd();
    EXPECT_GT(ann.CardsPlayed(), 5);
    const bool hasWon = ann.Result->Winner == HVCamp::Player1, isDraw = ann.Result->Winner == HVCamp::Obeserver;
    // Together with the next line this covers all three ends: a draw keeps 195, a win goes above
    // it, and a loss must fall below.
    EXPECT_EQ(ann.Result->RankScore == 195, isDraw);
    EXPECT_EQ(ann.Result->RankScore > 195, hasWon);
    EXPECT_EQ(ann.Result->RankStage, hasWon ? 2 : 1);
    EXPECT_EQ(ann.Result->Orb > before.Progress.Dust, hasWon);
    EXPECT_EQ(_world.ReadPlayer("Ann").Progress.RankScore, ann.Result->RankScore);

    ann.FindOpponent();
    ann.Fight();
    ann.ExpectSameEnd();
    EXPECT_EQ(ann.Result->RankScore, 0) << "It does not count for the rank.";
}

TEST_F(Battles, GoOnAfterATunnel) {
    // The fixture has already logged in without the relay, so Ann plays again once it is in place.
    _world.Way = std::make_unique<Relay>(Relay::Kind::Streams, _world.Port());
    _client.Play("Ann");
    Fighter ann(_world, _client);
    ann.FindOpponent();
    // Set after the match is found and before the first card, so that the first answer is the
    // refused one.
    _world.Fail("27/0=Refuse:9");
    ann.Fight(100);
    EXPECT_EQ(ann.Answers.at(0), HVBattleAck::UseCardFailed) << "A refusal names its request too.";
    _world.Way->SetSilent(true);
    // 2000 pumps of 10 last as long as 200 pumps of 100 in Fight, hence the 200 ticks that the
    // field must have gained further down.
    for (int i = 0; i < 2000; ++i)
        _world.Pump(10);
    EXPECT_EQ(_client.Reconnections, 1);
    // Taken before the relay speaks again, while the field still stands where the silence caught
    // it.
    const int32_t tick = ann.Field->CurTick;
    _world.Way->SetSilent(false);
    ASSERT_TRUE(_world.Until([this] { return _client.Resumptions == 1; }, 60000));
    ann.Fight(10);
    EXPECT_GT(ann.Field->CurTick, tick + 200);
    ann.Fight();
    ann.ExpectSameEnd();
}

TEST_F(Battles, ASecondLoginTakesOverTheBattle) {
    Fighter ann(_world, _client);
    ann.FindOpponent();
    ann.Fight(200);

    Client second(_world);
    second.Play("Ann");
    EXPECT_TRUE(_world.Until([this] { return _client.Stops == 1; })) << "Nobody plays in two places.";
    Fighter again(_world, second);
    // Starts as something other than Success, so the wait below can end only with an answer.
    HVBattleAck ack = HVBattleAck::UnknownError;
    again.Peer.AddCommandHandler(OfBattle, RespCheckBattling, [&ack](auto&, const Params& parameters) {
        ack = HVBattlePayload::Resp::Parse(parameters);
    });
    again.Peer.SendCommand(OfBattle, ReqCheckBattling, std::nullopt, true);
    ASSERT_TRUE(_world.Until([&ack] { return ack == HVBattleAck::Success; }));
    // The new fighter has seen nothing of this battle; the reinit brings the field's data and the
    // cards played so far.
    again.Peer.SendCommand(OfBattle, ReqReinit, std::nullopt, true);
    ASSERT_TRUE(_world.Until([&again] { return again.Field != nullptr; }));
    EXPECT_EQ(again.Init.BattlefieldUid, ann.Init.BattlefieldUid);
    again.Peer.SendCommand(OfBattle, ReqClientLoadDone, std::nullopt, true);
    again.Fight();
    again.ExpectSameEnd();
    EXPECT_GT(again.CardsPlayed(), 0);

    // The answer still holds Success from before, so only a new reply can end this wait.
    again.Peer.SendCommand(OfBattle, ReqCheckBattling, std::nullopt, true);
    EXPECT_TRUE(_world.Until([&ack] { return ack == HVBattleAck::NoBattleField; }));
}

TEST_F(Battles, LoseNoTickWhenThePlayerMigrates) {
    Fighter ann(_world, _client);
    ann.FindOpponent();
    ann.Fight(100);
    Params target;
    PlayerInfo::EnterGameAgent agent(_client.Game.GameServicePeer());
    agent.OnMigrationRequestCallback.Add([&](const Params& parameters) { target = parameters; });
    _client.Type("Migrate");
    ASSERT_TRUE(_world.Until([&] { return _client.Stops == 1; }));
    // The battle runs on while the client is stopped, so there are ticks to make up for after the
    // move.
    for (int ticks = 0; ticks < 30; ++ticks)
        _world.Pump(100);

    Bytes key;
    ASSERT_TRUE(TryGetAndCastValue(target, 2, key));
    _client.Param->AuthKey = *Guid::FromBytes(key);
    // The handlers are registered anew for the new session, but field, queue and last tick are
    // kept. The next tick must therefore join on to the last one seen before the move.
    _client.Game.OnStarted.Add([&ann](const auto&) { ann.Listen(); });
    EXPECT_EQ(_client.Connect(), 0);
    ann.Fight();  // which expects every tick to follow the one before
    ann.ExpectSameEnd();
}

TEST_F(Battles, BeginOnceBothHaveLoadedAndEndAlikeForBoth) {
    Client other(_world);
    other.Play("Bob");
    Fighter ann(_world, _client), bob(_world, other);
    int ready = 0;
    for (Fighter* fighter : {&ann, &bob})
        fighter->Peer.AddCommandHandler(OfBattle, EventAllFightersReady, [&ready](auto&, const Params&) { ++ready; });
    ann.Peer.SendCommand(OfMatch, MatchCode::ReqMatchRank, std::nullopt, true);
    bob.Peer.SendCommand(OfMatch, MatchCode::ReqMatchRank, std::nullopt, true);
    ann.FindOpponent();  // asks once more, in vain
    EXPECT_EQ(ann.Init.Fighters.at(0).PlayerName + ann.Init.Fighters.at(1).PlayerName, "AnnBob");
    // The condition never holds, so this simply pumps for the full 500. Only Ann has reported her
    // load by now.
    _world.Until([] { return false; }, 500);
    EXPECT_EQ(ready, 0);
    bob.Peer.SendCommand(OfBattle, ReqClientLoadDone, std::nullopt, true);
    EXPECT_TRUE(_world.Until([&ready] { return ready == 2; }));

    // Bob is Player2, whose side lies at positive y, opposite Ann's -300.
    bob.DeployY = 300;
    // Both share one world, so each one's pumps carry the other's battle on as well. Every turn of
    // 50 sends a single card per fighter, always with x = -150.
    for (int turn = 0; turn < 20; ++turn) {
        ann.Fight(50);
        bob.Fight(50);
    }
    ann.ExpectSameEnd();
    bob.ExpectSameEnd();
    EXPECT_GT(ann.CardsPlayed(), 2);
    EXPECT_GT(bob.CardsPlayed(), 2);
    // Both start without rank score, so only the winner has any; after a draw both sides of each
    // comparison are false.
    EXPECT_EQ(ann.Result->RankScore > 0, ann.Result->Winner == HVCamp::Player1);
    EXPECT_EQ(bob.Result->RankScore > 0, bob.Result->Winner == HVCamp::Player2);
}

TEST_F(Battles, BeginSoonWithoutWhoHasLostTheLink) {
    Client other(_world);
    other.Play("Bob");
    Fighter ann(_world, _client), bob(_world, other);
    bob.Peer.SendCommand(OfMatch, MatchCode::ReqMatchFree, std::nullopt, true);
    ann.FindOpponent();
    // Bob asks first here, yet Ann is again expected at index 0. The test must stop if not, since
    // index 1 is taken for Bob below.
    ASSERT_EQ(ann.Init.Fighters.at(0).PlayerName + ann.Init.Fighters.at(1).PlayerName, "AnnBob");
    bool hasBegun = false;
    ann.Peer.AddCommandHandler(OfBattle, EventAllFightersReady, [&](auto&, const Params&) { hasBegun = true; });
    EXPECT_FALSE(_world.Until([&] { return hasBegun; }, 15000)) << "Bob's device is slow.";
    // Tells the server's session directly that its link is gone; Bob's own client is not touched.
    _world.Servers().World.Clients.SessionOf(ann.Init.Fighters[1].PlayerId)->OnLinkLost();
    EXPECT_TRUE(_world.Until([&] { return hasBegun; }, 1000));
}

TEST_F(Battles, NobodyIsMatchedAfterLeaving) {
    Fighter ann(_world, _client);
    ann.Peer.SendCommand(OfMatch, MatchCode::ReqMatchFree, std::nullopt, true);
    // Lets the request reach the server before the second login ends the first session.
    _world.Pump(100);
    Client second(_world);
    second.Play("Ann");
    _world.Until([] { return false; }, 5000);
    _world.With([](World& world) { EXPECT_EQ(world.Counter("battle"), 0); });
}

}  // namespace Tavro::DevServer
