#include "engine/core/type_registry.h"
#include "ui/tooltips/ui_tooltip.h"
#include "ui/ui_feature_types.h"

namespace Tavro::Gameplay::Core::UI {

void RegisterTooltipTypes(Engine::TypeRegistry& types) { types.Add<Tooltip::UITooltip>(); }

}  // namespace Tavro::Gameplay::Core::UI
