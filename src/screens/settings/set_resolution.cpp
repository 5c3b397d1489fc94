/*
 * Shrinks the configured resolution to the screen's proportions, requests it, and adjusts canvas
 * scalers as scenes load. FitToScreen runs once at start and leaves its result in width, height
 * and _matchHeight, which ScaleCanvas reads for each canvas later on.
 */
#include "screens/settings/set_resolution.h"

#include <algorithm>

#include "engine/canvas/canvas.h"
#include "engine/device/device.h"
#include "engine/input/input.h"
#include "framework/message_cmd.h"
#include "ui/canvases/canvas_components.h"

namespace Tavro::Gameplay::Halvane {

void SetResolution::OnStart() {
    auto& game = Engine::Game::Current();
    Engine::Input::Current().TakesSeveralTouches = false;
    // Has to come before the request, as it changes width and height.
    FitToScreen();
    Engine::Device::Current().RequestResolution(width, height, /*fullScreen=*/true);
    game.TargetFrameRate = target;
    game.Scenes.OnLoaded.Add(this, [this](Engine::Scene& scene, Engine::LoadMode) {
        for (const auto& root : scene.Roots())
            ScaleCanvas(root->Get<Engine::Canvas>());
    });
    MessageSystem::MessageCmd::OnLoadingSceneStart.AddListener(this, &SetResolution::ScaleCanvas);
    // The object has to outlive its scene, or the canvases of later scenes would go without
    // scaling.
    Object().KeepAcrossScenes();
}

void SetResolution::FitToScreen() {
    const auto& profile = Engine::Device::Current().Profile();
    const Engine::Vec2 screen(profile.ScreenWidth, profile.ScreenHeight);
    const Engine::Vec2 scale = screen / Engine::Vec2(width, height);
    if (scale.y == scale.x) return;
    _matchHeight = scale.y < scale.x;
    if (_matchHeight) {
        // On a 2400 by 1080 screen the scales are 1.25 and 1, so 1920 by 1080 becomes 1920 by 864.
        // Dividing by the larger scale means that a side only ever shrinks.
        height = static_cast<int32_t>(screen.y / scale.x);
    } else {
        width = static_cast<int32_t>(screen.x / scale.y);
    }
}

void SetResolution::ScaleCanvas(Engine::Canvas* canvas) const {
    auto* scaler = canvas ? canvas->Object().Get<Engine::CanvasScaler>() : nullptr;
    if (!scaler) return;
    const std::string& scene = canvas->Object().Scene()->Name();
    if (std::ranges::count(_exceptionalScenes, scene) > 0) return;

    bool matchesHeight = _matchHeight;
    // A background takes the opposite side to the other canvases, except in the listed scenes,
    // where the flag is true whatever the screen's shape.
    if (canvas->Object().Get<UIBackgroundCanvas>())
        matchesHeight = !_matchHeight || std::ranges::count(_exceptionalBackground, scene) > 0;
    const Engine::Vec2& reference = scaler->ReferenceSize();
    const bool isLandscape = reference.y > 0 && reference.x >= reference.y;
    scaler->SetMatch(matchesHeight != isLandscape ? 1.0f : 0.0f);
}

void SetResolution::Describe(Engine::Type<SetResolution>& type) {
    type.Fields(
        TAVRO_MEMBERS(SetResolution, width, height, target, _exceptionalScenes, _exceptionalBackground, _matchHeight));
}

}  // namespace Tavro::Gameplay::Halvane
