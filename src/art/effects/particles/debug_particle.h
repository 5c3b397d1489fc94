#pragma once

#include <string>
#include <vector>

#include "engine/render/particle_system.h"

namespace Tavro::TechArt {

/// Writes to the console what the system on its object computes: in each frame, a line for each particle and property.
class DebugParticle final : public Engine::Component {
public:
    float PeriodTime = 0.2f;  // only stored
    bool ShowSpeed = true, ShowColor = false;
    bool ShowLifeTime = false;  // only stored
    bool ShowPos = true, ShowRot = true;

    static void Describe(Engine::Type<DebugParticle>& type);

private:
    using SwitchFn = std::string (*)(const Engine::ParticleSystem&, const Engine::Particle&);

    void OnEnable() override;
    void OnUpdate() override;

    Engine::Ref<Engine::ParticleSystem> _userPSystem;
    std::vector<SwitchFn> ShowParticleInfo;
    std::string _coordinateTxt;
    size_t _maxCount = 0;
};

}  // namespace Tavro::TechArt
