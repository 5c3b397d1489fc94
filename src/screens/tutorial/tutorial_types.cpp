#include "engine/core/type_registry.h"
#include "screens/tutorial/tutorial_enter.h"
#include "screens/tutorial/tutorial_flow.h"
#include "screens/tutorial/tutorial_gate.h"
#include "screens/tutorial/tutorial_helper.h"
#include "screens/tutorial/tutorial_lesson.h"

namespace Tavro::Gameplay::Halvane {

void RegisterTutorialTypes(Engine::TypeRegistry& types) {
    types.Add<UITutorialDef>();
    types.Add<UITutorialEnter>();
    types.Add<UITutorialStart>();
    types.Add<UIFinishTutorialHelper>();
    types.Add<TutorialEnterEvent>();
    types.Add<UITutorialBattleHelper>();
    types.Add<UITutorialFlow>();
    types.Add<UITutorialLesson>();
    types.Add<UITutorialDragHint>();
}

}  // namespace Tavro::Gameplay::Halvane
