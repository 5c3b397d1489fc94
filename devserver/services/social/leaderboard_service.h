#pragma once

#include "devserver/services/game_service.h"

namespace Tavro::DevServer {

/// The boards of this season and the last.
class LeaderboardService final : public GameService {
public:
    explicit LeaderboardService(World& world);

private:
    Answer Retrieve(const Request& request);
    Answer OwnRankScore(const Request& request);
    Answer OwnWinCounts(const Request& request);
    Answer OwnRank(const Request& request);
};

}  // namespace Tavro::DevServer
