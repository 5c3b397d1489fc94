/*
 * Hands the button components to a type registry in a single call; a new component of this kind
 * has to join the list to be registered along with them.
 */
#include "engine/core/type_registry.h"
#include "ui/buttons/open_url_helper.h"
#include "ui/buttons/star_sign.h"
#include "ui/buttons/switch_button.h"
#include "ui/buttons/ui_button.h"
#include "ui/buttons/ui_button_group.h"
#include "ui/ui_feature_types.h"

namespace Tavro::Gameplay::Core::UI {

void RegisterButtonTypes(Engine::TypeRegistry& types) {
    types.Add<Halvane::OpenUrlHelper, StarSign, SwitchButtonHelper, UISwitchButton, UIButton, UIGroupButton,
              UIGroupButtonWithName, UIButtonGroup, UIButtonGroupController>();
}

}  // namespace Tavro::Gameplay::Core::UI
