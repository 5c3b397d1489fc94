/*
 * Sets up the battle's cameras when the scene starts and then keeps the field's width in view. The
 * switcher turns mode, side and AR into one camera type; the manager fetches that type's settings
 * from the config, hands them to its two controllers and places the rig. Afterwards the dolly
 * corrects its distance in each late update, from the angle and shape that its camera has at that
 * moment.
 */
#include "battle/views/camera/camera_rig.h"

#include <algorithm>
#include <cmath>

#include "battle/session/battle_agent.h"
#include "battle/views/viewpoint.h"
#include "engine/render/render_system.h"
#include "flow/machine/game_flow.h"

namespace Tavro::Gameplay::Halvane {

namespace {

constexpr float TallScreenRatio = 2, TallScreenFieldOfView = 55;

/// How wide a camera sees at a distance of 1, up to a factor.
float WidthSeen(float fieldOfView, float aspect) { return std::tan(glm::radians(fieldOfView) / 2) * aspect; }

}  // namespace

Engine::Camera* CameraController::Camera() const { return _camera ? _camera.Get() : Object().Get<Engine::Camera>(); }

void CameraController::Init(const CameraInitData& initable) {
    InitData = initable;
    InitCamera();
}

void CameraController::InitCamera() {
    Engine::Camera* camera = Camera();
    // The settings stay stored when there is no camera, so a later call can still apply them.
    // After Release there are none, and the call changes nothing.
    if (!InitData || !camera) return;
    const Engine::Vec2 screen = Engine::RenderSystem::Current().Size();
    camera->Clear = InitData->ClearFlag;
    camera->Background = InitData->Background;
    camera->CullingMask = InitData->CullingMask.Bits;
    // The ratio is height to width: 1080 by 2400 gives 2.22 and so 55 degrees, 1080 by 1920 gives
    // 1.78 and keeps the configured angle.
    camera->FieldOfView = screen.y / screen.x >= TallScreenRatio ? TallScreenFieldOfView : InitData->FieldOfView;
    camera->Near = InitData->NearClipPlane;
    camera->Far = InitData->FarClipPlane;
    camera->Depth = InitData->Depth;
}

void CameraManager::Describe(Engine::Type<CameraManager>& type) {
    type.Required(TAVRO_MEMBERS(CameraManager, _camera, _cameraUI));
}

void CameraManager::InitCamera(CameraType type) {
    const auto [initData, initDataUI, pose] = CameraConfig::Instance().GetData(type);
    _camera->Init(initData);
    _cameraUI->Init(initDataUI);
    // This must follow Init, which overwrites the whole mask. The layer is taken out in AR and
    // added otherwise; without a flow controller the mask stays as configured.
    if (Engine::Camera* camera = _camera->Camera(); camera && GameFlow::Controller()) {
        const std::string layer[] = {"ARSpecific"};
        const uint32_t notInAR = Engine::LayerMask::Of(layer).Bits;
        camera->CullingMask = IsSeenInAR() ? camera->CullingMask & ~notInAR : camera->CullingMask | notInAR;
    }
    Object().SetPosition(pose.Position);
    Object().SetRotation(Engine::FromEuler(pose.Rotation));
}

void GameCameraSwitcher::Describe(Engine::Type<GameCameraSwitcher>& type) {
    type.Fields(TAVRO_MEMBERS(GameCameraSwitcher, _cameraManager));
}

CameraManager* GameCameraSwitcher::CameraManager() const {
    return _cameraManager ? _cameraManager.Get() : Object().Get<Halvane::CameraManager>();
}

void GameCameraSwitcher::OnStart() {
    if (auto* manager = CameraManager()) manager->InitCamera(GetCameraType());
}

CameraType GameCameraSwitcher::GetCameraType() {
    const auto& agent = HVBattleAgent::Instance();
    // The four types of a mode follow each other: both sides, and both again in AR.
    const auto from = [&](CameraType first) {
        const int32_t side = agent.PlayerCamp() == HVCamp::Player1 ? 0 : 1;
        // A camp other than Player1 counts as the second side. Observing from there in AR gives 4
        // + 1 + 2 = 7, ObserverPlayer2AR, so the enum's order matters.
        return static_cast<CameraType>(static_cast<int32_t>(first) + side + (IsARSupported() && IsSeenInAR() ? 2 : 0));
    };
    switch (agent.Mode) {
        case GameplayMode::Battle:
        case GameplayMode::Reinit:
        case GameplayMode::Arcade: return from(CameraType::BattlePlayer1);
        case GameplayMode::Observer: return from(CameraType::ObserverPlayer1);
        case GameplayMode::Replay: return from(CameraType::ReplayPlayer1);
    }
    return CameraType::BattlePlayer1;
}

void CameraDolly::Describe(Engine::Type<CameraDolly>& type) {
    type.Required(TAVRO_MEMBERS(CameraDolly, _camera));
    type.Fields(TAVRO_MEMBERS(CameraDolly, _fieldOfView, _aspect, _distance));
}

void CameraDolly::OnLateUpdate() {
    const float seen = _camera ? WidthSeen(_camera->FieldOfView, std::min(_camera->Aspect(), _aspect)) : 0;
    // At the composed angle, a screen of aspect 0.5 against an _aspect of 1 sees half the width,
    // so forward is _distance * (1 - 2): the node backs off by one distance and sees the full
    // width again. Without a camera, or in AR, it returns to 0.
    const float forward = seen > 0 && !IsSeenInAR() ? _distance * (1 - WidthSeen(_fieldOfView, _aspect) / seen) : 0;
    if (forward != Object().LocalPosition().z) Object().SetLocalPosition({0, 0, forward});
}

}  // namespace Tavro::Gameplay::Halvane
