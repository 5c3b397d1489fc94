#include "art/effects/particles/particle_mesh_billboard.h"

#include "engine/render/render_system.h"

namespace Tavro::TechArt {

void ParticleMeshBillbaord::Describe(Engine::Type<ParticleMeshBillbaord>& type) {
    using T = ParticleMeshBillbaord;
    type.Fields(TAVRO_MEMBERS(T, UserParticleSystem, UserCamType, CustomCamera, UserRotType, StartRotMin, StartRotMax,
                              RotSpeedMin, RotSpeedMax, FlipZ, FlipY));
}

void ParticleMeshBillbaord::OnEnable() {
    using T = ParticleMeshBillbaord;
    const Engine::Camera* camera =
        UserCamType == TargetCamType::Custom ? CustomCamera.Get() : Engine::RenderSystem::Current().MainCamera();
    if (!UserParticleSystem || !camera) return SetEnabled(false);
    _camTfm = &camera->Object();
    _maxCount = UserParticleSystem->MaxCount;
    GetShareQuat =
        UserParticleSystem->Space == Engine::ParticleSpace::World ? &T::GetShareQuat_World : &T::GetShareQuat_Local;
    _roll = &T::NoRoll;
    if (UserRotType == RotType::StartRot) _roll = &T::StartRoll;
    if (UserRotType == RotType::StartRotAndSpeed) _roll = &T::SpinningRoll;
}

void ParticleMeshBillbaord::OnLateUpdate() {
    if (!UserParticleSystem || !_camTfm) return;
    const Engine::Quat facing = (this->*GetShareQuat)();
    for (Engine::Particle& particle : LivingParticles(*UserParticleSystem, _maxCount))
        ApplyAngleAxis(particle, facing * Engine::AngleAxis((this->*_roll)(ParticleNow(particle)), {0, 0, 1}));
}

Engine::Quat ParticleMeshBillbaord::GetShareQuat_World() const {
    return Engine::LookRotation(FlipZ * _camTfm->Forward(), FlipY * _camTfm->Up());
}

Engine::Quat ParticleMeshBillbaord::GetShareQuat_Local() const {
    const Engine::SceneObject& system = UserParticleSystem->Object();
    const glm::mat3 toLocal(system.WorldToLocal());
    const float mirror = system.LossyScale().x < 0 ? -1 : 1;
    return Engine::LookRotation(mirror * FlipZ * (toLocal * _camTfm->Forward()), FlipY * (toLocal * _camTfm->Up()));
}

float ParticleMeshBillbaord::StartRoll(const ParticleNow& now) const {
    return Engine::LerpAngle(StartRotMax, StartRotMin, now.VariantRatio);
}

float ParticleMeshBillbaord::SpinningRoll(const ParticleNow& now) const {
    return StartRoll(now) + now.Between(RotSpeedMax, RotSpeedMin) * (1 - now.RemainingLifetime);
}

}  // namespace Tavro::TechArt
