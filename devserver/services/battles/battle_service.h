#pragma once

#include "devserver/services/game_service.h"

namespace Tavro::DevServer {

class Arena;

/// What fighters and observers ask of a running battle.
class BattleService final : public GameService {
public:
    BattleService(World& world, Arena& arena);

    void OnLeft(int64_t playerId) override;

private:
    Answer Deploy(const Request& request);
    Answer Rejoin(const Request& request);
    Answer CheckBattling(const Request& request);
    Answer Emoji(const Request& request);
    Answer TickComplement(const Request& request);
    Answer QuitObserving(const Request& request);
    Answer OnLoaded(const Request& request);

    Arena& _arena;
};

}  // namespace Tavro::DevServer
