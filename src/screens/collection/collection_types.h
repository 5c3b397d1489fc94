/*
 * Declares the call that registers the types of the collection screen.
 */
#pragma once

namespace Tavro::Engine {
class TypeRegistry;
}

namespace Tavro {

void RegisterCollectionTypes(Engine::TypeRegistry& types);

}  // namespace Tavro
