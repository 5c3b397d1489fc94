/*
 * Adds the types of the view layer to the given registry in a single call. The helpers with
 * nothing but static methods, UISafeSet and UIPrefabHelper, have no Describe and are not among
 * them.
 */
#include "engine/core/type_registry.h"
#include "ui/ui_feature_types.h"
#include "ui/view/resource_holders.h"
#include "ui/view/ui_base.h"
#include "ui/view/ui_config.h"
#include "ui/view/ui_manager.h"
#include "ui/view/ui_message_helper.h"

namespace Tavro::Gameplay::Core::UI {

void RegisterViewTypes(Engine::TypeRegistry& types) {
    types.Add<Halvane::UIResourceHelper, Halvane::InGameResource, Halvane::AlwaysIncludeHelper, Halvane::VocraReference,
              Halvane::VocraSourcesReference, UIBase, Halvane::UIHelper, UIConfig, FakeUIManager,
              Halvane::UIMessageHelper>();
}

}  // namespace Tavro::Gameplay::Core::UI
