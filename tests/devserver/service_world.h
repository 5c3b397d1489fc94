#pragma once

#include <gtest/gtest.h>

#include <algorithm>

#include "records/battle_payloads.h"
#include "records/battle_records.h"
#include "records/match_records.h"
#include "support/servers/scripted_player.h"

namespace Tavro::DevServer {

using namespace Foundation;
using namespace Gameplay::Halvane;
using enum SubsystemCategory;

/// Lets a test compare what Ask returns with an enumerator.
#define EXPECT_ACK(asked, ack) EXPECT_EQ(static_cast<std::remove_cvref_t<decltype(ack)>>(asked), ack)

/// The servers with Ann online, and a clock that the test moves.
class ServiceWorld : public testing::Test {
protected:
    void TearDown() override { EXPECT_EQ(_world.Servers().Failures(), 0); }

    void Run(double seconds) {
        for (int steps = 0; steps < seconds * 10; ++steps) {
            _clock.AdvanceSeconds(0.1);
            _world.Service();
        }
    }
    /// The wall clock alone leaps.
    void SkipHours(double hours) {
        _clock.SetUtc(_clock.UtcNow() + TimeSpan::FromSeconds(hours * 3600));
        Run(0.1);
    }

    HVMiscDataInfoData Progress(const std::string& name = "Ann") { return _world.ReadPlayer(name).Progress; }

    /// Until the result has come; meanwhile the player, in the first camp, plays whatever can be paid for, anywhere on
    /// the own side.
    HVBattleResultInfoData Finish(ScriptedPlayer& player, bool isPlaying = true) {
        player.Heard.clear();
        for (int second = 0; second < 300 && !player.Last(HVBattleSystem, BattleCode::EventBattleResult); ++second) {
            if (isPlaying) player.PlayCard(_chance.Below(4), _chance.Range(-4.f, 4.f), -6);
            Run(1);
        }
        return player.Last<HVBattleResultInfoData>(HVBattleSystem, BattleCode::EventBattleResult);
    }

    ManualClock _clock;
    ClockScope _scope{_clock};
    LocalWorld _world;
    ScriptedPlayer _ann{_world, "Ann"};
    Random _chance{1};
};

}  // namespace Tavro::DevServer
