/*
 * Adds the embedded yes-and-no component and the confirm dialog to the type registry that the
 * caller passes.
 */
#include "engine/core/type_registry.h"
#include "ui/dialog/ui_pop_up_two_btn.h"
#include "ui/dialog/ui_popup_confirm.h"
#include "ui/ui_feature_types.h"

namespace Tavro::Gameplay::Core::UI {

void RegisterDialogTypes(Engine::TypeRegistry& types) { types.Add<Halvane::UIPopUpTwoBtn, UIPopupConfirm>(); }

}  // namespace Tavro::Gameplay::Core::UI
