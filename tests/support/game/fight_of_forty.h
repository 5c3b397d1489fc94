#pragma once

#include "support/game/battles.h"

namespace Tavro {

/// Walkers, fighters, shooters, a totem and spells.
extern const std::vector<int32_t> BusyDeck;
constexpr size_t MonstersOfBusyDeck = 5;

/// The n-th deploy of an arcade battle in which both sides spread the first so many cards of that deck over the field.
void DeployInTurn(size_t turn, size_t kinds);

/// A fight of forty units at 60 frames a second, which never ends: the fallen are replaced.
class FightOfForty {
public:
    explicit FightOfForty(WholeGame& game) : _game(game) {}

    /// Enters the battle, and runs until they have met.
    bool Begin();
    void Run(int frames);

private:
    WholeGame& _game;
    size_t _turn = 0;
};

}  // namespace Tavro
