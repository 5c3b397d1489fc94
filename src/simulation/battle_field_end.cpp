/*
 * Closes the battle and works out who is ahead. OnBattleEnd logs and packs the territory counts
 * that CalcGrid last stored, then sets the flags and the winner.
 */
#include "simulation/battle_field.h"
#include "simulation/packed_records.h"

namespace Tavro::Gameplay::Halvane {

void HVBattleField::OnBattleEnd(HVCamp winner, bool isCallGame) {
    // Without WillEnd the call has no effect, not even on the winner.
    if (!WillEnd) return;
    const auto territory = [](int32_t count) {
        return Foundation::Format("{0}({1:0.00}%)", count, CalcGridNumPercent(count));
    };
    const std::string p1 = territory(_gridP1);
    const std::string p2 = territory(_gridP2);
    Logger->Info("[{0}.OnBattleEnd] winner = {1}", *this, winner);
    Logger->Info("[{0}.OnBattleEnd] P1 = {1}", *this, p1);
    Logger->Info("[{0}.OnBattleEnd] P2 = {1}", *this, p2);
    Logger->Info("[{0}.OnBattleEnd] Time = {1:0.00} secs", *this,
                 static_cast<float>(CurTick) * BattleRules::WorldStepDeltaSec);
    Dump("Tick{0}\tBattleEnd\tWinner:{1}\tP1:{2}\tP2:{3}\n", CurTick, winner, p1, p2);
    ResultString = Pack(HVBattleResult{_gridP1, _gridP2});
    IsBattleEnd = true;
    IsCallGame = isCallGame;
    Winner = winner;
}

// Only marks the end and the winner; no result is packed and IsBattleEnd stays as it is.
void HVBattleField::OnForceBattleEnd(HVCamp winner) {
    IsForceBattleEnd = true;
    Winner = winner;
}

HVCamp HVBattleField::CheckPlayerWin() const {
    // Equal territory has no winner, which is expressed by the neutral camp.
    if (_gridP1 == _gridP2) return HVCamp::Obeserver;
    return _gridP1 > _gridP2 ? HVCamp::Player1 : HVCamp::Player2;
}

float HVBattleField::GetTickEndTime() {
    return static_cast<float>(BattleRules::Get().TickEnd) * BattleRules::WorldStepDeltaSec;
}

}  // namespace Tavro::Gameplay::Halvane
