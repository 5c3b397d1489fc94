/*
 * Declares the registration function for the tutorial's types; the registry is only
 * forward-declared.
 */
#pragma once

namespace Tavro::Engine {
class TypeRegistry;
}

namespace Tavro {

void RegisterTutorialTypes(Engine::TypeRegistry& types);

}  // namespace Tavro
