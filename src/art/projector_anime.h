#pragma once

#include "art/phase_clock.h"
#include "engine/core/curve.h"
#include "engine/render/projector.h"

namespace Tavro::Art {

/// Lets a projector's picture grow and change its colour over time, from each enabling on.
class ProjectorAnime : public Engine::Component {
public:
    float DelayTime = 0, Duration = 1;
    bool Loop = false;
    Engine::Ref<Engine::Projector> UserProjector;
    Engine::Colour StartColor{1};
    Engine::Gradient ColorByTime;
    float OrthographicStartSize = 5;
    Engine::Curve OrthographicSizeRatioByTime = 1;

    /// Shows the point that the animation has reached.
    void UpdateProjectorAnime();

    static void Describe(Engine::Type<ProjectorAnime>& type);

private:
    void OnEnable() override;
    void OnDisable() override { _clock.Stop(*this); }
    void OnUpdate() override;

    Engine::Asset<Engine::Material> _gotMaterial;
    TechArt::PhaseClock _clock;
    float _ratioNow = 0;
    bool _loops = false;
};

}  // namespace Tavro::Art
