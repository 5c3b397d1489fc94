#include <algorithm>

#include "battle/simulation/battle_field.h"
#include "records/battle_payloads.h"
#include "records/card_records.h"
#include "records/match_records.h"
#include "socket_world.h"

namespace Tavro::DevServer {

using namespace Gameplay::Halvane;
using Gameplay::Payload::RecordPayload;

namespace {

constexpr int16_t FreeMatch = 0, RankMatch = 1;

/// A player's side of battles: its own simulation, which follows what the server tells.
class Fighter {
public:
    Fighter(SocketWorld& world, Client& client) : Peer(*client.Game.GameServicePeer()), _world(world) {
        On<HVAllPlayerBattleStatusInfoData>(18, [this](const auto& cards) { Cards = cards; });
        On<HVInitInfoData>(16, [this](const auto& init) { Enter(init); });
        On<HVReinitInfoData>(17, [this](const auto& past) {
            Enter(*past.InitData);
            _played.Restore(*past.CmdQueue);
        });
        On<HVTickFullInfoData>(19, [this](const auto& news) {
            if (Field) Follow(*news.TickData);
        });
        On<HVBattleResultInfoData>(23, [this](const auto& result) { Result = result; });
        Peer.AddCommandHandler(27, 7, [this](auto&, const Params& parameters) {
            HVBattleAck ack{};
            int64_t uid = 0;
            int32_t serial = 0, card = 0;
            EXPECT_TRUE(HVBattlePayload::RespDeploy::Parse(parameters, ack, uid, serial, card));
            Answers.push_back(ack);
        });
    }

    template <class R, class Take>
    void On(int16_t code, Take take) {
        Peer.AddCommandHandler(27, code, [take](auto&, const Params& parameters) {
            std::optional<R> record;
            ASSERT_TRUE(RecordPayload<R>::ParsePayload(parameters, record) && record);
            take(*record);
        });
    }

    void FindOpponent(int16_t request = FreeMatch) {
        Field = nullptr;
        Peer.SendCommand(29, request, std::nullopt, true);
        ASSERT_TRUE(_world.Until([this] { return Field != nullptr; }));
        Peer.SendCommand(27, 21, std::nullopt, true);
    }

    /// Plays cards for so many ticks, or until the battle ends.
    void Fight(int ticks = 2000) {
        for (int tick = 0; tick < ticks && !Result; ++tick) {
            if (tick % 50 == 0) {
                const int32_t x = tick % 300 - 150;
                Peer.SendCommand(27, 0,
                                 HVBattlePayload::ReqDeploy::Create(tick / 50 % 4, x, DeployY, 0, Field->BattleFieldUid,
                                                                    tick / 50 + 1),
                                 true);
            }
            _world.Pump(100);
        }
    }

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
    std::unique_ptr<HVBattleField> Field;
    std::optional<HVBattleResultInfoData> Result;
    int32_t DeployY = -300;            ///< on the own side
    std::vector<HVBattleAck> Answers;  ///< to the cards played

private:
    void Enter(const HVInitInfoData& init) {
        Init = init;
        Field = std::make_unique<HVBattleField>(nullptr, init.BattlefieldUid);
        Result.reset();
        _played.Clear();
        _serverTick.reset();
    }

    void Follow(const HVTickInfoData& tick) {
        EXPECT_EQ(tick.Tick, _serverTick.value_or(tick.Tick - 1) + 1);
        _serverTick = tick.Tick;
        for (const auto& deploy : tick.DeployList)
            _played.Add(tick.Tick, deploy);
        while (!Field->IsBattleEnd && Field->CurTick <= tick.Tick) {
            for (const auto& deploy : _played.GenTickInfoData(Field->CurTick).DeployList)
                EXPECT_TRUE(Field->DeployByQueue(deploy));
            Field->Step();
        }
    }

    SocketWorld& _world;
    HVDeployCmdQueue _played;
    std::optional<int32_t> _serverTick;
};

class Battles : public testing::Test {
protected:
    Battles() { _client.Play("Ann"); }

    SocketWorld _world{ConnectionMode::TCP};
    Client _client{_world};
};

}  // namespace

TEST_F(Battles, ABuiltDeckFightsForRankAndThenForFun) {
    Fighter ann(_world, _client);
    std::vector<int16_t> heard;
    for (const auto& [category, code] : {std::pair<uint8_t, int16_t>{29, 3}, {27, 25}, {27, 18}, {27, 16}})
        ann.Peer.AddCommandHandler(category, code, [&heard, code](auto&, const Params&) { heard.push_back(code); });

    const auto account = _world.Servers.Players.Login("Ann");
    const HVDeckInfoData deck{
        .DeckId = 7, .DeckName = "Mine", .Profession = 3, .CardList = account->Decks.at(2).CardList};
    ann.Peer.SendCommand(28, 2, RecordPayload<HVDeckInfoData>::CreatePayload(deck), true);
    ann.Peer.SendCommand(28, 4, HVCardPayload::PayloadDeckId::Create(7), true);
    account->Progress.RankScore = 195;
    const int64_t orb = account->Progress.Dust;

    ann.FindOpponent(RankMatch);
    EXPECT_EQ(heard, (std::vector<int16_t>{3, 25, 18, 16})) << "The answer comes before the battle.";
    ASSERT_EQ(ann.Cards.PlayerStatusArray.size(), 2u);
    EXPECT_EQ(ann.Cards.PlayerStatusArray[0].Profession, 3);
    EXPECT_EQ(ann.Cards.PlayerStatusArray[0].CardList.size(), 10u);
    ann.Fight();
    ann.ExpectSameEnd();
    EXPECT_GT(ann.CardsPlayed(), 5);
    const bool hasWon = ann.Result->Winner == HVCamp::Player1, isDraw = ann.Result->Winner == HVCamp::Obeserver;
    EXPECT_EQ(ann.Result->RankScore, isDraw ? 195 : hasWon ? 211 : 179);
    EXPECT_EQ(ann.Result->RankStage, hasWon ? 2 : 1);
    EXPECT_EQ(ann.Result->Orb > orb, hasWon);
    EXPECT_EQ(account->Progress.RankScore, ann.Result->RankScore);

    ann.FindOpponent();
    ann.Fight();
    ann.ExpectSameEnd();
    EXPECT_EQ(ann.Result->RankScore, 0) << "It does not count for the rank.";
}

TEST_F(Battles, GoOnAfterATunnel) {
    _world.Way = std::make_unique<Relay>(Relay::Kind::Streams, _world.Port());
    _client.Play("Ann");
    Fighter ann(_world, _client);
    ann.FindOpponent();
    _world.Servers.Faults.Add(*Fault::Parse("27/0=Refuse:9"));
    ann.Fight(100);
    EXPECT_EQ(ann.Answers.at(0), HVBattleAck::UseCardFailed) << "A refusal names its request too.";
    _world.Way->SetSilent(true);
    for (int i = 0; i < 2000; ++i)
        _world.Pump(10);
    EXPECT_EQ(_client.Reconnections, 1);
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
    HVBattleAck ack = HVBattleAck::UnknownError;
    again.Peer.AddCommandHandler(
        27, 10, [&ack](auto&, const Params& parameters) { ack = HVBattlePayload::Resp::Parse(parameters); });
    again.Peer.SendCommand(27, 3, std::nullopt, true);
    ASSERT_TRUE(_world.Until([&ack] { return ack == HVBattleAck::Success; }));
    again.Peer.SendCommand(27, 2, std::nullopt, true);
    ASSERT_TRUE(_world.Until([&again] { return again.Field != nullptr; }));
    EXPECT_EQ(again.Init.BattlefieldUid, ann.Init.BattlefieldUid);
    again.Peer.SendCommand(27, 21, std::nullopt, true);
    again.Fight();
    again.ExpectSameEnd();
    EXPECT_GT(again.CardsPlayed(), 0);

    again.Peer.SendCommand(27, 3, std::nullopt, true);
    EXPECT_TRUE(_world.Until([&ack] { return ack == HVBattleAck::NoBattleField; }));
}

TEST_F(Battles, BeginOnceBothHaveLoadedAndEndAlikeForBoth) {
    Client other(_world);
    other.Play("Bob");
    Fighter ann(_world, _client), bob(_world, other);
    int ready = 0;
    for (Fighter* fighter : {&ann, &bob})
        fighter->Peer.AddCommandHandler(27, 20, [&ready](auto&, const Params&) { ++ready; });
    ann.Peer.SendCommand(29, RankMatch, std::nullopt, true);
    bob.Peer.SendCommand(29, RankMatch, std::nullopt, true);
    ann.FindOpponent();  // asks once more, in vain
    EXPECT_EQ(ann.Init.Fighters.at(0).PlayerName + ann.Init.Fighters.at(1).PlayerName, "AnnBob");
    _world.Until([] { return false; }, 500);
    EXPECT_EQ(ready, 0);
    bob.Peer.SendCommand(27, 21, std::nullopt, true);
    EXPECT_TRUE(_world.Until([&ready] { return ready == 2; }));

    bob.DeployY = 300;
    for (int turn = 0; turn < 20; ++turn) {
        ann.Fight(50);
        bob.Fight(50);
    }
    ann.ExpectSameEnd();
    bob.ExpectSameEnd();
    EXPECT_GT(ann.CardsPlayed(), 2);
    EXPECT_GT(bob.CardsPlayed(), 2);
    EXPECT_EQ(ann.Result->RankScore > 0, ann.Result->Winner == HVCamp::Player1);
    EXPECT_EQ(bob.Result->RankScore > 0, bob.Result->Winner == HVCamp::Player2);
}

TEST_F(Battles, NobodyIsMatchedAfterLeaving) {
    Fighter ann(_world, _client);
    ann.Peer.SendCommand(29, FreeMatch, std::nullopt, true);
    _world.Pump(100);
    Client second(_world);
    second.Play("Ann");
    _world.Until([] { return false; }, 5000);
    EXPECT_FALSE(_world.Servers.Battles.BattleOf(_world.Servers.Players.Login("Ann")));
}

}  // namespace Tavro::DevServer
