#pragma once

#include "engine/core/scene_event.h"

namespace Tavro::Gameplay::Core {

/// A component that runs for a lifetime once it is enabled, and then disables itself.
class ActionAgent : public Engine::Component {
public:
    Engine::SceneEvent<> OnStartEvent, OnStopEvent, OnTriggerEvent;
    /// It runs until somebody disables it.
    bool IsLoop = false;
    float LifeTime = 10;

    static void Describe(Engine::Type<ActionAgent>& type);

protected:
    virtual void OnActionStart() { OnStartEvent(); }
    virtual void OnActionUpdate() {}
    virtual void OnStop() { OnStopEvent(); }
    /// For subclasses to call at their goal.
    virtual void OnTrigger() { OnTriggerEvent(); }

private:
    void OnEnable() final;
    void OnUpdate() final;
    void OnDisable() final { OnStop(); }

    double _startTime = 0;
};

/// Takes its object with it when it stops.
class DestroyAgent : public ActionAgent {
public:
    static void Describe(Engine::Type<DestroyAgent>& type) { type.Inherit<ActionAgent>(); }

protected:
    void OnStop() override;
};

}  // namespace Tavro::Gameplay::Core
