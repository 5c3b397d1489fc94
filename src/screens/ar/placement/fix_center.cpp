/*
 * Turns touches into the pose of the object that the camera rig hangs below, so the field seems to
 * move in the room while it stays put in the battle. In each frame the first finger places or
 * turns, and a second one scales. The hits that ARManager finds go through _positionCache into
 * FixPosition, and Place writes the pose from that. OnCreate has to hang the rig below this object
 * first. A tap places with _rot, while a drag changes only the object's own rotation.
 */
#include "screens/ar/placement/fix_center.h"

#include <algorithm>
#include <cmath>

#include "engine/device/device.h"
#include "engine/input/input.h"
#include "screens/ar/calibration/calibration_setting.h"

namespace Tavro::Gameplay::AR {

using Engine::Quat;
using Engine::TouchPhase;
using Engine::Vec3;

namespace {

// Held by the game and not by a component, so every instance reads and sets the same switch, which
// starts off.
struct FixCenterSwitch {
    bool IsActive = false;
};

}  // namespace

void ARFixCenterBase::Describe(Engine::Type<ARFixCenterBase>& type) {
    using Self = ARFixCenterBase;
    type.Fields(TAVRO_MEMBERS(Self, _camera, _camOrCamRoot, _centerCalibration));
    type.Operation("SetFixCenterActive", &Self::SetFixCenterActive);
}

bool ARFixCenterBase::IsFixCenterActive() { return Engine::Game::Current().System<FixCenterSwitch>().IsActive; }

void ARFixCenterBase::SetFixCenterActive(bool isActive) {
    Engine::Game::Current().System<FixCenterSwitch>().IsActive = isActive;
}

Engine::SceneObject* ARFixCenterBase::RigRoot() const {
    return _camOrCamRoot ? _camOrCamRoot.Get() : _camera ? &_camera->Object() : nullptr;
}

void ARFixCenterBase::OnCreate() {
    if (!_camera) return Engine::Console::Current().Error("[ARFixCenterBase.Awake] Camera is null!");
    BasePosition = Vec3(0);
    BaseRotation = Quat(1, 0, 0, 0);
    // From here on the rig inherits each pose that Place writes; without this the touches would
    // not change the view.
    RigRoot()->SetParent(&Object());
}

// ---- Touches

void ARFixCenterBase::OnUpdate() {
    const auto& touches = Engine::Input::Current().Touches();
    if (!_camera || !IsFixCenterActive() || touches.empty()) return;
    const Engine::Touch first = touches[0];
    if (touches.size() >= 2) {
        const Engine::Touch& second = touches[1];
        const float distance = glm::distance(first.Position, second.Position);
        if (second.Phase == TouchPhase::Ended) _isDoubleTouchHit = false;
        if (second.Phase == TouchPhase::Moved) Pinch((first.Position + second.Position) * 0.5f, distance);
        if (second.Phase == TouchPhase::Began) BeginPinch(distance);
    }
    if (first.Phase == TouchPhase::Began) PlaceAt(first.Position);
    if (first.Phase == TouchPhase::Moved) TurnTo(first.Position);
    // The ended event goes out even when the finger never hit a plane.
    if (first.Phase == TouchPhase::Ended) {
        _isSingleTouchHit = false;
        Tell(_onEndedEvent);
    }
}

// The cache is emptied first, so a caller may take its front only after this has returned true.
bool ARFixCenterBase::FindHits(const Engine::Vec2& pixel, Tracking::HitKind kind) {
    _positionCache.clear();
    return ARManager::TryGetPositionsByScreenPoint(_positionCache, pixel.x, pixel.y, kind);
}

void ARFixCenterBase::PlaceAt(const Engine::Vec2& pixel) {
    if (!FindHits(pixel, Tracking::WithinPolygon)) return;
    const AnchorData& hit = _positionCache.front();
    // With BasePosition at zero, a hit at (2, 0, 4) gives (-2, 0, -4), which Place then turns by
    // _rot.
    FixPosition = BasePosition - (_centerCalibration ? GetCenter(hit.anchorid.get()) : hit.hitpos);
    CheckCameraRotNow();
    Place(_rot);
    _isSingleTouchHit = true;
    Tell(_onBeganEvent);
}

void ARFixCenterBase::TurnTo(const Engine::Vec2& pixel) {
    if (!_isSingleTouchHit || !FindHits(pixel, Tracking::OnInfinitePlane)) return;
    for (const AnchorData& hit : _positionCache) {
        // Only the plane that the field lies on counts.
        const Vec3 offset = FixPosition + hit.hitpos;
        if (glm::length(offset) <= 1 || std::abs(glm::normalize(offset).y) >= 1e-37f) continue;
        // The inverse brings the dragged point onto the battle's forward axis: an offset 30
        // degrees away from it gives a turn of -30.
        Place(glm::inverse(Engine::LookRotation(offset)));
        return Tell(_onMovedEvent);
    }
}

void ARFixCenterBase::BeginPinch(float distance) {
    BaseScaleRate = ARUtility::UnitScaleRate();
    FixScaleRate = distance;
    _isDoubleTouchHit = true;
}

// Fingers that spread from 200 to 400 pixels give the factor 0.5, which halves the rate and makes
// the field look larger.
void ARFixCenterBase::Pinch(const Engine::Vec2& middle, float distance) {
    if (_isDoubleTouchHit && distance > 0 && FindHits(middle, Tracking::WithinPolygon))
        ChangeScale(FixScaleRate / distance, _positionCache.front().hitpos);
}

// ---- The placement

void ARFixCenterBase::Place(const Quat& rotation) {
    Object().SetPosition(rotation * FixPosition);
    Object().SetRotation(rotation * BaseRotation);
}

void ARFixCenterBase::ChangeScale(float scale, Vec3 hitpos) {
    if (hitpos == Vec3(0)) {
        BaseScaleRate = 1;
        hitpos = -FixPosition;
    }
    const float before = ARUtility::UnitScaleRate();
    ARUtility::SetUnitScaleRate(std::min(BaseScaleRate * scale, 1 / ARCalibrationSetting::Instance().MinScaleRate));
    // Tracked positions grow with the rate, so the point is scaled along: from rate 100 to 50, (2,
    // 0, 4) becomes (1, 0, 2). The rate is read back because the cap may have lowered it.
    FixPosition = BasePosition - hitpos * (ARUtility::UnitScaleRate() / before);
    // The object's own forward keeps the turn of an earlier drag, which _rot does not hold.
    Place(Engine::LookRotation(Object().Forward()));
}

void ARFixCenterBase::SetFixPosAndRot(const Vec3& position, const Quat& rotation) {
    using enum Engine::ScreenOrientation;
    FixPosition = position;
    FixRotation = rotation;
    const auto orientation = Engine::Device::Current().Orientation();
    const bool isLandscape = orientation == LandscapeLeft || orientation == LandscapeRight;
    // The old orientation's share comes off before the new one goes on, so repeated calls in one
    // orientation do not add up quarter turns.
    _rot = glm::inverse(_rotOrient) * _rot;
    _rotOrient = Engine::FromEuler({0, isLandscape ? -90 : 0, 0});
    _rot = _rotOrient * _rot;
    Object().SetPosition(_rot * FixPosition);
    Object().SetRotation(_rot * FixRotation);
}

Vec3 ARFixCenterBase::Heading() const {
    const Engine::SceneObject* rig = RigRoot();
    if (!rig) return {0, 0, 1};
    // A rig that looks straight down has a forward with no level part to project. Its up axis is
    // then nearly level, within about 6 degrees at 0.1, and gives the heading instead.
    const bool isHeldFlat = std::abs(rig->Up().y) < 0.1f;
    return Engine::ProjectOnPlane(isHeldFlat ? rig->Up() : rig->Forward(), {0, 1, 0});
}

void ARFixCenterBase::CheckCameraRotNow() {
    // With no orientation share, a rig headed 30 degrees off gets -30 put before _rot, and so
    // looks along the field once Place has run. When centring on a plane, _rot stays untouched.
    if (!_centerCalibration) _rot = glm::inverse(glm::inverse(_rotOrient) * Engine::LookRotation(Heading())) * _rot;
}

}  // namespace Tavro::Gameplay::AR
