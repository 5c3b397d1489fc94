/*
 * Hands the behaviour types of this folder to the engine's type registry in a single call.
 * Concrete classes are listed; the templates they are built from, such as StateAction or
 * StateParameterEvent, are not, since each instance is registered through the class that derives
 * from it.
 */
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

// A type left out of this list is not registered by this call, so a new behaviour needs an entry
// here as well as its include above.
void RegisterBehaviourTypes(Engine::TypeRegistry& types) {
    using namespace Gameplay::Core;
    types.Add<StateEnterAction, StateExitAction, StateUpdateAction, StateMachineEnterAction, StateMachineExitAction,
              StateActionEvent, StateActionReceiver, StateSetBooleanEvent, StateSetFloatEvent, StateSetIntegerEvent,
              StateSetTriggerEvent, StateResetTriggerEvent, InStateBoolean, InStateFloat, InStateInteger,
              BooleanReceiver, FloatReceiver, IntegerReceiver, TriggerReceiver, ResetTriggerReceiver, StateSender,
              StateReceiver, StateRecorder, StateReplayer, ActionAgent, DestroyAgent, TrackAgent, TargetAgent,
              TargetWrapper, EmitEvent, TargetEvent, TrackEvent, AttackAgent, AttackEvent, ShpereAttackEvent,
              StateMaterialEvent, StateEffectEvent, StateCameraShakePositionEvent, StateCameraShakeRotationEvent,
              StateObjectShakePositionEvent, StateCameraZoomEvent, StateAudioEvent, StateDialogueEvent,
              StateFootstepEvent, StateAudioParameterEvent, StateAudioEventLegacy>();
}

}  // namespace Tavro
