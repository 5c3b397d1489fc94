#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/component.h"

namespace Tavro::Engine {

class Canvas;

}  // namespace Tavro::Engine

namespace Tavro::Gameplay::Halvane {

/// Asks for a resolution of the screen's shape that fits into its own, and tells every canvas that comes which side of
/// the screen to match. A scaler that keeps its canvas whole needs no side: it also follows a window that is resized.
class SetResolution : public Engine::Component {
public:
    static void Describe(Engine::Type<SetResolution>& type);

private:
    void OnStart() override;
    void FitToScreen();
    void ScaleCanvas(Engine::Canvas* canvas) const;

    int32_t width = 1920, height = 1080;
    int32_t target = 60;  // frames a second
    std::vector<std::string> _exceptionalScenes{"UI_Account_L", "UI_PopupConfirm", "UI_CommandTerminal"};
    /// Their backgrounds don't depend on the screen's shape.
    std::vector<std::string> _exceptionalBackground{"HV2_Login", "UI_PatchChecking", "UI_BundleCheckLoading"};
    bool _matchHeight = true;
};

}  // namespace Tavro::Gameplay::Halvane
