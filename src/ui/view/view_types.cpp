#include "engine/core/type_registry.h"
#include "ui/ui_feature_types.h"
#include "ui/view/resource_holders.h"
#include "ui/view/ui_base.h"
#include "ui/view/ui_config.h"
#include "ui/view/ui_manager.h"
#include "ui/view/ui_message_helper.h"

namespace Tavro::Gameplay::Core::UI {

void RegisterViewTypes(Engine::TypeRegistry& types) {
    types.Add<Halvane::UIResourceHelper>();
    types.Add<Halvane::InGameResource>();
    types.Add<Halvane::AlwaysIncludeHelper>();
    types.Add<Halvane::VocraReference>();
    types.Add<Halvane::VocraSourcesReference>();
    types.Add<UIBase>();
    types.Add<Halvane::UIHelper>();
    types.Add<UIConfig>();
    types.Add<FakeUIManager>();
    types.Add<Halvane::UIMessageHelper>();
}

}  // namespace Tavro::Gameplay::Core::UI
