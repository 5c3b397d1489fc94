#pragma once

#include "media/behaviours/action_agent.h"

namespace Tavro::Gameplay::Core {

/// Flies its object to a place, faster and faster and in an arc, and triggers there.
class TrackAgent : public ActionAgent {
public:
    Engine::Vec3 TargetPosition{0};
    float InitVelocity = 0, Acceleration = 1, Drag = 0.001f;
    float InitAngularVelocity = 0, AngularAcceleration = 1, AngularDrag = 0.001f;  // in degrees
    float StoppingDistance = 1;

    static void Describe(Engine::Type<TrackAgent>& type);

protected:
    void OnActionStart() override;
    void OnActionUpdate() override;

private:
    float _velocity = 0, _angularVelocity = 0;
};

/// The same after an object, as long as that exists.
class TargetAgent : public TrackAgent {
public:
    Engine::Ref<Engine::SceneObject> Target;

    static void Describe(Engine::Type<TargetAgent>& type) {
        type.Inherit<TrackAgent>();
        type.Fields(TAVRO_MEMBERS(TargetAgent, Target));
    }

protected:
    void OnActionStart() override;
    void OnActionUpdate() override;
};

}  // namespace Tavro::Gameplay::Core
