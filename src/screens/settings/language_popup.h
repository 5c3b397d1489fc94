#pragma once

#include <vector>

#include "engine/canvas/text.h"
#include "framework/ui_scene.h"

namespace Tavro::Gameplay::Halvane {

/// Lets the player choose a language before signing in; the game then starts over in it.
class UIPopupLocalization : public Core::LoadUISceneSystem::UIScene {
public:
    /// The buttons' labels, in the order of the configured languages.
    std::vector<Engine::Ref<Engine::Text>> LanguageUIText;

    /// Takes the language that the label names, and saves it.
    void SetLocalization(Engine::Text* label);

    static void Describe(Engine::Type<UIPopupLocalization>& type);

private:
    void OnStart() override;
};

}  // namespace Tavro::Gameplay::Halvane
