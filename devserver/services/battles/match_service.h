#pragma once

#include "devserver/battles/battle_report.h"
#include "devserver/services/game_service.h"
#include "foundation/clock.h"

namespace Tavro::DevServer {

class Arena;
class Faults;

/// Finds opponents: players of about the same score, and after a wait anybody, or a computer.
class MatchService final : public GameService {
public:
    MatchService(World& world, Arena& arena, Faults& faults);

    void Update() override;
    void OnLeft(int64_t playerId) override;

private:
    Answer Cancel(const Request& request);

    struct Seeker {
        int64_t PlayerId = 0;
        MatchType Type{};
        int32_t RankScore = 0;
        Foundation::Clock::Duration Since{};
        Foundation::Clock::Duration Patience{};  ///< for a player of the same strength
        Foundation::Clock::Duration Limit{};
        bool IsUnlucky = false;  ///< by a fault: finds nobody
    };

    Answer Seek(const Request& request, MatchType type);
    /// 0 while there is none. Nobody meets, or is, one who has lost the link and would not see the battle.
    int64_t OpponentOf(const Seeker& seeker);
    void Remove(int64_t playerId);

    Arena& _arena;
    Faults& _faults;
    std::vector<Seeker> _seekers;              ///< as they came
    Foundation::Clock::Duration _nextStart{};  ///< later than now, once one has failed
};

}  // namespace Tavro::DevServer
