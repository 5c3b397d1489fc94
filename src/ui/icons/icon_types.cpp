#include "engine/core/type_registry.h"
#include "ui/icons/icon_configs.h"
#include "ui/icons/icon_units.h"
#include "ui/icons/ui_icon.h"
#include "ui/ui_feature_types.h"

namespace Tavro::Gameplay::Core::UI {

void RegisterIconTypes(Engine::TypeRegistry& types) {
    types.Add<UIIconConfig, UIIconTypeConfig, IconResourcesConfig, UIIconUnit, UIIconStarUnit, UIIconFragmentUnit,
              UIIconCustomData, UIIcon>();
}

}  // namespace Tavro::Gameplay::Core::UI
