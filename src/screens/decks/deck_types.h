/*
 * Declares the registration of the deck screens' types.
 */
#pragma once

namespace Tavro::Engine {
class TypeRegistry;
}

namespace Tavro {

void RegisterDeckTypes(Engine::TypeRegistry& types);

}  // namespace Tavro
