#pragma once

namespace Tavro::Engine {
class TypeRegistry;
}

namespace Tavro {

/// The lobby and its title bar.
void RegisterLobbyTypes(Engine::TypeRegistry& types);

}  // namespace Tavro
