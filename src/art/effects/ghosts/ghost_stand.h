#pragma once

#include "art/effects/ghosts/ghost_trail.h"

namespace Tavro::TechArt {

/// A trail whose afterimages are objects of the scene, made when a slot is first used. They end when it is switched
/// off.
class GhostStand final : public GhostTrail {
public:
    Engine::LightProbeUsage UseLightProbe = Engine::LightProbeUsage::Off;

    /// Builds all anew from the settings.
    void InitialData();

    static void Describe(Engine::Type<GhostStand>& type);

private:
    void OnEnable() override;
    void OnDisable() override;
    void OnLateUpdate() override;

    void SetupGhost(size_t slot);
    void UpdateGhostLife(size_t slot);
    void DisableGhost(size_t slot);
    void DelGhost();

    std::vector<std::vector<Engine::Ref<Engine::MeshRenderer>>> _ghosts;  // by slot, then by piece
};

}  // namespace Tavro::TechArt
