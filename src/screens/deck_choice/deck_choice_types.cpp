/*
 * Enters the deck choice screen into the engine's type registry.
 */
#include "engine/core/type_registry.h"
#include "screens/deck_choice/choose_deck.h"

namespace Tavro::Gameplay::Halvane {

void RegisterDeckChoiceTypes(Engine::TypeRegistry& types) { types.Add<UIChooseDeckHelper>(); }

}  // namespace Tavro::Gameplay::Halvane
