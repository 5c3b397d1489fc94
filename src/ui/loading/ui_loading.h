#pragma once

#include <string>

#include "ui/loading/ui_loading_screen.h"

namespace Tavro::Gameplay::Core::UI {

/// The screen that covers a scene change.
class UILoading : public UILoadingScreen {
public:
    static void Describe(Type<UILoading>& type);

protected:
    float Progress() const override;
    void OnFadeOutAnnounced() override;

private:
    std::string _onStartFadeOutMessageKey = "OnStartFadeOut";
};

}  // namespace Tavro::Gameplay::Core::UI

namespace Tavro::Gameplay::Halvane {

/// Hands the canvas of a loading screen to those who adjust canvases.
class UILoadingCanvas : public Engine::Component {
public:
    static void Describe(Engine::Type<UILoadingCanvas>&) {}

private:
    void OnStart() override;
};

}  // namespace Tavro::Gameplay::Halvane
