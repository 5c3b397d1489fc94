#pragma once

namespace Tavro::Engine {
class TypeRegistry;
}

namespace Tavro {

/// The described types of this room: what its scenes, templates and configuration may name.
void RegisterUITypes(Engine::TypeRegistry& types);

}  // namespace Tavro
