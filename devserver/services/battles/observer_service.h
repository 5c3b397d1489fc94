#pragma once

#include "devserver/services/game_service.h"

namespace Tavro::DevServer {

class Arena;

/// Lets players watch the battles of others, at once or when they begin.
class ObserverService final : public GameService {
public:
    ObserverService(World& world, Arena& arena);

    /// For a television room: the player is shown every battle that begins while watching none.
    void WatchAnybody(int64_t playerId) { _targets[playerId] = Anybody; }
    void OnLeft(int64_t playerId) override { _targets.erase(playerId); }
    void OnBattleStarted(Battle& battle) override;

private:
    Answer Register(const Request& request);
    Answer Unregister(const Request& request);
    Answer Join(const Request& request);

    static constexpr int64_t Anybody = 0;

    Arena& _arena;
    std::map<int64_t, int64_t> _targets;  ///< whose next battle an observer waits for
};

}  // namespace Tavro::DevServer
