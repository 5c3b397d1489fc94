/*
 * Splits a motion's anchor into position, rotation and scale. Each part has an interface that
 * takes two ends and answers for a progress, and a component that adds a curve to it. Init
 * replaces the curve and the setters replace the ends, in either order; until then neutral
 * defaults answer. The combined player offers all three interfaces and passes the work to single
 * players on its object, which hold the curves and ends.
 */
#pragma once

#include "media/motions/motion_data.h"

namespace Tavro::Framework::MotionSystem {

/// Answers where a motion's anchor stands at a progress from 0 to 1. `rate` is the distance from start to end.
class BaseCurvePlayer : public Engine::Component {
public:
    /// Takes a copy of the curves.
    virtual void Init(const MotionData& motionData) = 0;
};

// Separate from the component base, so that a caller can use a single player or the combined one
// in the same way.
class IPositionCurve {
public:
    virtual ~IPositionCurve() = default;
    virtual void SetPositions(const Engine::Vec3& fromPosition, const Engine::Vec3& toPosition) = 0;
    virtual Engine::Vec3 GetPosition(float progress, float rate) = 0;
};

class IRotationCurve {
public:
    virtual ~IRotationCurve() = default;
    virtual void SetRotations(const Engine::Quat& fromRotation, const Engine::Quat& toRotation) = 0;
    // Not const, because the combined player stores its last facing while it answers.
    virtual Engine::Quat GetRotation(float progress, float rate) = 0;
};

class IScaleCurve {
public:
    // Virtual, so that deleting through the interface destroys the whole player.
    virtual ~IScaleCurve() = default;
    virtual void SetScales(const Engine::Vec3& fromScale, const Engine::Vec3& toScale) = 0;
    virtual Engine::Vec3 GetScale(float progress, float rate) = 0;
};

// Interpolates on a straight line and adds the curve's value as a sideways, upward or forward
// offset.
class PositionCurvePlayer : public BaseCurvePlayer, public IPositionCurve {
public:
    // The curve's value is added, so 0 leaves the straight line as it is.
    MotionCurve PositionCurve = MotionCurve::Constant(0, false);
    // Both ends coincide until SetPositions is called, so there is no direction of travel before
    // that.
    Engine::Vec3 FromPosition{0}, ToPosition{0};

    void Init(const MotionData& motionData) override { PositionCurve = motionData.PositionCurve; }
    void SetPositions(const Engine::Vec3& from, const Engine::Vec3& to) override;
    Engine::Vec3 GetPosition(float progress, float rate) override;

    // Only the curve is described; the ends are given at run time.
    static void Describe(Engine::Type<PositionCurvePlayer>& type) {
        type.Fields(TAVRO_MEMBERS(PositionCurvePlayer, PositionCurve));
    }
};

// Interpolates between the ends and applies the curve's value, read as Euler angles, on top.
class RotationCurvePlayer : public BaseCurvePlayer, public IRotationCurve {
public:
    MotionCurve RotationCurve = MotionCurve::Constant(0, false);
    // The identity rotation, with w first, unlike the all-zero TangentRotation below that stands
    // for no facing yet.
    Engine::Quat FromRotation{1, 0, 0, 0}, ToRotation{1, 0, 0, 0};

    void Init(const MotionData& motionData) override { RotationCurve = motionData.RotationCurve; }
    void SetRotations(const Engine::Quat& from, const Engine::Quat& to) override;
    Engine::Quat GetRotation(float progress, float rate) override;

    static void Describe(Engine::Type<RotationCurvePlayer>& type) {
        type.Fields(TAVRO_MEMBERS(RotationCurvePlayer, RotationCurve));
    }
};

class ScaleCurvePlayer : public BaseCurvePlayer, public IScaleCurve {
public:
    // The curve's value multiplies the scale, so the neutral constant is 1 where the other two
    // players use 0.
    MotionCurve ScaleCurve = MotionCurve::Constant(1, true);
    // Also 1, as an end of 0 would shrink the anchor to nothing whatever the curve says.
    Engine::Vec3 FromScale{1}, ToScale{1};

    void Init(const MotionData& motionData) override { ScaleCurve = motionData.ScaleCurve; }
    void SetScales(const Engine::Vec3& from, const Engine::Vec3& to) override;
    Engine::Vec3 GetScale(float progress, float rate) override;

    static void Describe(Engine::Type<ScaleCurvePlayer>& type) {
        type.Fields(TAVRO_MEMBERS(ScaleCurvePlayer, ScaleCurve));
    }
};

/// All three, through the single players on its object; the anchor also faces along its way.
class TransformCurvePlayer : public BaseCurvePlayer, public IPositionCurve, public IRotationCurve, public IScaleCurve {
public:
    /// No rotation at all until it is first asked for.
    Engine::Quat TangentRotation{0, 0, 0, 0};

    // Each single player picks its own curve from the same data.
    void Init(const MotionData& motionData) override;
    // The setters and getters go through references that OnCreate fills, so none may be called
    // earlier.
    void SetPositions(const Engine::Vec3& from, const Engine::Vec3& to) override { _position->SetPositions(from, to); }
    void SetRotations(const Engine::Quat& from, const Engine::Quat& to) override { _rotation->SetRotations(from, to); }
    void SetScales(const Engine::Vec3& from, const Engine::Vec3& to) override { _scale->SetScales(from, to); }
    // The facing is computed from this too, so a change to the position curve also turns the
    // anchor.
    Engine::Vec3 GetPosition(float progress, float rate) override { return _position->GetPosition(progress, rate); }
    Engine::Quat GetRotation(float progress, float rate) override;
    Engine::Vec3 GetScale(float progress, float rate) override { return _scale->GetScale(progress, rate); }

    // Nothing to describe: the curves are fields of the single players, which describe them.
    static void Describe(Engine::Type<TransformCurvePlayer>&) {}

private:
    void OnCreate() override;
    // Updates TangentRotation as well as returning it.
    Engine::Quat GetTangentRotation(float progress, float rate);

    // These are components on the same object, so a change made to one directly shows in the
    // answers here.
    Engine::Ref<PositionCurvePlayer> _position;
    Engine::Ref<RotationCurvePlayer> _rotation;
    Engine::Ref<ScaleCurvePlayer> _scale;
};

}  // namespace Tavro::Framework::MotionSystem
