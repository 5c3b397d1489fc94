#include "screens/tutorial/tutorial_types.h"

#include "engine/core/type_registry.h"
#include "screens/tutorial/tutorial_enter.h"
#include "screens/tutorial/tutorial_gate.h"

namespace Tavro {

void RegisterTutorialTypes(Engine::TypeRegistry& types) {
    types.Add<Gameplay::Halvane::UITutorialDef>();
    types.Add<Gameplay::Halvane::UITutorialEnter>();
    types.Add<Gameplay::Halvane::UITutorialStart>();
    types.Add<Gameplay::Halvane::UIFinishTutorialHelper>();
    types.Add<Gameplay::Halvane::TutorialEnterEvent>();
}

}  // namespace Tavro
