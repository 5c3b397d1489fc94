/*
 * Declares the one call that registers the card detail's types.
 */
#pragma once

namespace Tavro::Engine {
class TypeRegistry;
}

namespace Tavro {

void RegisterCardDetailTypes(Engine::TypeRegistry& types);

}  // namespace Tavro
