#pragma once

#include "devserver/services/game_service.h"

namespace Tavro::DevServer {

/// The pictures that a player may wear.
class HeadIconService final : public GameService {
public:
    explicit HeadIconService(World& world);

private:
    Answer Retrieve(const Request& request);
    Answer Read(const Request& request);
    Answer Select(const Request& request);
};

}  // namespace Tavro::DevServer
