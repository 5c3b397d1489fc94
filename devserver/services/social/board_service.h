#pragma once

#include "devserver/services/game_service.h"
#include "devserver/world/allowance.h"

namespace Tavro::DevServer {

/// Channel chat and the boards of guilds.
class BoardService final : public GameService {
public:
    explicit BoardService(World& world);

private:
    Answer GetRecent(const Request& request);
    Answer Post(const Request& request);

    Allowance _posts{20, std::chrono::seconds(1)};
};

}  // namespace Tavro::DevServer
