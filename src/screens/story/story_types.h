/*
 * Declares the call that adds the story screens' types to a registry.
 */
#pragma once

namespace Tavro::Engine {
class TypeRegistry;
}

namespace Tavro {

void RegisterStoryTypes(Engine::TypeRegistry& types);

}  // namespace Tavro
