/*
 * Adds the tutorial's components, definitions and events to the type registry in a single call, so
 * a new tutorial type has to be added to this list as well.
 */
#include "engine/core/type_registry.h"
#include "screens/tutorial/tutorial_enter.h"
#include "screens/tutorial/tutorial_flow.h"
#include "screens/tutorial/tutorial_gate.h"
#include "screens/tutorial/tutorial_helper.h"
#include "screens/tutorial/tutorial_lesson.h"

namespace Tavro::Gameplay::Halvane {

void RegisterTutorialTypes(Engine::TypeRegistry& types) {
    types.Add<UITutorialDef, UITutorialEnter, UITutorialStart, UIFinishTutorialHelper, TutorialEnterEvent,
              UITutorialBattleHelper, UITutorialFlow, UITutorialLesson, UITutorialDragHint>();
}

}  // namespace Tavro::Gameplay::Halvane
