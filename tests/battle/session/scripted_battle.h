#pragma once

#include "battle_props.h"
#include "support/headless_game.h"
#include "support/paths.h"
#include "support/recording_logger.h"
#include "tables/battle_data.h"

namespace Tavro::Gameplay::Halvane::SessionTest {

/// The battle agent without the game's flow, and a battle server whose every word is the test's.
class ScriptedBattle : public testing::Test {
protected:
    static void SetUpTestSuite() { ASSERT_TRUE(AttributeData::LoadGameData(BinaryDir() / "content/tables").empty()); }

    ScriptedBattle() { Foundation::ShareLogger::Instance().SetInner(&_log); }
    ~ScriptedBattle() override { Foundation::ShareLogger::Instance().SetInner(nullptr); }

    template <class... P>
    void Send(CommandCode code, const P&... parameters) {
        EXPECT_TRUE(_server.Send(SubsystemCategory::HVBattleSystem, code, parameters...));
    }
    std::vector<Foundation::Params> Requests(CommandCode code) const {
        return _server.Requests(SubsystemCategory::HVBattleSystem, code);
    }

    void Match(HVCamp own, const HVAllPlayerBattleStatusInfoData& cards = BothWith(EightMonsters()), int64_t uid = 99) {
        Send(BattleCode::EventBattleMiscData, HVBattleMiscInfoData());
        Send(BattleCode::EventInitInfo, FightersWithPlayerIn(own, uid));
        Send(BattleCode::EventInitCards, cards);
    }
    /// The same, but fast-forwarding until all that is announced has run.
    void Rejoin(HVCamp own) {
        Send(BattleCode::EventReinit, HVReinitInfoData{FightersWithPlayerIn(own), HVBattleMiscInfoData(),
                                                       BothWith(EightMonsters()), HVDeployCmdQueueInfoData()});
    }
    /// With what the script has for that tick, and the same energy for both.
    void Announce(int32_t tick, int32_t mana = 10, int64_t uid = 99) {
        Send(BattleCode::EventTickSync, HVTickFullInfoData{uid, {{1, mana}, {2, mana}}, _script.GenTickInfoData(tick)});
    }
    void AnnounceAll(int32_t from, int32_t to) {
        for (int32_t tick = from; tick <= to; ++tick)
            Announce(tick);
    }

    /// Eight monsters in the first 52 ticks, from both camps in turn.
    void WriteScript() {
        const auto cards = EightMonsters();
        for (int32_t i = 0; i < 8; ++i) {
            const float side = i % 2 == 0 ? -1.0f : 1.0f;
            _script.Add(2 + i * 7,
                        {static_cast<uint8_t>(1 + i % 2), HVBattleCardInfoData{cards.at(i), 1}, 0.5f, 3 * side});
        }
    }
    /// Of a field that has run so many ticks of the script without a break.
    uint64_t DigestAfter(int32_t ticks) const {
        HVBattleField field(nullptr, 99);
        while (field.CurTick < ticks) {
            for (const auto& command : _script.GenTickInfoData(field.CurTick).DeployList)
                field.DeployByQueue(command);
            field.Step();
        }
        return field.Digest();
    }
    int32_t CurTick() const { return _agent.BattleField()->CurTick; }

    Foundation::RecordingLogger _log{Foundation::LogLevel::Warn};
    Engine::HeadlessGame _game{1.0 / 50};
    FakeGameServer _server;
    HVBattleAgent& _agent = HVBattleAgent::Instance();
    HVDeployCmdQueue _script;
};

}  // namespace Tavro::Gameplay::Halvane::SessionTest
