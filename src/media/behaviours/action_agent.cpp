/*
 * Measures a lifetime from the latest enabling and disables the component once it is exceeded; any
 * disabling leads to OnStop.
 */
#include "media/behaviours/action_agent.h"

#include "foundation/clock.h"

namespace Tavro::Gameplay::Core {

void ActionAgent::Describe(Engine::Type<ActionAgent>& type) {
    type.Fields(TAVRO_MEMBERS(ActionAgent, OnStartEvent, OnStopEvent, OnTriggerEvent, IsLoop, LifeTime));
}

void ActionAgent::OnEnable() {
    _startTime = Foundation::Clock::Current().Time();
    OnActionStart();
}

void ActionAgent::OnUpdate() {
    if (!IsLoop && Foundation::Clock::Current().Time() - _startTime > LifeTime) return SetEnabled(false);
    OnActionUpdate();
}

void DestroyAgent::OnStop() {
    // The base goes first, so that OnStopEvent fires before the object is told to go.
    ActionAgent::OnStop();
    Object().Destroy();
}

}  // namespace Tavro::Gameplay::Core
