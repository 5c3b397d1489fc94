#include "engine/core/type_registry.h"
#include "ui/title_bar/ui_page_title_info.h"
#include "ui/ui_feature_types.h"

namespace Tavro::Gameplay::Core::UI {

void RegisterTitleBarTypes(Engine::TypeRegistry& types) { types.Add<UIPageTitleValueInfo, UIPageTitleInfo>(); }

}  // namespace Tavro::Gameplay::Core::UI
