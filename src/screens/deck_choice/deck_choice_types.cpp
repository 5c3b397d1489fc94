#include "screens/deck_choice/deck_choice_types.h"

#include "engine/core/type_registry.h"
#include "screens/deck_choice/choose_deck.h"

namespace Tavro {

void RegisterDeckChoiceTypes(Engine::TypeRegistry& types) { types.Add<Gameplay::Halvane::UIChooseDeckHelper>(); }

}  // namespace Tavro
