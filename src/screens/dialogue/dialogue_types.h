/*
 * Declares the function that registers the dialogue types with a registry.
 */
#pragma once

namespace Tavro::Engine {
class TypeRegistry;
}

namespace Tavro {

void RegisterDialogueTypes(Engine::TypeRegistry& types);

}  // namespace Tavro
