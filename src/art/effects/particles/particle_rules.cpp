#include "art/effects/particles/particle_rules.h"

#include "foundation/clock.h"

namespace Tavro::TechArt {

namespace {

/// The force falls with the square of the distance. A particle stops on the centre, and rather than leap over it.
void Set1Particle_Force(Engine::Particle& particle, const Engine::Vec3& away, float strength) {
    const float seconds = Foundation::Clock::Current().DeltaTime(), distance = glm::length(away);
    if (distance > 0.00001f) particle.Velocity += away / distance * (strength * seconds / (distance * distance));
    if (distance == 0 || glm::length(particle.Velocity * seconds) > distance) particle.Velocity = Engine::Vec3(0);
}

}  // namespace

void ParticleRules::Describe(Engine::Type<ParticleRules>& type) {
    using T = ParticleRules;
    type.Fields(TAVRO_MEMBERS(T, UserPSystem, UserTfm, RotationStartMax, RotationStartMin, UserRotationAxis,
                              TargetTfmForLookAt, ForceTransform, ZeroForceDistance, StartForceVal,
                              ScaleForceOverLifetime));
    type.Operation("SetupUserCtrl", &T::SetupUserCtrl);
}

void ParticleRules::SetupUserCtrl() {
    if (!UserPSystem) return SetEnabled(false);
    UserTfm = &Object();
    _isLocal = UserPSystem->Space == Engine::ParticleSpace::Local;
    _axisNow = AxisOf(UserRotationAxis);
    AdjustOneParticle.clear();
    AddSteps();
}

void ParticleRules::Adjust(Engine::Particle& particle) const {
    const ParticleNow now(particle);
    for (const SwitchAdjustParticle& step : AdjustOneParticle)
        step(now, particle);
}

Engine::Vec3 ParticleRules::AxisOf(LocalAxis axis) {
    return Engine::Vec3(axis == LocalAxis::Local_X, axis == LocalAxis::Local_Y, axis == LocalAxis::Local_Z);
}

Engine::Quat ParticleRules::StartRotation(const ParticleNow& now) const {
    return Engine::FromEuler(now.Between(RotationStartMax, RotationStartMin));
}

void ParticleRules::AddForce(bool toLine, bool overLifetime) {
    using T = ParticleRules;
    const auto GetForceVector = toLine ? (_isLocal ? &T::GetLocalLineForce : &T::GetWorldLineForce)
                                       : (_isLocal ? &T::GetLocalPointForce : &T::GetWorldPointForce);
    AdjustOneParticle.push_back(
        [this, GetForceVector, overLifetime](const ParticleNow& now, Engine::Particle& particle) {
            if (!ForceTransform) return;
            const float scale = overLifetime ? ScaleForceOverLifetime.Evaluate(now.TimeRatio) : 1;
            Set1Particle_Force(particle, (this->*GetForceVector)(now.Position), StartForceVal * scale);
        });
}

Engine::Vec3 ParticleRules::GetLocalPointForce(const Engine::Vec3& position) const {
    return position - Object().ToLocal(ForceTransform->Position());
}

Engine::Vec3 ParticleRules::GetWorldPointForce(const Engine::Vec3& position) const {
    return position - ForceTransform->Position();
}

Engine::Vec3 ParticleRules::GetLocalLineForce(const Engine::Vec3& position) const {
    return glm::inverse(Object().Rotation()) * GetWorldLineForce(Object().ToWorld(position));
}

Engine::Vec3 ParticleRules::GetWorldLineForce(const Engine::Vec3& position) const {
    return ForceTransform->Rotation() * Engine::Vec3(Engine::Vec2(ForceTransform->ToLocal(position)), 0);
}

}  // namespace Tavro::TechArt
