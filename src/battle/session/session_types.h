#pragma once

namespace Tavro::Engine {
class TypeRegistry;
}

namespace Tavro::Gameplay::Halvane {

/// What runs a battle in its scenes and in the game's flow.
void RegisterSessionTypes(Engine::TypeRegistry& types);

}  // namespace Tavro::Gameplay::Halvane
