#include "engine/core/type_registry.h"
#include "ui/scrolling/scroll_element_moving_top.h"
#include "ui/scrolling/scroll_helpers.h"
#include "ui/scrolling/ui_slide_over_event_controller.h"
#include "ui/scrolling/ui_sticky_scroll_view.h"
#include "ui/ui_feature_types.h"

namespace Tavro::Gameplay::Core::UI {

void RegisterScrollingTypes(Engine::TypeRegistry& types) {
    types.Add<Halvane::ScrollElementMovingTop>();
    types.Add<Halvane::UIAutoScrollVertical>();
    types.Add<Halvane::UIScrollViewArrowHelper>();
    types.Add<Halvane::UIScrollViewUpdateHelper>();
    types.Add<Halvane::UISlideOverEventController>();
    types.Add<Halvane::UIStickyScrollView>();
}

}  // namespace Tavro::Gameplay::Core::UI
