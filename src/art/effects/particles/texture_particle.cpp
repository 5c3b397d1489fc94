#include "art/effects/particles/texture_particle.h"

#include "art/effects/particles/particle_now.h"
#include "foundation/clock.h"

namespace Tavro::TechArt {

void TextureParticleData::Describe(Engine::Type<TextureParticleData>& type) {
    using T = TextureParticleData;
    type.Fields(TAVRO_MEMBERS(T, TextureGUID, ResolutionWidth, ResolutionHeight, AlphaTestGreater, ParticlePosGroup,
                              ParticleColorGroup));
}

void TextureParticle::Describe(Engine::Type<TextureParticle>& type) {
    using T = TextureParticle;
    type.Fields(TAVRO_MEMBERS(T, Duration, PositionScale, UserPsystem, UserParticleData));
}

void TextureParticle::OnEnable() {
    _timeCount = 0;
    if (!UserPsystem || !UserParticleData) return SetEnabled(false);
    UserPsystem->MaxCount = UserParticleData->ParticlePosGroup.size();
    _particleDelayTime = UserPsystem->StartDelay;
    _timeEnd = _particleDelayTime + Duration;
}

void TextureParticle::OnLateUpdate() {
    _timeCount += Foundation::Clock::Current().DeltaTime();
    if (_timeCount <= _particleDelayTime || _timeCount >= _timeEnd || !UserPsystem || !UserParticleData) return;
    const auto& places = UserParticleData->ParticlePosGroup;
    const auto& colours = UserParticleData->ParticleColorGroup;
    const auto particles = LivingParticles(*UserPsystem, places.size());
    for (size_t i = 0; i < particles.size(); ++i) {
        particles[i].Position = places[i] * PositionScale;
        if (i < colours.size()) particles[i].StartColour = Engine::Colour32(colours[i]).ToColour();
    }
}

}  // namespace Tavro::TechArt
