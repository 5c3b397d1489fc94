#pragma once

#include <optional>
#include <string>

#include "net/local_servers.h"

namespace Tavro::Engine {
class Game;
}

namespace Tavro {

struct StartSettings {
    /// Addresses and keys of the servers. The running game keeps them: Game::Current().System<LocalServers>().
    std::optional<Framework::LocalServers> Servers;
    /// A scene for developers, opened as soon as the tables are loaded, in place of logo, title and sign-in.
    std::string Scene;
};

/// Makes a new game that has its content the whole client, for the program and for tests alike: types, start hooks, and
/// the first scene, whose flow does the rest in the frames that follow.
void StartGame(Engine::Game& game, const StartSettings& settings);

}  // namespace Tavro
