#include "battle/views/status/status_controller.h"

#include "battle/session/modes/base_adapter.h"
#include "battle/views/status/status_bar.h"
#include "engine/canvas/canvas.h"
#include "engine/core/type_registry.h"
#include "engine/render/camera.h"
#include "engine/render/render_system.h"

namespace Tavro::Gameplay::Halvane {

void StatusController::Describe(Engine::Type<StatusController>& type) {
    type.Required("_canvas", &StatusController::_canvas);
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
    const Engine::Vec3 anchor = StatusInfo->StatusAnchor().Position(), forward = camera->Object().Forward();
    Object().SetPosition(anchor);
    Object().SetRotation(Engine::LookRotation(forward * glm::dot(anchor - camera->Object().Position(), forward)));
}

}  // namespace Tavro::Gameplay::Halvane
