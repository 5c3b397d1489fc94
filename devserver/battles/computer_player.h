#pragma once

#include <cstdint>
#include <optional>

#include "tools/battle/drill_battle.h"

namespace Tavro::DevServer {

/// Puts a monster between its own edge and the enemy that has come nearest to it; with nobody in the own half, into any
/// lane that isn't already the own for good.
void PlaceWhereItHelps(const Tools::DrillSeat& seat, Gameplay::Halvane::HVDeployInfoTargetData& order);

/// How a computer plays a battle: whenever it can, whoever leads. What makes it weaker is that it gets less energy.
class ComputerPlayer {
public:
    /// Little against a newcomer, and more with every stage; and in the last minute more than in the first.
    static Tools::EnergyPace PaceAgainst(int32_t battleCount, int32_t rankStage);
    static int32_t CardLevelAt(int32_t rankStage);

    explicit ComputerPlayer(int32_t ticksBetweenCards = 30)
        : _ticksBetweenCards(ticksBetweenCards), _restsUntil(2 * ticksBetweenCards) {}

    /// What it plays now, if anything. To be asked before every tick.
    std::optional<Tools::DrillMove> operator()(const Tools::DrillSeat& seat);

private:
    int32_t _ticksBetweenCards;
    int32_t _restsUntil;
    int32_t _savedFor = 0;  ///< the place in the hand of its next card
};

}  // namespace Tavro::DevServer
