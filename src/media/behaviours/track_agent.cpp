/*
 * Steers an object towards a place by turning its heading a limited amount per frame and moving it
 * along that heading. TargetAgent refreshes the place from its target before each such step.
 */
#include "media/behaviours/track_agent.h"

#include "foundation/clock.h"

namespace Tavro::Gameplay::Core {

void TrackAgent::Describe(Engine::Type<TrackAgent>& type) {
    type.Inherit<ActionAgent>();
    type.Fields(TAVRO_MEMBERS(TrackAgent, TargetPosition, InitVelocity, InitAngularVelocity, Acceleration,
                              AngularAcceleration, Drag, AngularDrag, StoppingDistance));
}

void TrackAgent::OnActionStart() {
    _velocity = InitVelocity;
    _angularVelocity = InitAngularVelocity;
    ActionAgent::OnActionStart();
}

void TrackAgent::OnActionUpdate() {
    Engine::SceneObject& self = Object();
    const Engine::Vec3 way = TargetPosition - self.Position();
    const float distance = glm::length(way);
    // Arrival triggers first and then disables the agent.
    if (distance < StoppingDistance) {
        OnTrigger();
        return SetEnabled(false);
    }
    const float seconds = Foundation::Clock::Current().DeltaTime();
    // Drag grows with the square of the speed, so an acceleration of 1 and a drag of 0.001 level
    // off at about 31.6.
    _velocity += seconds * (Acceleration - Drag * _velocity * _velocity);
    _angularVelocity += seconds * (AngularAcceleration - AngularDrag * _angularVelocity * _angularVelocity);
    const float step = _velocity * seconds, turn = _angularVelocity * seconds;
    const float angle = Engine::AngleBetween(self.Forward(), way);

    if (turn < angle) {
        // The share of the full turn allowed in this frame: a turn of 5 with an angle of 20 gives
        // a quarter.
        const Engine::Quat part =
            Engine::Slerp({1, 0, 0, 0}, Engine::FromToRotation(self.Forward(), way), turn / angle);
        self.SetRotation(Engine::LookRotation(part * self.Forward(), self.Up()));
    } else if (angle > 0) {
        self.SetRotation(Engine::LookRotation(way, self.Up()));
    }
    // Lands exactly on the target when it is faced and within one step.
    self.SetPosition(turn < angle || distance > step ? self.Position() + self.Forward() * step : TargetPosition);
}

void TargetAgent::OnActionStart() {
    if (Target) TrackAgent::OnActionStart();
}

void TargetAgent::OnActionUpdate() {
    // Losing the target disables the agent without triggering.
    if (!Target) return SetEnabled(false);
    TargetPosition = Target->Position();
    TrackAgent::OnActionUpdate();
}

}  // namespace Tavro::Gameplay::Core
