#pragma once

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
    using SwtichFn = void (ProjectorAnime::*)();

    void OnEnable() override;
    void OnDisable() override { StopRoutine(_delayWork); }
    void OnUpdate() override { (this->*_runUpdateNow)(); }

    Engine::Routine SetupAnime();
    void DisableUpdate() {}
    void LoopAnime();
    void OnceAnime();

    Engine::Asset<Engine::Material> _gotMaterial;
    float _timeCount = 0, _ratioNow = 0;
    Engine::Routine _delayWork;
    SwtichFn _runUpdateNow = &ProjectorAnime::DisableUpdate;
};

}  // namespace Tavro::Art
