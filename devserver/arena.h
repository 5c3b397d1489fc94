#pragma once

#include <memory>
#include <vector>

#include "devserver/battle.h"
#include "records/match_records.h"

namespace Tavro::DevServer {

/// Brings players together and runs their battles.
class Arena {
public:
    using HVMatchAck = Gameplay::Halvane::HVMatchAck;

    /// The next player who comes within a few seconds is the opponent, otherwise a computer.
    HVMatchAck Enter(const Battle::Fighter& player);
    HVMatchAck Cancel(const Battle::Fighter& player);

    /// The player's running battle, or null.
    Battle* BattleOf(const Battle::Fighter& player) const;

    /// Runs what is due.
    void Run();

private:
    void Begin(std::vector<Battle::Fighter> fighters);

    Battle::Fighter _waiting;
    Foundation::Clock::Duration _waitingUntil{};
    std::vector<std::unique_ptr<Battle>> _battles;
    int64_t _lastUid = 0;
};

}  // namespace Tavro::DevServer
