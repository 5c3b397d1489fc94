#include "media/behaviours/action_agent.h"
#include "media/behaviours/attack_events.h"
#include "media/behaviours/audio_events.h"
#include "media/behaviours/emit_events.h"
#include "media/behaviours/state_actions.h"
#include "media/behaviours/state_mirror.h"
#include "media/behaviours/state_object_event.h"
#include "media/behaviours/state_parameters.h"
#include "media/behaviours/track_agent.h"
#include "media/behaviours/visual_events.h"
#include "media/media_types.h"

namespace Tavro {

void RegisterBehaviourTypes(Engine::TypeRegistry& types) {
    using namespace Gameplay::Core;
    types.Add<StateEnterAction>();
    types.Add<StateExitAction>();
    types.Add<StateUpdateAction>();
    types.Add<StateMachineEnterAction>();
    types.Add<StateMachineExitAction>();
    types.Add<StateActionEvent>();
    types.Add<StateActionReceiver>();
    types.Add<StateSetBooleanEvent>();
    types.Add<StateSetFloatEvent>();
    types.Add<StateSetIntegerEvent>();
    types.Add<StateSetTriggerEvent>();
    types.Add<StateResetTriggerEvent>();
    types.Add<InStateBoolean>();
    types.Add<InStateFloat>();
    types.Add<InStateInteger>();
    types.Add<BooleanReceiver>();
    types.Add<FloatReceiver>();
    types.Add<IntegerReceiver>();
    types.Add<TriggerReceiver>();
    types.Add<ResetTriggerReceiver>();
    types.Add<StateSender>();
    types.Add<StateReceiver>();
    types.Add<StateRecorder>();
    types.Add<StateReplayer>();
    types.Add<ActionAgent>();
    types.Add<DestroyAgent>();
    types.Add<TrackAgent>();
    types.Add<TargetAgent>();
    types.Add<TargetWrapper>();
    types.Add<EmitEvent>();
    types.Add<TargetEvent>();
    types.Add<TrackEvent>();
    types.Add<AttackAgent>();
    types.Add<AttackEvent>();
    types.Add<ShpereAttackEvent>();
    types.Add<StateMaterialEvent>();
    types.Add<StateEffectEvent>();
    types.Add<StateCameraShakePositionEvent>();
    types.Add<StateCameraShakeRotationEvent>();
    types.Add<StateObjectShakePositionEvent>();
    types.Add<StateCameraZoomEvent>();
    types.Add<StateAudioEvent>();
    types.Add<StateDialogueEvent>();
    types.Add<StateFootstepEvent>();
    types.Add<StateAudioParameterEvent>();
    types.Add<StateAudioEventLegacy>();
}

}  // namespace Tavro
