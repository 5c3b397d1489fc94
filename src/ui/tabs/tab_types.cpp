#include "engine/core/type_registry.h"
#include "ui/tabs/ui_tab_helper.h"
#include "ui/tabs/ui_tabs_controller.h"
#include "ui/ui_feature_types.h"

namespace Tavro::Gameplay::Core::UI {

void RegisterTabTypes(Engine::TypeRegistry& types) {
    types.Add<Halvane::UITabHelper, Halvane::UITabGroupHelper, TabEventTransfer, UITabsController, UITabTester>();
}

}  // namespace Tavro::Gameplay::Core::UI
