#pragma once

#include <vector>

#include "engine/render/particle_system.h"

namespace Tavro::Art {

/// Lets the particles of its object and those below it begin ever larger.
class Bigger final : public Engine::Component {
public:
    float scale = 0;  // growth a second

    static void Describe(Engine::Type<Bigger>& type) { type.Fields(TAVRO_MEMBERS(Bigger, scale)); }

private:
    void OnStart() override;
    void OnUpdate() override;

    std::vector<Engine::Ref<Engine::ParticleSystem>> myFx;
};

}  // namespace Tavro::Art
