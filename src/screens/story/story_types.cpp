/*
 * Adds the component types behind the story screens to the registry that the caller passes in,
 * from the chapter list to the deck viewer, in one call.
 */
#include "engine/core/type_registry.h"
#include "screens/story/chapter_list.h"
#include "screens/story/deck_viewer.h"
#include "screens/story/section_list.h"

namespace Tavro::Gameplay::Halvane {

void RegisterStoryTypes(Engine::TypeRegistry& types) {
    types.Add<UIScenarioChapterButton, UIScenarioChapterList, UIScenarioSectionButton, UIScenarioListTitle,
              UIScenarioSectionList, UIScenarioDeckViewer, ScenarioProfessionChecker, ScenarioBattleEntry,
              ScenarioCardEditorScaler, ScenarioListSceneLoader>();
}

}  // namespace Tavro::Gameplay::Halvane
