#include "screens/tutorial/tutorial_types.h"

#include "engine/core/type_registry.h"
#include "screens/tutorial/tutorial_enter.h"
#include "screens/tutorial/tutorial_flow.h"
#include "screens/tutorial/tutorial_gate.h"
#include "screens/tutorial/tutorial_helper.h"
#include "screens/tutorial/tutorial_lesson.h"

namespace Tavro {

void RegisterTutorialTypes(Engine::TypeRegistry& types) {
    types.Add<Gameplay::Halvane::UITutorialDef>();
    types.Add<Gameplay::Halvane::UITutorialEnter>();
    types.Add<Gameplay::Halvane::UITutorialStart>();
    types.Add<Gameplay::Halvane::UIFinishTutorialHelper>();
    types.Add<Gameplay::Halvane::TutorialEnterEvent>();
    types.Add<Gameplay::Halvane::UITutorialBattleHelper>();
    types.Add<Gameplay::Halvane::UITutorialFlow>();
    types.Add<Gameplay::Halvane::UITutorialLesson>();
    types.Add<Gameplay::Halvane::UITutorialDragHint>();
}

}  // namespace Tavro
