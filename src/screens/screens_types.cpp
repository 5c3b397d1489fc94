#include "screens/screens_types.h"

#include "screens/console/console_types.h"
#include "screens/deck_choice/deck_choice_types.h"
#include "screens/lobby/lobby_types.h"
#include "screens/tutorial/tutorial_types.h"

namespace Tavro {

void RegisterScreensTypes(Engine::TypeRegistry& types) {
    // A line for each feature.
    RegisterLobbyTypes(types);
    RegisterDeckChoiceTypes(types);
    RegisterTutorialTypes(types);
    Gameplay::Halvane::RegisterConsoleTypes(types);
}

}  // namespace Tavro
