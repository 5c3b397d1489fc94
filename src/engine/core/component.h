#pragma once

#include <string_view>

#include "engine/core/described.h"
#include "engine/core/routine.h"

namespace Tavro::Engine {

class SceneObject;

/// A piece of behaviour on a scene object. Its life is told by hooks, never by its constructor or destructor: those see
/// neither its object nor its fields.
class Component : public Described {
public:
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

protected:
    friend class SceneObject;
    friend class SceneSystem;

    // All run on the main thread. An error that leaves one is logged and ends only that call.
    virtual void OnCreate() {}  // once, when its object is first active, with every reference bound
    virtual void OnEnable() {}
    virtual void OnStart() {}    // once, before the first update of any kind
    virtual void OnDisable() {}  // also before the end, when it was enabled
    virtual void OnDestroy() {}  // once, when it had OnCreate

    // Each frame, while active and enabled. Only types that override one are visited for it: the base version says so.
    virtual void OnPhysicsStep();
    virtual void OnUpdate();
    virtual void OnLateUpdate();
    virtual void OnGui();

private:
    SceneObject* _object = nullptr;
    bool _enabled = true;
    bool _created = false;
    bool _running = false;  // between OnEnable and OnDisable
    bool _started = false;
    bool _destroyed = false;
    uint8_t _frameHooks = 0xFF;  // the per-frame hooks that may still be overridden
};

}  // namespace Tavro::Engine
