/*
 * Each frame, while bound to an owner, moves the shown pose part of the way to a target pose. The
 * setters only store targets; the update combines them with the owner's offsets through
 * SyncPosition and SyncRotation and writes the result to Position and Rotation. Init must come
 * first, and after Release the pose stands still at the origin.
 */
#include "battle/views/motion/move_controller.h"

#include <algorithm>

#include "engine/core/type_registry.h"
#include "foundation/clock.h"

namespace Tavro::Gameplay::Halvane {

void MoveController::Describe(Engine::Type<MoveController>& type) {
    using Self = MoveController;
    type.Fields(TAVRO_MEMBERS(Self, IsLockPosition, IsLockRoatation, _isSlerpPosition, _distanceLerpRate,
                              _minDistanceDelta, _maxDistanceDelta, _isSlerpRotation, _degreeSlerpRate, _minDegreeDelta,
                              _maxDegreesDelta));
}

void MoveController::Init(IMoveInitable& moveable) {
    Moveable = &moveable;
    // Shown, reported and locked pose start out equal, so the object doesn't slide in from where
    // it last stood. An offset other than zero is still closed gradually, from the first update
    // on.
    StandAt(moveable.BasePosition(), moveable.BaseRotation());
    OffsetPosition = moveable.OffsetPosition();
    OffsetRotation = moveable.OffsetRotation();
}

void MoveController::Release() {
    Moveable = nullptr;
    OffsetPosition = Vec3(0);
    OffsetRotation = Quat(1, 0, 0, 0);
    StandAt(OffsetPosition, OffsetRotation);
}

void MoveController::StandAt(const Vec3& position, const Quat& rotation) {
    LockPosition = MovePosition = Position = position;
    LockRotation = MoveRotation = Rotation = rotation;
}

bool MoveController::CheckUpdatePosition(const Vec3& from, const Vec3& to) const {
    return glm::distance(from, to) > _minDistanceDelta;
}

bool MoveController::CheckUpdateRotation(const Quat& from, const Quat& to) const {
    return Engine::AngleBetween(from, to) > _minDegreeDelta;
}

void MoveController::SetMovePosition(const Vec3& position) {
    if (CheckUpdatePosition(Position, position)) MovePosition = position;
}

void MoveController::SetMoveRotation(const Quat& rotation) {
    if (CheckUpdateRotation(Rotation, rotation)) MoveRotation = rotation;
}

void MoveController::SetLockPosition(const Vec3& position) {
    if (CheckUpdatePosition(Position, position)) LockPosition = position;
}

void MoveController::SetLockRotation(const Quat& rotation) {
    if (CheckUpdateRotation(Rotation, rotation)) LockRotation = rotation;
}

void MoveController::OnUpdate() {
    if (!IsReady()) return;
    OffsetPosition = Moveable->OffsetPosition();
    OffsetRotation = Moveable->OffsetRotation();

    constexpr float tickSeconds = 0.1f;
    // At 100 frames a second the share is 0.01 / 0.1 = 0.1 of the gap; at 50 it would be 0.2,
    // which the default rate of 0.16 caps.
    const float shareOfTick = Foundation::Clock::Current().DeltaTime() / tickSeconds;
    // Within the dead zone nothing is written, so the pose comes to rest slightly short of the
    // target instead of snapping to it.
    if (IsSyncingPosition()) {
        Position = _isSlerpPosition ? Engine::Lerp(Position, SyncPosition(), std::min(shareOfTick, _distanceLerpRate))
                                    : Engine::MoveTowards(Position, SyncPosition(), _maxDistanceDelta);
    }
    if (IsSyncingRotation()) {
        Rotation = _isSlerpRotation ? Engine::Slerp(Rotation, SyncRotation(), std::min(shareOfTick, _degreeSlerpRate))
                                    : Engine::RotateTowards(Rotation, SyncRotation(), _maxDegreesDelta);
    }
}

}  // namespace Tavro::Gameplay::Halvane
