#pragma once

#include <string>

#include "engine/physics/collider.h"

namespace Tavro::Framework {

/// What can happen to an object. None never does.
TAVRO_ENUM(GameEventTrigger, int32_t, None, ObjectStart, ObjectDestroy, ObjectEnable, ObjectDisable, TriggerEnter,
           TriggerExit, CollisionEnter, CollisionExit)

/// A component that takes all that happens to its object as one kind of event. The end of the program is none.
class GameEventListener : public Engine::Component, public Engine::ITriggerListener, public Engine::ICollisionListener {
public:
    /// Only objects with this tag count in trigger volumes; all when it is empty.
    std::string CollisionTag;

    virtual void HandleGameEvent(GameEventTrigger gameEvent) = 0;

    void OnTriggerEnter(Engine::Collider& other) final { OnTrigger(GameEventTrigger::TriggerEnter, other.Object()); }
    void OnTriggerExit(Engine::Collider& other) final { OnTrigger(GameEventTrigger::TriggerExit, other.Object()); }
    void OnCollisionEnter(Engine::Collider&) final { HandleGameEvent(GameEventTrigger::CollisionEnter); }
    void OnCollisionExit(Engine::Collider&) final { HandleGameEvent(GameEventTrigger::CollisionExit); }

    static void Describe(Engine::Type<GameEventListener>& type);

protected:
    // Each kind has its own moment for ObjectStart.
    void OnEnable() override { HandleGameEvent(GameEventTrigger::ObjectEnable); }
    void OnDisable() override;
    void OnDestroy() override;
    virtual void OnTrigger(GameEventTrigger gameEvent, const Engine::SceneObject& other);

    static bool HasTag(const Engine::SceneObject& other, const std::string& tag) {
        return tag.empty() || other.Tag() == tag;
    }
    /// Whether the event changes a state that one event switches on and another off.
    static bool Switches(GameEventTrigger gameEvent, bool isOn, GameEventTrigger on, GameEventTrigger off) {
        return gameEvent == (isOn ? off : on);
    }
};

}  // namespace Tavro::Framework
