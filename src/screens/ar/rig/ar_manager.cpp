/*
 * Ties the camera of the current scene's ARInitializer to the tracked pose of the device. Enabling
 * adopts the scene's rig, gives its camera a feed, enables the other components on the object and
 * switches the session on; updates then write the pose to the root of the rig. Disabling stores
 * that pose in ManagerMemory, where a later start picks it up. If the session isn't supported, the
 * manager gives AR up and destroys itself, except in debug mode.
 */
#include "screens/ar/rig/ar_manager.h"

#include "flow/machine/game_flow.h"
#include "screens/ar/ar_ability.h"
#include "screens/ar/placement/fix_center.h"
#include "screens/ar/rig/ar_initializer.h"
#include "screens/ar/session/ar_session.h"
#include "screens/ar/tracking/tracking_components.h"
#include "ui/canvases/canvas_components.h"

namespace Tavro::Gameplay::AR {

namespace {

/// What outlives a manager.
struct ManagerMemory {
    std::vector<Tracking::Hit> _resultsShareCache;
    // ARPause writes both of these and ARStart reads them; the position is already in the battle's
    // units. Before the first pause they stand for the origin without a turn.
    Engine::Vec3 m_moveTransPos{0};
    Engine::Quat m_moveTransRot{1, 0, 0, 0};
};

ManagerMemory& Memory() { return Engine::Game::Current().System<ManagerMemory>(); }

bool IsSessionActive() {
    const auto* session = ARWorldTrackingSession::Instance();
    return session && session->IsSessionActive();
}

void SetSessionActive(bool isActive) {
    if (auto* session = ARWorldTrackingSession::Instance()) session->SetSessionActive(isActive);
}

}  // namespace

void ARManager::Describe(Engine::Type<ARManager>& type) {
    type.Fields(TAVRO_MEMBERS(ARManager, _camera, m_moveTrans, _clearMaterial, _clearMaterialFast, m_arinit));
}

ARInitializer* ARManager::ARInit() const { return m_arinit.Get(); }

void ARManager::OnCreate() {
    if (_camera) return;
    Singleton::OnCreate();
    ARAwake();
}

void ARManager::OnEnable() {
    // The initializer must be known before the others are enabled, since ARMask asks for it in its
    // own OnEnable.
    ARAwake();
    EnableOthers(true);
    ARStart();
}

void ARManager::OnDisable() {
    EnableOthers(false);
    // This stores the pose but doesn't switch the session off; OnDestroy does that.
    ARPause();
}

void ARManager::OnStart() {
    if (!_camera) ARStart();
}

void ARManager::OnDestroy() { SetSessionActive(false); }

void ARManager::EnableOthers(bool isEnabled) {
    for (Component* other : Object().GetAll<Component>()) {
        if (other != this) other->SetEnabled(isEnabled);
    }
}

void ARManager::Initialize() {
    ARInitializer* initializer = ARInitializer::Find();
    if (!initializer || m_arinit == initializer) return;
    // Set before the support check, because RestoreCameraSet reaches the scene's initializer
    // through this field.
    m_arinit = initializer;

    auto* session = ARWorldTrackingSession::Instance();
    if (!(session && session->IsSessionSupported()) && RestoreCameraSet()) return Object().Destroy();
    ARAbility::SetHasARFaculty(true);

    Engine::Camera* served = initializer->ARCamera();
    // A rig from an earlier scene is dropped unless the new camera hangs below it. Clearing
    // _camera lets the next block adopt the new one.
    if (m_moveTrans && !(served && served->Object().IsDescendantOf(m_moveTrans.Get()))) {
        _camera = nullptr;
        std::exchange(m_moveTrans, nullptr)->Destroy();
    }
    if (!_camera && served) {
        _camera = served;
        // The walk ends at the topmost ancestor. A camera without a parent leaves m_moveTrans
        // null, and ARStart then moves the camera's own object.
        for (Engine::SceneObject* above = served->Object().Parent(); above; above = above->Parent())
            m_moveTrans = above;
    }
    if (initializer->NeedsAmbient() && !Engine::Game::Current().Scenes.FindFirst<Tracking::AmbientLightEstimator>()) {
        if (const Engine::Light* light = initializer->MainLight())
            light->Object().AddComponent<Tracking::AmbientLightEstimator>();
    }
    if (!Object().Get<Halvane::KeepAcrossScenesComp>()) Object().AddComponent<Halvane::KeepAcrossScenesComp>();
}

void ARManager::ARAwake() {
    Initialize();
    if (!_camera) return Engine::Console::Current().Error("[ARManager.Awake] Camera is null!");
    if (!_camera->Object().Get<Tracking::CameraFeed>()) AddCameraFeed(*_camera, ARFixCenterBase::IsFixCenterActive());
}

void ARManager::AddCameraFeed(Engine::Camera& camera, bool isCalibrating) const {
    // A feed reads its material when it is enabled.
    camera.Object().SetActive(false);
    auto* feed = camera.Object().AddComponent<Tracking::CameraFeed>();
    feed->SetSharedMaterial(isCalibrating && _clearMaterialFast ? _clearMaterialFast : _clearMaterial);
    camera.Object().SetActive(true);
}

void ARManager::ARStart() {
    if (!_camera) return;
    if (!m_moveTrans) m_moveTrans = &_camera->Object();
    m_moveTrans->SetLocalPosition(Memory().m_moveTransPos);
    m_moveTrans->SetLocalRotation(Memory().m_moveTransRot);
    SetSessionActive(true);
}

void ARManager::ARPause() {
    if (!m_moveTrans) return;
    Memory().m_moveTransPos = m_moveTrans->LocalPosition();
    Memory().m_moveTransRot = m_moveTrans->LocalRotation();
}

void ARManager::ARUpdate() {
    if (!IsSessionActive() || !_camera || !m_moveTrans) return;
    // While the camera's object is inactive the rig stands still, and its present pose is stored
    // for the next start.
    if (!_camera->Object().IsActive()) return ARPause();
    const auto& service = Tracking::ITrackingService::Current();
    const Tracking::Pose& pose = service.CurrentFrame().CameraPose;
    // The tracked position is in metres: at a scale rate of 1, a pose 0.5 m from the origin puts
    // the rig 50 units away.
    m_moveTrans->SetLocalPosition(ARMatrixOps::GetPosition(pose));
    m_moveTrans->SetLocalRotation(ARMatrixOps::GetRotation(pose));
    // Each camera in the rig gets a projection for its own near and far distance, so further
    // cameras match the tracked one.
    for (Engine::Camera* camera : m_moveTrans->GetAllInChildren<Engine::Camera>())
        camera->SetProjection(service.Projection(camera->Near, camera->Far));
}

std::vector<Tracking::Hit>& ARManager::ResultsShareCache() { return Memory()._resultsShareCache; }

bool ARManager::TryGetResultsByScreenPoint(std::vector<Tracking::Hit>& results, float x, float y, uint8_t kinds) {
    // With the session off the service isn't asked, and the list stays as it was.
    return IsSessionActive() && Tracking::ITrackingService::Current().RayCast({x, y}, kinds, results);
}

bool ARManager::RestoreCameraSet() {
    if (ARInitializer::g_Debug()) return false;
    // The type of the cameras, the arena's floor and the units' tilt all go by the flow's switch.
    if (Engine::Animator* flow = Halvane::GameFlow::Controller()) flow->SetBool(Halvane::GameFlow::IsAR, false);
    // The method is static and may run without a manager; the flow's switch and the ability are
    // reset either way.
    if (const ARManager* manager = InstanceOrNull(); manager && manager->m_arinit)
        manager->m_arinit->RestoreCameraSet();
    ARAbility::SetHasARFaculty(false);
    return true;
}

}  // namespace Tavro::Gameplay::AR
