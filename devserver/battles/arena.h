#pragma once

#include <functional>
#include <memory>
#include <set>
#include <vector>

#include "devserver/battles/battle_report.h"
#include "devserver/world/world.h"

namespace Tavro::DevServer {

class Battle;
class Faults;

/// The running battles, and who is taken up by one.
class Arena {
public:
    Arena(World& world, Faults& faults);
    ~Arena();

    /// Inside a transaction.
    Battle& Start(MatchType type, std::array<int64_t, 2> playerIds);
    /// Runs the ticks that are due, and settles each battle that has ended in a transaction of its own.
    void Run();
    /// Settles the battles that have ended, and drops the others: they count for nobody.
    void CallOff();

    /// Null when there is none.
    Battle* FoughtBy(int64_t playerId) const;
    Battle* WatchedBy(int64_t playerId) const;
    /// Ends the watching of another battle.
    void AddObserver(Battle& battle, int64_t playerId);

    /// Those who seek an opponent or sit in a room; nobody does both, or either twice.
    std::set<int64_t> Waiting;
    bool IsEngaged(int64_t playerId) const { return Waiting.contains(playerId) || FoughtBy(playerId); }

    std::function<void(Battle&)> OnStarted;
    std::function<void(const BattleReport&)> OnEnded;

private:
    /// False when no battle waits for it.
    bool SettleNext();
    void Settle(Battle& battle);

    World& _world;
    Faults& _faults;
    std::vector<std::unique_ptr<Battle>> _battles;
};

}  // namespace Tavro::DevServer
