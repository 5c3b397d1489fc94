#pragma once

#include "engine/render/particle_system.h"

namespace Tavro::TechArt {

/// A particle as it was before this frame's rules changed it.
struct ParticleNow : Engine::Particle {
    explicit ParticleNow(const Engine::Particle& particle);

    float TimeRatio;     // from 0 at its birth to 1 at its end
    float VariantRatio;  // by chance, but the same all its life

    float Seconds() const { return StartLifetime - RemainingLifetime; }
    /// What varies from particle to particle lies between these two.
    template <class T>
    T Between(const T& max, const T& min) const {
        return max + (min - max) * VariantRatio;
    }
    /// The same for two curves or gradients, at its age.
    template <class Course>
    auto BetweenOverLife(const Course& max, const Course& min) const {
        return Between(max.Evaluate(TimeRatio), min.Evaluate(TimeRatio));
    }
};

/// The living particles, but no more than that many. What is changed in them takes effect.
std::span<Engine::Particle> LivingParticles(Engine::ParticleSystem& system, size_t atMost);

void ApplyAngleAxis(Engine::Particle& particle, const Engine::Quat& rotation);

}  // namespace Tavro::TechArt
