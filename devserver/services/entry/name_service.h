#pragma once

#include "devserver/services/game_service.h"

namespace Tavro::DevServer {

/// Suggests the parts of a name to whoever has no player yet.
class NameService final : public GameService {
public:
    explicit NameService(World& world);

private:
    Answer Suggest(const Request& request);
};

}  // namespace Tavro::DevServer
