#include "engine/core/type_registry.h"
#include "screens/story/chapter_list.h"
#include "screens/story/deck_viewer.h"
#include "screens/story/section_list.h"

namespace Tavro::Gameplay::Halvane {

void RegisterStoryTypes(Engine::TypeRegistry& types) {
    types.Add<UIScenarioChapterButton>();
    types.Add<UIScenarioChapterList>();
    types.Add<UIScenarioSectionButton>();
    types.Add<UIScenarioListTitle>();
    types.Add<UIScenarioSectionList>();
    types.Add<UIScenarioDeckViewer>();
    types.Add<ScenarioProfessionChecker>();
    types.Add<ScenarioBattleEntry>();
    types.Add<ScenarioCardEditorScaler>();
    types.Add<ScenarioListSceneLoader>();
}

}  // namespace Tavro::Gameplay::Halvane
