/*
 * Adds the custom input field, the trigger helpers, the event listener and the input event helper
 * to the type registry; RegisterUITypes calls it along with the other features.
 */
#include "engine/core/type_registry.h"
#include "ui/framework/input/hv_custom_input_field.h"
#include "ui/framework/input/trigger_helpers.h"
#include "ui/framework/input/ui_input_event_helper.h"
#include "ui/framework/ui_feature_types.h"

namespace Tavro::Gameplay::Core::UI {

void RegisterInputTypes(Engine::TypeRegistry& types) {
    types.Add<Halvane::HVCustomInputField>();
    types.Add<Halvane::UIEventTriggerHelper>();
    types.Add<Halvane::ColliderTriggerHelper>();
    types.Add<Halvane::UIEventListener>();
    types.Add<Halvane::UIInputEventHelper>();
}

}  // namespace Tavro::Gameplay::Core::UI
