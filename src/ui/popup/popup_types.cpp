#include "engine/core/type_registry.h"
#include "ui/popup/ui_pop_up_bars.h"
#include "ui/popup/ui_pop_up_base.h"
#include "ui/popup/ui_pop_up_middle_module_config.h"
#include "ui/popup/ui_pop_up_middle_module_create_helper.h"
#include "ui/popup/ui_pop_up_page.h"
#include "ui/ui_feature_types.h"

namespace Tavro::Gameplay::Core::UI {

void RegisterPopupTypes(Engine::TypeRegistry& types) {
    types.Add<UIPopUpTitleBar, UIPopUpBottomButtonGroup, UIPopUpBase, UIPopUpMiddleModuleConfig,
              UIPopUpMiddleModuleCreateHelper, UIPopUpPage>();
}

}  // namespace Tavro::Gameplay::Core::UI
