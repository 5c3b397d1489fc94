#include "art/effects/particles/particle_now.h"

#include <algorithm>

#include "foundation/random.h"

namespace Tavro::TechArt {

ParticleNow::ParticleNow(const Engine::Particle& particle)
    : Engine::Particle(particle), TimeRatio(Age()), VariantRatio(Foundation::Random(Seed).NextFloat()) {}

std::span<Engine::Particle> LivingParticles(Engine::ParticleSystem& system, size_t atMost) {
    return std::span(system.Particles()).first(std::min(system.Particles().size(), atMost));
}

void ApplyAngleAxis(Engine::Particle& particle, const Engine::Quat& rotation) {
    Engine::ToAngleAxis(rotation, particle.Rotation, particle.Axis);
}

}  // namespace Tavro::TechArt
