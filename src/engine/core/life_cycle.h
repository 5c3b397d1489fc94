#pragma once

#include <array>
#include <memory>
#include <span>
#include <vector>

#include "engine/core/component.h"

namespace Tavro::Engine {

/// Runs the hooks of all components: as their objects become active and inactive, in each frame, and at their end.
class LifeCycle {
public:
    /// The running game's.
    static LifeCycle& Current();

    /// These trees, complete and in a scene, may have become active. Creates what never was, then enables.
    void Activate(std::span<SceneObject* const> trees);
    void Activate(SceneObject& tree);
    /// This tree may have become inactive: its routines end and its components are disabled.
    void Deactivate(SceneObject& tree);
    void Added(Component& component);
    void EnabledChanged(Component& component);

    /// The hooks of the end run at once; the memory goes when no hook can be running any more.
    void End(SceneObject& tree);
    void End(Component& component);
    void EndLater(Described* target, float seconds = 0);

    // Steps of the frame.
    void RunStart();
    void RunPhysicsStep();
    void RunUpdate();
    void RunLateUpdate();
    void RunGui();
    void RunEnds();
    void FreeEnded();

private:
    struct DueEnd {
        Ref<Described> Target;
        double At;  // game time
    };

    void Create(Component& component);
    void Enable(Component& component);
    void Disable(Component& component);
    void EndComponents(std::span<Component* const> components);
    void Join(Component& component, Component::FrameHook hook);
    void Leave(Component& component, Component::FrameHook hook);
    template <class Call>
    void Run(Component::FrameHook hook, Call call);

    // In the order in which they were enabled; who left is null until the list is tidied.
    std::array<std::vector<Component*>, Component::FrameHookCount> _turns;
    std::vector<DueEnd> _dueEnds;
    std::vector<std::unique_ptr<Described>> _ended;
};

}  // namespace Tavro::Engine
