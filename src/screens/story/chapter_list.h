#pragma once

#include <vector>

#include "engine/core/scene_event.h"
#include "engine/render/sprite.h"
#include "flow/states/game_data_loader_helper.h"
#include "records/battle_enums.h"

namespace Tavro::Engine {
class Button;
class CanvasImage;
class LocalisedText;
class Toggle;
}  // namespace Tavro::Engine

namespace Tavro::Gameplay::Halvane {

/// The toggle of one chapter.
class UIScenarioChapterButton : public Engine::Component {
public:
    int32_t Chapter = 1;
    HVProfession CharProfession = HVProfession::SwordMan;
    Engine::Ref<Engine::Toggle> Toggle;

    bool IsLocked() const { return _isLocked; }
    void SetIsLocked(bool isLocked);
    /// Turned on, it picks its chapter.
    void OnToggle(bool isOn);

    static void Describe(Engine::Type<UIScenarioChapterButton>& type);

private:
    void OnCreate() override;
    void UpdateLock();

    Engine::Ref<Engine::CanvasImage> _image;
    Engine::Asset<Engine::Sprite> _lockSprite;
    bool _isLocked = false;
};

/// The story's first screen: its chapters, and the hero of the picked one.
class UIScenarioChapterList : public Engine::Component {
public:
    Engine::Ref<Engine::SceneObject> ListObj;  ///< has the chapters' buttons below it, in their order
    Engine::Ref<Engine::LocalisedText> ProfessionName, ProfessionDesc;
    Engine::Ref<Engine::CanvasImage> ProfElementAttr1, ProfElementAttr2;
    Engine::Ref<Engine::Button> ConfirmButton;
    Engine::SceneEvent<> OnStarted;  ///< "OnStart" in scenes

    void InitChaptersAndProfessions();
    void UnlockChapter();
    void OnClickCharButton(bool isOn);
    void UpdateProfessionTexts(HVProfession profession);
    void UpdateProfessionIcons(HVProfession profession);

    static void Describe(Engine::Type<UIScenarioChapterList>& type);

private:
    void OnStart() override;
    /// By its place in the list; null outside it.
    UIScenarioChapterButton* ButtonOf(int32_t chapter) const;

    Engine::Ref<Engine::CanvasImage> _figure;
    std::vector<Engine::Ref<UIScenarioChapterButton>> _chapterButtons;
};

/// The loading step of the story's lists: whoever left the sections for a battle comes back to them.
class ScenarioListSceneLoader : public Core::GameDataLoaderHelper {
public:
    void PreReleaseDelegate() override;
    Engine::Routine PreloadHandler() override;
    Engine::Routine PostloadHandler() override;

    static void Describe(Engine::Type<ScenarioListSceneLoader>&) {}
};

}  // namespace Tavro::Gameplay::Halvane
