#pragma once

#include "engine/core/component.h"
#include "engine/core/math.h"

namespace Tavro::Gameplay::Halvane {

/// What a moving view tells its move controller.
class IMoveInitable {
public:
    virtual ~IMoveInitable() = default;
    // The pose at its spawn, in the world.
    virtual Engine::Vec3 BasePosition() const = 0;
    virtual Engine::Quat BaseRotation() const = 0;
    // Laid over what is reported; read in every frame.
    virtual Engine::Vec3 OffsetPosition() const = 0;
    virtual Engine::Quat OffsetRotation() const = 0;
};

/// Smooths the positions that the simulation reports ten times a second: each frame closes a part of the gap between
/// what is shown and the latest target, down to a dead zone. It only computes; its owner takes the pose.
class MoveController : public Engine::Component {
public:
    using Vec3 = Engine::Vec3;
    using Quat = Engine::Quat;

    /// The lock values are the target instead of the reported ones.
    bool IsLockPosition = false, IsLockRoatation = false;
    /// What is shown.
    Vec3 Position{0};
    Quat Rotation{1, 0, 0, 0};
    Vec3 MovePosition{0}, OffsetPosition{0}, LockPosition{0};
    Quat MoveRotation{1, 0, 0, 0}, OffsetRotation{1, 0, 0, 0}, LockRotation{1, 0, 0, 0};
    Engine::Ref<IMoveInitable> Moveable;

    /// Starts at the owner's spawn pose.
    void Init(IMoveInitable& moveable);
    void Release();
    bool IsReady() const { return static_cast<bool>(Moveable); }

    // A value within the dead zone around what is shown leaves the former target in force.
    void SetMovePosition(const Vec3& position);
    void SetMoveRotation(const Quat& rotation);
    void SetLockPosition(const Vec3& position);
    void SetLockRotation(const Quat& rotation);

    Vec3 SyncPosition() const { return IsLockPosition ? LockPosition : OffsetPosition + MovePosition; }
    Quat SyncRotation() const { return IsLockRoatation ? LockRotation : OffsetRotation * MoveRotation; }
    bool IsSyncingPosition() const { return CheckUpdatePosition(Position, SyncPosition()); }
    bool IsSyncingRotation() const { return CheckUpdateRotation(Rotation, SyncRotation()); }
    bool CheckUpdatePosition(const Vec3& from, const Vec3& to) const;
    bool CheckUpdateRotation(const Quat& from, const Quat& to) const;

    static void Describe(Engine::Type<MoveController>& type);

private:
    void OnUpdate() override;
    void StandAt(const Vec3& position, const Quat& rotation);

    // By a share of the gap each frame, or else by a fixed step.
    bool _isSlerpPosition = true, _isSlerpRotation = true;
    float _distanceLerpRate = 0.16f, _degreeSlerpRate = 0.16f;
    float _maxDistanceDelta = 0.1f, _maxDegreesDelta = 10;
    // The dead zones.
    float _minDistanceDelta = 0.01f, _minDegreeDelta = 1;
};

}  // namespace Tavro::Gameplay::Halvane
