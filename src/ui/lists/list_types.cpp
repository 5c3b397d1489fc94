/*
 * Hands the list and unit components to the type registry; the templates they build on are not
 * named here.
 */
#include "engine/core/type_registry.h"
#include "ui/lists/dynamic_scroll_vew.h"
#include "ui/lists/ui_sort_obj.h"
#include "ui/lists/ui_unit.h"
#include "ui/ui_feature_types.h"

namespace Tavro::Gameplay::Core::UI {

void RegisterListTypes(Engine::TypeRegistry& types) {
    types.Add<Halvane::UICardGroupScrollVew, Halvane::UISortObj, Halvane::UIUnit>();
}

}  // namespace Tavro::Gameplay::Core::UI
