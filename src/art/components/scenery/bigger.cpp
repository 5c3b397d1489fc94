/*
 * Gathers the particle systems once at start, then adds scale times the frame's seconds to each
 * SizeMultiplier. Systems added later are not picked up.
 */
#include "art/components/scenery/bigger.h"

#include "foundation/clock.h"

namespace Tavro::Art {

void Bigger::OnStart() {
    const auto systems = Object().GetAllInChildren<Engine::ParticleSystem>();
    myFx.assign(systems.begin(), systems.end());
}

void Bigger::OnUpdate() {
    for (const auto& system : myFx) {
        if (system) system->SizeMultiplier += Foundation::Clock::Current().DeltaTime() * scale;
    }
}

}  // namespace Tavro::Art
