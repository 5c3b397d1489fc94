#pragma once

#include <vector>

#include "engine/render/particle_system.h"

namespace Tavro::TechArt {

/// A picture as particles: a place and a colour for each.
class TextureParticleData final : public Engine::Described {
public:
    // How it was taken from its texture; only stored.
    int32_t TextureGUID = 0;
    int32_t ResolutionWidth = 64, ResolutionHeight = 64;
    float AlphaTestGreater = 0.2f;

    std::vector<Engine::Vec3> ParticlePosGroup;
    std::vector<Engine::Colour> ParticleColorGroup;

    static void Describe(Engine::Type<TextureParticleData>& type);
};

/// Pins the particles of a system to a picture for a while, from the system's start delay on.
class TextureParticle final : public Engine::Component {
public:
    float Duration = 5;
    float PositionScale = 1;
    Engine::Ref<Engine::ParticleSystem> UserPsystem;
    Engine::Asset<TextureParticleData> UserParticleData;

    static void Describe(Engine::Type<TextureParticle>& type);

private:
    void OnEnable() override;
    void OnLateUpdate() override;

    float _timeCount = 0, _particleDelayTime = 0, _timeEnd = 0;
};

}  // namespace Tavro::TechArt
