#include "battle/simulation/battle_field.h"
#include "battle/simulation/player_battle_status.h"
#include "local_world.h"
#include "records/battle_payloads.h"

namespace Tavro::DevServer {

using namespace Gameplay::Halvane;
using Gameplay::Payload::RecordPayload;

namespace {

/// A fighter's side of a battle: its own simulation, driven by what the server tells.
class FighterTest : public testing::Test {
protected:
    FighterTest() { _client.Play("Ann"); }

    template <class R, class Take>
    void On(int16_t code, Take take) {
        Peer().AddCommandHandler(27, code, [take](auto&, const Params& parameters) {
            std::optional<R> record;
            ASSERT_TRUE(RecordPayload<R>::ParsePayload(parameters, record) && record);
            take(*record);
        });
    }

    void FindOpponent() {
        On<HVInitInfoData>(16, [this](const HVInitInfoData& init) { _init = init; });
        On<HVAllPlayerBattleStatusInfoData>(18, [this](const auto& cards) { _cards = cards; });
        On<HVTickFullInfoData>(19, [this](const HVTickFullInfoData& news) { Follow(*_field, *news.TickData); });
        On<HVBattleResultInfoData>(23, [this](const HVBattleResultInfoData& result) { _result = result; });
        Peer().SendCommand(29, 0, std::nullopt, true);
        ASSERT_TRUE(_world.Until([this] { return _init && _cards; }));
        _field = std::make_unique<HVBattleField>(nullptr, _init->BattlefieldUid);
        Peer().SendCommand(27, 21, std::nullopt, true);
    }

    static void Follow(HVBattleField& field, const HVTickInfoData& tick) {
        ASSERT_EQ(field.CurTick, tick.Tick);
        for (const auto& deploy : tick.DeployList)
            EXPECT_TRUE(field.DeployByQueue(deploy));
        field.Step();
    }

    Framework::IServerPeer& Peer() { return *_client.Game.GameServicePeer(); }

    LocalWorld _world{ConnectionMode::TCP};
    Client _client{_world};
    std::optional<HVInitInfoData> _init;
    std::optional<HVAllPlayerBattleStatusInfoData> _cards;
    std::optional<HVBattleResultInfoData> _result;
    std::unique_ptr<HVBattleField> _field;
};

}  // namespace

TEST_F(FighterTest, ClientAndServerAgreeToTheEndAndAfterComingBack) {
    FindOpponent();
    ASSERT_EQ(_cards->PlayerStatusArray.size(), 2u);
    EXPECT_EQ(_cards->PlayerStatusArray[0].CardList.size(), 10u);

    int accepted = 0, refused = 0;
    Peer().AddCommandHandler(27, 7, [&](auto&, const Params& parameters) {
        HVBattleAck ack{};
        int64_t uid = 0;
        int32_t serial = 0, card = 0;
        ASSERT_TRUE(HVBattlePayload::RespDeploy::Parse(parameters, ack, uid, serial, card));
        ++(ack == HVBattleAck::Success ? accepted : refused);
    });
    std::unique_ptr<HVBattleField> second;
    On<HVReinitInfoData>(17, [&](const HVReinitInfoData& past) {
        second = std::make_unique<HVBattleField>(nullptr, past.InitData->BattlefieldUid);
        HVDeployCmdQueue played;
        played.Restore(*past.CmdQueue);
        while (second->CurTick < _field->CurTick)
            Follow(*second, played.GenTickInfoData(second->CurTick));
        EXPECT_EQ(second->Digest(), _field->Digest());
    });

    for (int step = 0; !_result && step < 6000; ++step) {
        if (step % 50 == 0) {
            const int32_t x = step % 300 - 150, serial = step / 50 + 1;
            Peer().SendCommand(
                27, 0, HVBattlePayload::ReqDeploy::Create(step / 50 % 4, x, -300, 0, _init->BattlefieldUid, serial),
                true);
        }
        if (step == 200) Peer().SendCommand(27, 2, std::nullopt, true);
        _world.Pump(100);
    }
    ASSERT_TRUE(_result);
    EXPECT_GT(accepted, 5);
    EXPECT_TRUE(second);
    EXPECT_TRUE(_field->IsBattleEnd);
    EXPECT_EQ(_result->Tick, _field->CurTick);
    EXPECT_EQ(_result->Winner, _field->Winner);
    EXPECT_EQ(_result->GridP1, _field->GridP1());
    EXPECT_EQ(_result->GridP2, _field->GridP2());
}

TEST_F(FighterTest, TwoPlayersMeetAndBothMustHaveLoaded) {
    Client other(_world);
    other.Play("Bob");
    int ready = 0;
    for (Client* client : {&_client, &other}) {
        client->Game.GameServicePeer()->AddCommandHandler(27, 20, [&ready](auto&, const Params&) { ++ready; });
        client->Game.GameServicePeer()->SendCommand(29, 1, std::nullopt, true);
    }
    FindOpponent();  // asks once more, in vain: the match is made
    EXPECT_EQ(_init->Fighters.at(0).PlayerName + _init->Fighters.at(1).PlayerName, "AnnBob");
    _world.Until([] { return false; }, 500);
    EXPECT_EQ(ready, 0);
    other.Game.GameServicePeer()->SendCommand(27, 21, std::nullopt, true);
    EXPECT_TRUE(_world.Until([&ready] { return ready == 2; }));
}

}  // namespace Tavro::DevServer
