/*
 * Fills both halves of an arcade battle by dealing the first cards of one deck in alternate turns.
 * Begin switches off the battle's end and runs 420 frames, and Run tops the field up before each
 * frame.
 */
#include "support/game/fight_of_forty.h"

namespace Tavro {

using Gameplay::Halvane::HVBattleAgent;
using Gameplay::Halvane::HVCamp;

const std::vector<int32_t> BusyDeck = {100030100, 100030600, 100040200, 100010300,
                                       100020400, 100010500, 200010600, 200020100};

// Turn 5 is odd, so Player2 gets card 5 / 2 % 5 = 2, 100040200, at x = 2 * 4 % 9 - 4 = 4, y = 2;
// turn 4 put the same at y = -2.
void DeployInTurn(size_t turn, size_t kinds) {
    const bool isOwn = turn % 2 == 0;
    DeployCard(isOwn ? HVCamp::Player1 : HVCamp::Player2, BusyDeck[turn / 2 % kinds],
               {static_cast<float>(turn / 2 * 4 % 9) - 4, isOwn ? -2 : 2});
}

bool FightOfForty::Begin() {
    if (!EnterArcadeBattle(_game, {.Cards = BusyDeck})) return false;
    HVBattleAgent::Instance().BattleField()->SetWillEnd(false);
    _game.FrameTime = 1.0 / 60;
    Run(420);
    return true;
}

void FightOfForty::Run(int frames) {
    for (int i = 0; i < frames; ++i) {
        if (HVBattleAgent::Instance().BattleField()->UnitMap().size() < 40) DeployInTurn(_turn++, MonstersOfBusyDeck);
        _game.Frame();
    }
}

}  // namespace Tavro
