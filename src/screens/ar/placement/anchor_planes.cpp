/*
 * Places the AR field on a detected plane and keeps its turn, scale and plane visuals up to date.
 * OnEnable runs OnCreate again, so the first pass makes the start placement and later ones restore
 * the pose that OnDisable stored without its turn. Each frame passes touches to the base class
 * unless the interface is under the pointer, then takes over new and changed planes. Widgets and
 * named commands change the scale through Rescale and the turn through Turn. A drag leaves _rot
 * behind, so it is brought in line with the object before the pose is stored or the heading
 * measured.
 */
#include "screens/ar/placement/anchor_planes.h"

#include <algorithm>
#include <cmath>

#include "engine/canvas/button.h"
#include "engine/canvas/input_field.h"
#include "engine/canvas/toggle.h"
#include "engine/input/event_system.h"
#include "foundation/text.h"
#include "screens/ar/ar_ability.h"
#include "screens/ar/rig/ar_canvas.h"
#include "screens/ar/rig/ar_initializer.h"
#include "screens/ar/tracking/tracking_components.h"

namespace Tavro::Gameplay::AR {

using Engine::Quat;
using Engine::Vec3;
using Anchoring = ARFixCenterWithAnchorPlanes;

namespace {

/// Half the width of what is fitted to a plane.
float ReferenceHalfWidth() {
    for (const auto* mesh : Engine::Game::Current().Scenes.FindAll<Engine::MeshRenderer>()) {
        if (mesh->Object().Name() == "PropL_MagmaA_ms1") return mesh->WorldBounds().Extents.x;
    }
    return 1;
}

Quat HalfTurn() { return Engine::AngleAxis(180, {0, 1, 0}); }

}  // namespace

void Anchoring::Describe(Engine::Type<Anchoring>& type) {
    type.Inherit<ARFixCenterBase>();
    type.Fields(TAVRO_MEMBERS(Anchoring, m_planePrefab, _ARMgr));
    type.Operation("FakeCalibration", &Anchoring::FakeCalibration);
    type.Operation("SetUnitScaleRate", &Anchoring::SetUnitScaleRate).Operation("RotateAngle", &Anchoring::RotateAngle);
}

// ---- Life

void Anchoring::OnCreate() {
    if (!_ARMgr) _ARMgr = Object().Get<ARManager>();
    // OnDisable clears _camera, so each enabling looks up the camera and its widgets again.
    if (!_camera && _ARMgr) {
        _camera = _ARMgr->ARCamera();
        _camOrCamRoot = _ARMgr->MoveTrans();
        if (const ARInitializer* initializer = _ARMgr->ARInit()) {
            _cameraScene = initializer->ARCameraScene();
            ListenTo(*initializer);
        }
    }
    // Leaves _hasInitial untouched without a rig, so a later enabling can still make the start
    // placement.
    if (!RigRoot()) return;
    if (std::exchange(_hasInitial, true)) {
        SetFixPosAndRot(FixPosition, FixRotation);
    } else {
        MakeStartPlacement();
    }
    ARFixCenterBase::OnCreate();
}

void Anchoring::ListenTo(const ARInitializer& widgets) {
    // It may meet the same widgets again, and a half turn that is heard twice is none.
    const auto listen = [this](auto& event, auto handler) {
        event.Remove(this, handler);
        event.Add(this, handler);
    };
    if (auto* field = widgets.ScaleRateText()) listen(field->OnEndEdit, &Anchoring::SetUnitScaleRateText);
    if (auto* toggle = widgets.FixCenter()) {
        listen(toggle->OnValueChanged, &Anchoring::SetFixCenterActive);
        listen(toggle->OnValueChanged, &Anchoring::SetClearMaterial);
    }
    auto* usesCenter = widgets.UseAnchorCenter();
    // Listening tells only of later changes, so the present state is applied by hand; a missing
    // toggle counts as off.
    SetFixCenterUsingAnchorCenter(usesCenter && usesCenter->IsOn());
    if (usesCenter) listen(usesCenter->OnValueChanged, &Anchoring::SetFixCenterUsingAnchorCenter);
    if (auto* button = widgets.RotateAroudButton()) listen(button->OnClick, &Anchoring::RotateAround);
}

void Anchoring::MakeStartPlacement() {
    const ARInitializer* initializer = _ARMgr ? _ARMgr->ARInit() : nullptr;
    if (initializer && initializer->FixCenter()) initializer->FixCenter()->SetIsOn(IsFixCenterActive());
    if (!m_planeAnchorParent) m_planeAnchorParent = Engine::SceneObject::Create("AnchorParent", &Object());
    UpdatePlaneScale();
    // Plain Add is enough here, as _hasInitial lets this method run once until the object is
    // destroyed.
    Engine::Game::Current().Scenes.OnUnloaded.Add(this, &Anchoring::BeforeSceneChanged);
    _onBeganEvent.Add(this, &Anchoring::OnTouchPlane);
    _onMovedEvent.Add(this, [this](const Vec3&, const Quat&) {
        if (ARSeat::IsAtFarEnd()) Turn(HalfTurn());
    });
    // Until it is placed, the field hangs far overhead, out of sight.
    SetFixPosAndRot(RigRoot()->Position() * Vec3(1, -100, 1), Quat(1, 0, 0, 0));
}

void Anchoring::ResetChain() {
    if (!_camera) return;
    // Stops below this object, whose own pose is the placement and must not be reset.
    for (Engine::SceneObject* link = &_camera->Object(); link && link != &Object(); link = link->Parent())
        ResetLocalPose(*link);
}

void Anchoring::OnEnable() {
    OnCreate();
    ResetChain();
    Rescale(_initUnitScaleRate);
    // Can raise the flag but not lower it: a calibration already recorded is kept even with an
    // empty cache.
    if (!ARAbility::HasCalibrate()) ARAbility::SetHasCalibrate(!_positionCache.empty());
}

void Anchoring::OnDisable() {
    _camera = nullptr;
    _camOrCamRoot = nullptr;
    _rot = TurnNow();  // or the next enable would apply the turn of a drag twice to the place
    // With a turn of 180 degrees about y and the object at (2, 0, 0), the stored position is (-2,
    // 0, 0).
    FixPosition = glm::inverse(_rot) * Object().Position();
    FixRotation = glm::inverse(_rot) * Object().Rotation();
    Object().SetPosition(Vec3(0));
    Object().SetRotation(Quat(1, 0, 0, 0));
    ClearPlane();
}

void Anchoring::OnDestroy() {
    _hasInitial = false;
    ClearPlane();
    // The flag lives in the settings and would otherwise outlast the field.
    ARAbility::SetHasCalibrate(false);
}

void Anchoring::BeforeSceneChanged(const std::string& scene) {
    // 100 / (100 / 3000) is 2999.9998 in single precision.
    if (scene == _cameraScene) _initUnitScaleRate = std::trunc(ARUtility::GetScaleNow() + 0.001f);
}

void Anchoring::OnUpdate() {
    if (!CheckGuiRaycastObjects()) HandleTouches();
    const Tracking::Frame& frame = Tracking::ITrackingService::Current().CurrentFrame();
    // New planes come first, so an update of one in the same frame finds its visual.
    for (const Plane& plane : frame.NewPlanes)
        AddAnchor(plane);
    for (const Plane& plane : frame.UpdatedPlanes)
        UpdateAnchor(plane);
    UpdatePlaneScale();
}

void Anchoring::HandleTouches() {
    const auto& touches = Engine::Input::Current().Touches();
    const bool isPinch = touches.size() >= 2;
    const bool isDrag = !touches.empty() && touches[0].Phase == Engine::TouchPhase::Moved;
    // Each gesture needs its own switch: two fingers with the first one moving need both, while a
    // single resting finger passes with neither.
    if ((!isPinch || ARInitializer::UseTouchZoom()) && (!isDrag || ARInitializer::UseTouchRotate()))
        ARFixCenterBase::OnUpdate();
}

bool Anchoring::CheckGuiRaycastObjects() const {
    const ARInitializer* initializer = _ARMgr ? _ARMgr->ARInit() : nullptr;
    const Engine::SceneObject* canvas = initializer ? initializer->ARCanvas() : nullptr;
    if (!canvas) return false;
    const auto hits = Engine::EventSystem::Current().Cast(Engine::Input::Current().PointerPosition());
    // A dialog stands in a scene of its own, and covers the room all the same.
    return std::ranges::any_of(hits, [&](const auto& hit) {
        return hit.Object && (hit.CameraDepth == hit.Overlay || hit.Object->IsDescendantOf(canvas));
    });
}

// ---- Commands

void Anchoring::OnTouchPlane(const Vec3&, const Quat&) { ARAbility::SetHasCalibrate(true); }

void Anchoring::FakeCalibration() {
    if (!_camera) return;
    ARAbility::SetHasCalibrate(true);
    // Only the height of the near plane's offset is used: looking down with a forward y of -0.5
    // and a near distance of 0.1 raises the position by 0.05.
    const Vec3 down(0, _camera->Object().Forward().y * _camera->Near, 0);
    FixPosition = BasePosition - (RigRoot()->LocalPosition() + down);
    // Names the base version, so the lean correction and the far seat's half turn of this class
    // are left out.
    ARFixCenterBase::CheckCameraRotNow();
    Place(_rot);
}

bool Anchoring::Rescale(float displayScale) {
    if (!std::isfinite(displayScale) || displayScale <= 0) return false;
    ChangeScale(ARUtility::UnitScaleBase / displayScale, Vec3(0));
    UpdatePlaneScale();
    return true;
}

void Anchoring::SetUnitScaleRate(float value) { Rescale(value); }

void Anchoring::SetUnitScaleRateText(const std::string& text) {
    float number = 0;
    // A typed scale is also what the next enabling starts from; SetUnitScaleRate leaves that value
    // alone.
    if (Foundation::ParseNumber(text, number) && Rescale(number)) _initUnitScaleRate = number;
}

void Anchoring::RotateAngle(float angle) {
    const Quat turn = Engine::AngleAxis(angle, {0, 1, 0});
    _rot = turn * _rot;
    Turn(turn);
}

void Anchoring::Turn(const Quat& turn) {
    // Turning the position too swings the object around the origin: (1, 0, 0) by 180 degrees about
    // y becomes (-1, 0, 0).
    Object().SetPosition(turn * Object().Position());
    Object().SetRotation(turn * Object().Rotation());
}

Vec3 Anchoring::GetCenter(const Tracking::Trackable* identifier) {
    const auto* plane = dynamic_cast<const Tracking::Plane*>(identifier);
    if (!plane) return BasePosition;
    const Vec3& centre = plane->CenterPose.Position;
    BaseScaleRate = 1;  // a pinch may have left another
    // A wider plane gives a smaller value: a reference of 5 and an extent of 2 give 5 / 0.2 = 25.
    ChangeScale(ReferenceHalfWidth() / (plane->ExtentX * 0.1f), centre * ARUtility::UnitScale());
    return centre * ARUtility::UnitScale();  // which is the new one
}

void Anchoring::CheckCameraRotNow() {
    _rot = TurnNow();  // the heading is measured from it
    ARFixCenterBase::CheckCameraRotNow();
    if (_centerCalibration || !RigRoot()) return;
    const Vec3 up(0, 1, 0), right(1, 0, 0);
    const Vec3 lean = Engine::ProjectOnPlane(RigRoot()->Up(), up);
    if (glm::length(lean) >= 1e-4f) {  // a device that is held upright leans nowhere
        // Turns the lean onto the heading: a heading at 30 degrees and a lean at 10 need 20.
        // Across the seam, 170 less -170 gives 340, the same turn as -20.
        const float angle = Engine::SignedAngle(right, Heading(), up) - Engine::SignedAngle(right, lean, up);
        _rot = Engine::AngleAxis(angle, up) * _rot;
    }
    if (ARSeat::IsAtFarEnd()) _rot = HalfTurn() * _rot;
}

void Anchoring::SetClearMaterial(bool isCalibrating) {
    if (_camera && _ARMgr) StartRoutine(ExchangeFeed(_camera, isCalibrating));
}

Engine::Routine Anchoring::ExchangeFeed(Engine::Ref<Engine::Camera> camera, bool isCalibrating) {
    const auto feeds = [&] { return camera->Object().GetAll<Tracking::CameraFeed>(); };
    // Waits until some feed is attached. The routine holds a camera reference of its own, because
    // OnDisable may clear _camera meanwhile, and tests it on each round.
    while (camera && std::ranges::none_of(feeds(), &Tracking::CameraFeed::IsAttached))
        co_await Engine::PhysicsStep();
    if (!camera) co_return;
    for (Tracking::CameraFeed* feed : feeds())
        Engine::SceneObject::DestroyNow(feed);
    _ARMgr->AddCameraFeed(*camera, isCalibrating);
}

// A drag turns the object, but not _rot.
Quat Anchoring::TurnNow() const { return Object().Rotation() * glm::inverse(BaseRotation); }

// ---- Planes

void Anchoring::AddAnchor(const Plane& plane) {
    // A plane that is reported as new twice gets its old visual destroyed rather than left behind.
    RemoveAnchor(plane);
    Engine::SceneObject* visual = ARUtility::CreatePlaneInScene(*plane, m_planePrefab, m_planeAnchorParent.Get());
    if (!visual->Parent()) visual->KeepAcrossScenes();  // otherwise it is kept with the manager
    _planeAnchorMap[plane] = visual;
    ARInitializer::SetPlaneCounts(static_cast<int>(_planeAnchorMap.size()));
}

void Anchoring::UpdateAnchor(const Plane& plane) {
    if (const auto known = _planeAnchorMap.find(plane); known != _planeAnchorMap.end() && known->second)
        ARUtility::UpdatePlaneWithAnchorTransform(*known->second, *plane);
}

void Anchoring::RemoveAnchor(const Plane& plane) {
    const auto known = _planeAnchorMap.extract(plane);
    if (!known) return;
    if (known.mapped()) known.mapped()->Destroy();
    ARInitializer::SetPlaneCounts(static_cast<int>(_planeAnchorMap.size()));
}

void Anchoring::ClearPlane() {
    // Passes a copy of the key, because RemoveAnchor takes out the very entry that owns it.
    while (!_planeAnchorMap.empty())
        RemoveAnchor(Plane(_planeAnchorMap.begin()->first));
}

void Anchoring::UpdatePlaneScale() {
    if (m_planeAnchorParent) m_planeAnchorParent->SetLocalScale(ARMatrixOps::GetScale());
}

}  // namespace Tavro::Gameplay::AR
