#pragma once

#include <array>
#include <cstdint>

#include "engine/core/described.h"
#include "engine/core/routine.h"

namespace Tavro::Engine {

class SceneObject;
template <class T>
class Type;

/// A piece of behaviour on a scene object. Its life is told by hooks, never by its constructor or destructor: those see
/// neither its object nor its fields.
class Component : public Described {
public:
    ~Component() override;

    /// The object it stands on; valid from before OnCreate until after OnDestroy.
    SceneObject& Object() const { return *_object; }

    bool IsEnabled() const { return _enabled; }
    /// Runs the enable or disable hook at once.
    void SetEnabled(bool enabled);
    /// Enabled, and its object active in the hierarchy.
    bool IsActiveAndEnabled() const;

    /// Runs the routine to its first wait, then lets it go on with this component's object: it ends when the object is
    /// deactivated or destroyed, not when only the component is disabled. A stopped routine goes on where it stood.
    Routine StartRoutine(Routine routine);
    void StopRoutine(const Routine& routine);
    void StopAllRoutines();

    /// What scene files may wire on every component.
    static void Describe(Type<Component>& type);

protected:
    // All run on the main thread. An error that leaves one is logged and ends only that call.
    virtual void OnCreate() {}  // once, when its object is first active, with every reference bound
    virtual void OnEnable() {}
    virtual void OnStart() {}    // once, before the first update of any kind
    virtual void OnDisable() {}  // also before the end, when it was enabled
    virtual void OnDestroy() {}  // once, when it had OnCreate
    /// Its object is no longer active; disabled components hear of it, too. For what has to start anew then.
    virtual void OnDeactivated() {}

private:
    friend class LifeCycle;
    friend class SceneObject;

    /// The hooks that the frame visits components for, in the order of their turns.
    enum FrameHook : uint8_t { StartHook, PhysicsStepHook, UpdateHook, LateUpdateHook, GuiHook, FrameHookCount };

    // Each frame, while active and enabled. Only types that override one are visited for it: the base version says so,
    // and is private so that no override calls it.
    virtual void OnPhysicsStep() { _unusedHooks |= 1 << PhysicsStepHook; }
    virtual void OnUpdate() { _unusedHooks |= 1 << UpdateHook; }
    virtual void OnLateUpdate() { _unusedHooks |= 1 << LateUpdateHook; }
    virtual void OnGui() { _unusedHooks |= 1 << GuiHook; }

    SceneObject* _object = nullptr;
    bool _enabled = true;
    bool _created = false;
    bool _running = false;  // between OnEnable and OnDisable
    bool _started = false;
    bool _destroyed = false;
    bool _hasRoutines = false;
    uint8_t _unusedHooks = 0;
    std::array<int32_t, FrameHookCount> _turns{-1, -1, -1, -1, -1};  // its places in the lists of each hook
};

}  // namespace Tavro::Engine
