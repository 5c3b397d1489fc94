#include "battle/views/status/status_controller.h"

#include <algorithm>

#include "battle/session/modes/base_adapter.h"
#include "battle/views/status/status_bar.h"
#include "engine/canvas/canvas.h"
#include "engine/core/type_registry.h"
#include "engine/render/camera.h"
#include "engine/render/render_system.h"

namespace Tavro::Gameplay::Halvane {

namespace {

/// Where a bar stays in sight: a tall unit at the far edge would hold it behind the shares of the field.
Engine::Vec3 BelowShares(const Engine::Camera& camera, const Engine::Vec3& anchor, const Engine::Vec3& foot) {
    constexpr float covered = 342;  // from the top, of a screen of 1080 x 1920
    const Engine::Vec2 size = Engine::RenderSystem::Current().Size();
    const float highest = size.y - covered * std::min(size.x / 1080, size.y / 1920);
    const Engine::Vec3 place = camera.WorldToScreen(anchor);
    if (place.y <= highest || camera.WorldToScreen(foot).y >= highest) return anchor;
    constexpr float nearer = 0.94f;  // out of the unit's own figure
    return camera.ScreenToWorld({place.x, highest, place.z * nearer});
}

}  // namespace

void StatusController::Describe(Engine::Type<StatusController>& type) {
    type.Required(TAVRO_MEMBERS(StatusController, _canvas));
}

Engine::Routine StatusController::Init(IStatusInitable& statusInfo) {
    Release();
    StatusInfo = &statusInfo;
    const auto& config = PrefabSystem::PrefabConfig::Instance();
    const bool isOwn = BaseAdapter::Instance().CheckOwnSide(statusInfo.Camp());
    return _request.Start<UI::UIStatusBarHelper>(
        isOwn ? config.UIStatusBarPlayerPath : config.UIStatusBarEnemyPath,
        [this](UI::UIStatusBarHelper* bar) { OnSpawnUIStatusBarFinish(*bar); });
}

void StatusController::OnSpawnUIStatusBarFinish(UI::UIStatusBarHelper& bar) {
    _statusBarHelper = &bar;
    Attach(bar.Object(), _canvas->Object());
    bar.Object().SetLocalScale(Engine::Vec3(1));
    bar.Init(*StatusInfo);
    Follow();
}

void StatusController::Release() {
    _request.Cancel();
    if (_statusBarHelper) _statusBarHelper->Release();
    GiveBack(_statusBarHelper);
    StatusInfo = nullptr;
}

void StatusController::Follow() {
    const Engine::Camera* camera = StatusInfo ? Engine::RenderSystem::Current().MainCamera() : nullptr;
    if (!camera) return;
    const Engine::Vec3 anchor =
        BelowShares(*camera, StatusInfo->StatusAnchor().Position(), Object().Parent()->Position());
    const Engine::Vec3 forward = camera->Object().Forward();
    Object().SetPosition(anchor);
    Object().SetRotation(Engine::LookRotation(forward * glm::dot(anchor - camera->Object().Position(), forward)));
}

}  // namespace Tavro::Gameplay::Halvane
