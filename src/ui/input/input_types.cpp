/*
 * Hands the component classes for keys, pointers, triggers and text entry to the engine's type
 * registry, in one call that takes the registry from outside.
 */
#include "engine/core/type_registry.h"
#include "ui/input/hv_custom_input_field.h"
#include "ui/input/trigger_helpers.h"
#include "ui/input/ui_input_event_helper.h"
#include "ui/ui_feature_types.h"

namespace Tavro::Gameplay::Core::UI {

void RegisterInputTypes(Engine::TypeRegistry& types) {
    types.Add<Halvane::HVCustomInputField, Halvane::UIEventTriggerHelper, Halvane::ColliderTriggerHelper,
              Halvane::UIEventListener, Halvane::UIInputEventHelper>();
}

}  // namespace Tavro::Gameplay::Core::UI
