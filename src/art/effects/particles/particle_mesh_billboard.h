#pragma once

#include "art/effects/particles/particle_now.h"
#include "engine/render/camera.h"

namespace Tavro::TechArt {

TAVRO_ENUM(TargetCamType, int32_t, MainCamera, Custom)
TAVRO_ENUM(RotType, int32_t, None, StartRot, StartRotAndSpeed)

/// Turns the mesh particles of a system to a camera, each maybe rolled about the line of sight.
class ParticleMeshBillbaord final : public Engine::Component {
public:
    Engine::Ref<Engine::ParticleSystem> UserParticleSystem;
    TargetCamType UserCamType = TargetCamType::MainCamera;
    Engine::Ref<Engine::Camera> CustomCamera;
    RotType UserRotType = RotType::None;
    float StartRotMin = 0, StartRotMax = 0;
    float RotSpeedMin = 0, RotSpeedMax = 0;  // degrees a second
    float FlipZ = 1, FlipY = 1;

    static void Describe(Engine::Type<ParticleMeshBillbaord>& type);

private:
    void OnEnable() override;
    void OnLateUpdate() override;

    Engine::Quat GetShareQuat_World() const;
    Engine::Quat GetShareQuat_Local() const;
    // In degrees.
    float NoRoll(const ParticleNow&) const { return 0; }
    float StartRoll(const ParticleNow& now) const;
    float SpinningRoll(const ParticleNow& now) const;

    Engine::Ref<Engine::SceneObject> _camTfm;
    Engine::Quat (ParticleMeshBillbaord::*GetShareQuat)() const = nullptr;
    float (ParticleMeshBillbaord::*_roll)(const ParticleNow&) const = nullptr;
    size_t _maxCount = 0;
};

}  // namespace Tavro::TechArt
