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

    /// The next player who wants the same within a few seconds is the opponent, otherwise a computer. The battle
    /// begins in a later Run, so that the request is answered before.
    HVMatchAck Enter(const Battle::Fighter& player, bool isRanked);
    HVMatchAck Cancel(const Battle::Fighter& player);

    /// The player's running battle, or null.
    Battle* BattleOf(const Battle::Fighter& player) const;

    /// Runs what is due.
    void Run();

private:
    struct Seeker {
        Battle::Fighter Player;
        bool IsRanked = false;
        Foundation::Clock::Duration Until{};
    };

    void Match();

    std::vector<Seeker> _seekers;  ///< as they came
    std::vector<std::unique_ptr<Battle>> _battles;
    int64_t _lastUid = 0;
};

}  // namespace Tavro::DevServer
