/*
 * Declares the deck editor's type registration, with the registry forward declared.
 */
#pragma once

namespace Tavro::Engine {
class TypeRegistry;
}

namespace Tavro {

void RegisterDeckEditorTypes(Engine::TypeRegistry& types);

}  // namespace Tavro
