/*
 * Shows and hides a frame and a top strip by counting loaded scenes. Each load or unload changes
 * the counts of the lists that name the scene and refreshes the part concerned. During loading the
 * frame follows _hideInLoadingScene instead, while the strip heeds its counts alone. The frame
 * must also pass the _showBoundary switch.
 */
#include "flow/widgets/ui_boundary_canvas.h"

#include <algorithm>

#include "engine/animation/tween_animation.h"
#include "flow/scenes/multi_scene_manager.h"
#include "framework/delay_do_helper.h"
#include "framework/message_cmd.h"

namespace Tavro::Gameplay::Halvane {

void UIBoundaryCanvas::OnStart() {
    auto& game = Engine::Game::Current();
    auto& instance = game.System<Engine::Ref<UIBoundaryCanvas>>();
    // A later copy has to leave before it adds listeners, or each event would be handled twice.
    if (instance) return Object().Destroy();
    instance = this;

    MessageSystem::MessageCmd::OnLoadingSceneStart.AddListener(this, [this](Engine::Canvas*) { SetLoading(true); });
    MessageSystem::MessageCmd::SetBoundaryActive.AddListener(this, &UIBoundaryCanvas::SetBoundaryActive);
    Framework::MultiSceneManager::Instance()->AddOnLoadEndDelegates({this, [this] { SetLoading(false); }});
    game.Scenes.OnLoaded.Add(this, [this](Engine::Scene& scene, Engine::LoadMode) { Count(scene.Name(), 1); });
    game.Scenes.OnUnloaded.Add(this, [this](const std::string& scene) { Count(scene, -1); });

    const std::string& own = Object().Scene()->Name();
    // The canvas's own scene is entered by hand, as 1 if listed and 0 if not.
    _hideSceneCount = std::ranges::count(_hideScenes, own) > 0;
    _showSceneCount = std::ranges::count(_showScenes, own) > 0;
    SetActive(false);
    Object().KeepAcrossScenes();
}

void UIBoundaryCanvas::SetLoading(bool isLoading) {
    _isLoading = isLoading;
    RefreshBoundaryActive();
}

void UIBoundaryCanvas::Count(const std::string& scene, int change) {
    const auto counts = [&](const std::vector<std::string>& list, int& count) {
        const bool isListed = std::ranges::count(list, scene) > 0;
        // Never below 0: a listed scene that was not counted when it came would otherwise take 0
        // to -1 as it goes, and the next load would only bring it back to 0.
        if (isListed) count = std::max(count + change, 0);
        return isListed;
    };
    if (counts(_hideScenes, _hideSceneCount)) RefreshBoundaryActive();
    if (counts(_showScenes, _showSceneCount)) RefreshBoundaryActive();
    if (counts(_topHideScenes, _topHideSceneCount)) RefreshTopBoundary();
    if (counts(_topShowScenes, _topShowSceneCount)) RefreshTopBoundary();
}

void UIBoundaryCanvas::SetActive(bool active) {
    if (!_boundaryImage) _boundaryImage = Object().Child(0);
    if (_boundaryImage) _boundaryImage->SetActive(active && _showBoundary);
}

void UIBoundaryCanvas::SetBoundaryActive(bool on) {
    // Set before the call, as SetActive reads the switch; with the old false, switching on would
    // show nothing.
    _showBoundary = on;
    SetActive(on);
}

void UIBoundaryCanvas::RefreshBoundaryActive() {
    // Loading comes first. After that shown scenes outweigh hidden ones, so one of each shows the
    // frame, and with neither loaded it stays as it is.
    if (_isLoading) return SetActive(!_hideInLoadingScene);
    if (_showSceneCount > 0 || _hideSceneCount > 0) SetActive(_showSceneCount > 0);
}

void UIBoundaryCanvas::RefreshTopBoundary() {
    if (_topShowSceneCount > 0 || _topHideSceneCount > 0) SetTopActive(_topShowSceneCount > 0);
}

void UIBoundaryCanvas::SetTopActive(bool active) {
    if (!_topBoundary || _topBoundary->IsActive() == active) return;
    auto* animation = _topBoundary->Get<Engine::TweenAnimation>();
    // Showing is immediate; hiding waits for the animation if there is one.
    if (active || !animation) return _topBoundary->SetActive(active);
    animation->DoPlayForward();
    const auto putAway = [animation] {
        // Played back only once the object is inactive, so that the return isn't seen. With a
        // Delay of 0.2 and a Duration of 0.5 this is due after 0.7.
        animation->Object().SetActive(false);
        animation->DoPlayBackwards();
    };
    Framework::DelayDoHelper::DelayDoAction({animation, putAway}, animation->Delay + animation->Duration);
}

void UIBoundaryCanvas::Describe(Engine::Type<UIBoundaryCanvas>& type) {
    using Self = UIBoundaryCanvas;
    type.Fields(TAVRO_MEMBERS(Self, _hideInLoadingScene, _boundaryImage, _hideScenes, _showScenes, _topBoundary,
                              _topHideScenes, _topShowScenes));
}

}  // namespace Tavro::Gameplay::Halvane
