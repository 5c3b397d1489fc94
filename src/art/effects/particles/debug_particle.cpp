/*
 * Logs chosen facts about the living particles of the system on its object. OnEnable finds the
 * system and turns the switches into a list of text functions, and OnUpdate calls each of them for
 * each particle. A switch or particle limit that changes in between therefore counts only from the
 * next enabling.
 */
#include "art/effects/particles/debug_particle.h"

#include "art/effects/particles/particle_now.h"
#include "engine/core/console.h"

namespace Tavro::TechArt {

namespace {

using Engine::Particle;
using Engine::ParticleSystem;
using Foundation::Format;

std::string VectorText(const Engine::Vec3& v) { return Format("({0:0.00}, {1:0.00}, {2:0.00})", v.x, v.y, v.z); }

std::string GetSpeedInfo(const ParticleSystem&, const Particle& particle) {
    return "==Speed==" + VectorText(particle.Velocity);
}

std::string GetColorInfo(const ParticleSystem& system, const Particle& particle) {
    const Engine::Colour32 colour(system.CurrentColour(particle));
    // The unary plus widens the small channel values to int, so that they print as numbers and not
    // as characters.
    return Format("==Color==RGBA({0}, {1}, {2}, {3})", +colour.R, +colour.G, +colour.B, +colour.A);
}

std::string GetPosInfo(const ParticleSystem&, const Particle& particle) {
    return "==Pos==" + VectorText(particle.Position);
}

std::string GetRotInfo(const ParticleSystem&, const Particle& particle) {
    return Format("==RotAxis=={0};;RotAngle=={1}", VectorText(particle.Axis), particle.Rotation);
}

}  // namespace

void DebugParticle::Describe(Engine::Type<DebugParticle>& type) {
    using T = DebugParticle;
    type.Fields(TAVRO_MEMBERS(T, PeriodTime, ShowSpeed, ShowColor, ShowLifeTime, ShowPos, ShowRot));
}

void DebugParticle::OnEnable() {
    _userPSystem = Object().Get<ParticleSystem>();
    if (!_userPSystem) return SetEnabled(false);
    _maxCount = _userPSystem->MaxCount;
    _coordinateTxt = _userPSystem->Space == Engine::ParticleSpace::Local ? "Local==" : "world==";

    // Enabling can happen repeatedly; without this, each fact would be logged once more every
    // time.
    ShowParticleInfo.clear();
    const auto add = [this](bool isShown, SwitchFn step, const char* notice) {
        if (!isShown) return;
        ShowParticleInfo.push_back(step);
        Engine::Console::Current().Info("{0}", notice);
    };
    // The order of these calls is the order of a particle's lines in the log.
    add(ShowSpeed, GetSpeedInfo, "GotSpeed");
    add(ShowColor, GetColorInfo, "GotColor");
    add(ShowPos, GetPosInfo, "GotPos");
    add(ShowRot, GetRotInfo, "GotRot");
}

void DebugParticle::OnUpdate() {
    if (!_userPSystem) return;
    const auto particles = LivingParticles(*_userPSystem, _maxCount);
    for (size_t i = 0; i < particles.size(); ++i) {
        // The ID is the index in this frame's list. With only ShowSpeed on, a local system logs
        // lines such as "Local==Update==ID::0==Speed==(0.00, 1.00, 0.00)".
        for (const SwitchFn info : ShowParticleInfo)
            Engine::Console::Current().Info("{0}Update==ID::{1}{2}", _coordinateTxt, i,
                                            info(*_userPSystem, particles[i]));
    }
}

}  // namespace Tavro::TechArt
