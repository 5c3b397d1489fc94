/*
 * Declares the call that registers the deck choice screen's type.
 */
#pragma once

namespace Tavro::Engine {
class TypeRegistry;
}

namespace Tavro {

void RegisterDeckChoiceTypes(Engine::TypeRegistry& types);

}  // namespace Tavro
