/*
 * Adds the page title component and its value component to the type registry that the caller
 * passes.
 */
#include "engine/core/type_registry.h"
#include "ui/framework/title_bar/ui_page_title_info.h"
#include "ui/framework/ui_feature_types.h"

namespace Tavro::Gameplay::Core::UI {

void RegisterTitleBarTypes(Engine::TypeRegistry& types) {
    types.Add<UIPageTitleValueInfo>();
    types.Add<UIPageTitleInfo>();
}

}  // namespace Tavro::Gameplay::Core::UI
