#pragma once

#include "art/effects/ghosts/ghost_source.h"

namespace Tavro::TechArt {

/// Takes one afterimage whenever it is enabled, and switches itself off. What it leaves lives on by itself.
class GhostShot final : public GhostSource {
public:
    Engine::Ref<Engine::SceneObject> AnchoreTransformForCombine;
    Engine::LightProbeUsage UseLightProbe = Engine::LightProbeUsage::Off;

    static void Describe(Engine::Type<GhostShot>& type);

private:
    void OnEnable() override;
    void SetupGhost(const GhostPiece& piece);
};

/// Fades an afterimage, then ends its object.
class GhostSelfCtrl final : public Engine::Component {
public:
    float GhostLifeTime = 0;
    Engine::Gradient GhostColorByTime;
    Engine::Ref<Engine::Renderer> GhostRenderer;
    Engine::Colour StartColor{1, 1, 1, 0};

    static void Describe(Engine::Type<GhostSelfCtrl>& type);

private:
    void OnUpdate() override;

    float _timeCount = 0;
};

}  // namespace Tavro::TechArt
