#include "screens/deck_editor/deck_editor_types.h"

#include "engine/core/type_registry.h"
#include "screens/deck_editor/deck_editor.h"

namespace Tavro {

void RegisterDeckEditorTypes(Engine::TypeRegistry& types) { types.Add<Gameplay::Halvane::UIDeckEditHelper>(); }

}  // namespace Tavro
