#pragma once

namespace Tavro::Engine {
class TypeRegistry;
}

namespace Tavro::TechArt {

/// Afterimages, paint, the rules for particles, and the records of the artists' tools.
void RegisterArtEffectTypes(Engine::TypeRegistry& types);

}  // namespace Tavro::TechArt
