#include "media/behaviours/action_agent.h"

#include "foundation/clock.h"

namespace Tavro::Gameplay::Core {

void ActionAgent::Describe(Engine::Type<ActionAgent>& type) {
    type.Field("OnStartEvent", &ActionAgent::OnStartEvent).Field("OnStopEvent", &ActionAgent::OnStopEvent);
    type.Field("OnTriggerEvent", &ActionAgent::OnTriggerEvent);
    type.Field("IsLoop", &ActionAgent::IsLoop).Field("LifeTime", &ActionAgent::LifeTime);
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
    ActionAgent::OnStop();
    Object().Destroy();
}

}  // namespace Tavro::Gameplay::Core
