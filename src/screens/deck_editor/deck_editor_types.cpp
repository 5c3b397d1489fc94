/*
 * Registers the deck editor's helper type, so that the engine's registry knows it.
 */
#include "engine/core/type_registry.h"
#include "screens/deck_editor/deck_editor.h"

namespace Tavro::Gameplay::Halvane {

void RegisterDeckEditorTypes(Engine::TypeRegistry& types) { types.Add<UIDeckEditHelper>(); }

}  // namespace Tavro::Gameplay::Halvane
