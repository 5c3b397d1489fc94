/*
 * Declares a registration function for AR types, with the registry only forward declared.
 */
#pragma once

namespace Tavro::Engine {
class TypeRegistry;
}

namespace Tavro {

void RegisterARTypes(Engine::TypeRegistry& types);

}  // namespace Tavro
