#pragma once

#include "art/effects/ghosts/ghost_trail.h"
#include "engine/animation/state_behaviour.h"
#include "engine/render/camera.h"

namespace Tavro::TechArt {

/// A trail without objects: in each frame it has every living afterimage drawn once.
class GhostDraw final : public GhostTrail {
public:
    GhostDraw();

    bool ForceInitialzeOnEnable = false;  // else the settings are read once, when it is created
    float DelayTime = 0;                  // before the first pass
    bool UseCustomCamera = false;
    Engine::Ref<Engine::Camera> CustomCamera;
    bool UseSubMeshInSkin = false, UseSubMeshInMesh = false;  // all parts of a mesh, not only the first

    /// Builds all anew from the settings.
    void InitializeAllData();

    static void Describe(Engine::Type<GhostDraw>& type);

private:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override { ResetTimeCounter(); }
    void OnLateUpdate() override;

    void DrawGhostPerFrame(const Slot& slot);

    Engine::Ref<Engine::Camera> _customCamera;
    std::vector<bool> _drawsAllParts;  // by piece
    Engine::ShaderValues _block;
    float _trueDuration = 0;
};

/// Starts the trail beside the machine whenever its state is entered. Leaving the state doesn't end it.
class GhostDrawState final : public Engine::StateBehaviour {
public:
    void OnStateEnter(Engine::Animator& animator, const Engine::AnimatorStateInfo&, int) override;
    void OnDisable(Engine::Animator&) override;

    static void Describe(Engine::Type<GhostDrawState>&) {}

private:
    Engine::Ref<GhostDraw> _artCtrl;
};

}  // namespace Tavro::TechArt
