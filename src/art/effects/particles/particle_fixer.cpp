#include "art/effects/particles/particle_fixer.h"

namespace Tavro::TechArt {

ParticleFixer::ParticleFixer() {
    ZeroForceDistance = 1.5f;
    StartForceVal = -10;
}

void ParticleFixer::Describe(Engine::Type<ParticleFixer>& type) {
    using T = ParticleFixer;
    type.Inherit<ParticleRules>();
    type.Fields(TAVRO_MEMBERS(T, UserPositionType, PosXMax, PosXMin, PosXStart, PosYMax, PosYMin, PosYStart, PosZMax,
                              PosZMin, PosZStart, CustAnimeClip, HierachyPathForMax, HierachyPathForMin,
                              UserClipTimeType, NormalizeClipTime, SourceClipTime, UserRotationType,
                              UserRotationTimeType, RotationScaleVal, RotateMaxOverLifetime, RotateMinOverLifetime,
                              UserSpaceForceType));
}

void ParticleFixer::AddSteps() {
    _maxCount = UserPSystem->MaxCount;
    CheckPositionType();

    using enum FixerForceType;
    if (const auto force = UserSpaceForceType; force != OFF)
        AddForce(force == Zaxis_Line || force == Time_Curve_Zaxis_Line, force >= Time_Curve_Point);

    Turn turn = CheckRotationType();
    if (!turn) return;
    if (const Turn GetCurveQuat = CheckRotationTimeType())
        turn = [turn, GetCurveQuat](const ParticleNow& now) { return turn(now) * GetCurveQuat(now); };
    AdjustOneParticle.push_back(
        [turn](const ParticleNow& now, Engine::Particle& particle) { ApplyAngleAxis(particle, turn(now)); });
}

void ParticleFixer::OnLateUpdate() {
    if (!UserPSystem) return;
    for (Engine::Particle& particle : LivingParticles(*UserPSystem, _maxCount))
        Adjust(particle);
}

std::function<float(const ParticleNow&)> ParticleFixer::CheckClipTimeType() const {
    if (UserClipTimeType == ClipTimeType::SourceTime_Once) return &ParticleNow::Seconds;
    if (UserClipTimeType == ClipTimeType::SourceTime_Loop) {
        return [this](const ParticleNow& now) {
            return SourceClipTime > 0 ? Engine::Repeat(now.Seconds(), SourceClipTime) : 0;
        };
    }
    return [this](const ParticleNow& now) { return now.TimeRatio * NormalizeClipTime; };
}

void ParticleFixer::CheckPositionType() {
    if (UserPositionType == PositionType::OFF) return;
    const bool varies = UserPositionType == PositionType::Between_2_Curve_Max_Min;
    AdjustOneParticle.push_back(
        [this, varies, CustLifeTime = CheckClipTimeType()](const ParticleNow& now, Engine::Particle& particle) {
            const float time = CustLifeTime(now);
            Engine::Vec3 at(PosXMax.Evaluate(time), PosYMax.Evaluate(time), PosZMax.Evaluate(time));
            if (varies) at = now.Between(at, {PosXMin.Evaluate(time), PosYMin.Evaluate(time), PosZMin.Evaluate(time)});
            particle.Position = at * Engine::Vec3(PosXStart, PosYStart, PosZStart);
        });
}

ParticleFixer::Turn ParticleFixer::CheckRotationType() const {
    using enum FixerRotationType;
    if (UserRotationType == OFF) return {};
    if (UserRotationType == EulerAngle) return [this](const ParticleNow& now) { return StartRotation(now); };

    const Engine::Vec3 base = BaseDirection(UserRotationType, Local_Z_to_Speed_Dir);
    if (UserRotationType <= Local_X_to_Speed_Dir)
        return [base](const ParticleNow& now) { return Engine::FromToRotation(base, now.Velocity); };
    if (!TargetTfmForLookAt) return {};
    return [this, base](const ParticleNow& now) {
        if (!TargetTfmForLookAt) return Engine::AngleAxis(now.Rotation, now.Axis);
        const Engine::Vec3 target = TargetTfmForLookAt->Position();
        return Engine::FromToRotation(base, (_isLocal ? Object().ToLocal(target) : target) - now.Position);
    };
}

ParticleFixer::Turn ParticleFixer::CheckRotationTimeType() const {
    if (UserRotationTimeType == RotationTimeType::OFF) return {};
    const auto* min =
        UserRotationTimeType == RotationTimeType::Curve_Max ? &RotateMaxOverLifetime : &RotateMinOverLifetime;
    return [this, min](const ParticleNow& now) {
        return Engine::AngleAxis(RotationScaleVal * now.BetweenOverLife(RotateMaxOverLifetime, *min), _axisNow);
    };
}

}  // namespace Tavro::TechArt
