#pragma once

namespace Tavro::Engine {
class TypeRegistry;
}

namespace Tavro {

/// The described types of all rooms above the engine.
void RegisterGameTypes(Engine::TypeRegistry& types);

}  // namespace Tavro
