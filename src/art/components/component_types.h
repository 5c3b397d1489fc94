#pragma once

namespace Tavro::Engine {
class TypeRegistry;
}

namespace Tavro::TechArt {

/// The small components that artists put on scenery and effects.
void RegisterArtComponentTypes(Engine::TypeRegistry& types);

}  // namespace Tavro::TechArt
