#pragma once

#include <string>

#include "art/effects/particles/particle_rules.h"
#include "engine/animation/animation_clip.h"

namespace Tavro::TechArt {

TAVRO_ENUM(ClipTimeType, int32_t, NormalizeToLifetime, SourceTime_Once, SourceTime_Loop)
TAVRO_ENUM(FixerRotationType, int32_t, OFF, EulerAngle, Local_Z_to_Speed_Dir, Local_Y_to_Speed_Dir,
           Local_X_to_Speed_Dir, Local_Z_Look_At_Target, Local_Y_Look_At_Target, Local_X_Look_At_Target)
TAVRO_ENUM(FixerForceType, int32_t, OFF, Point, Zaxis_Line, Time_Curve_Point, Time_Curve_Zaxis_Line)

/// Rewrites the particles of a system after all updates: places them by curves, pushes or pulls them, and turns them.
class ParticleFixer final : public ParticleRules {
public:
    using PositionType = CurveRule;
    using RotationTimeType = CurveRule;
    using RotationType = FixerRotationType;
    using SpaceForceType = FixerForceType;

    ParticleFixer();

    PositionType UserPositionType = PositionType::OFF;
    Engine::Curve PosXMax, PosXMin, PosYMax, PosYMin, PosZMax, PosZMin;  // by clip time
    float PosXStart = 1, PosYStart = 1, PosZStart = 1;                   // factors on them
    // Where an author took the curves from; only stored.
    Engine::Asset<Engine::AnimationClip> CustAnimeClip;
    std::string HierachyPathForMax, HierachyPathForMin;
    ClipTimeType UserClipTimeType = ClipTimeType::NormalizeToLifetime;
    float NormalizeClipTime = 1;  // the clip time at the end of a life
    float SourceClipTime = 1;     // the length of a loop

    RotationType UserRotationType = RotationType::OFF;
    RotationTimeType UserRotationTimeType = RotationTimeType::OFF;  // a spin on top of it
    float RotationScaleVal = 1800;                                  // degrees for each unit of these curves
    Engine::Curve RotateMaxOverLifetime, RotateMinOverLifetime;

    SpaceForceType UserSpaceForceType = SpaceForceType::OFF;

    static void Describe(Engine::Type<ParticleFixer>& type);

private:
    using Turn = std::function<Engine::Quat(const ParticleNow&)>;

    void AddSteps() override;
    void OnLateUpdate() override;

    std::function<float(const ParticleNow&)> CheckClipTimeType() const;
    void CheckPositionType();
    /// Both are empty where there is no such turn.
    Turn CheckRotationType() const;
    Turn CheckRotationTimeType() const;

    size_t _maxCount = 0;
};

}  // namespace Tavro::TechArt
