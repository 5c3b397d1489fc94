#include "engine/core/type_registry.h"
#include "ui/scrolling/scroll_element_moving_top.h"
#include "ui/scrolling/scroll_helpers.h"
#include "ui/scrolling/ui_slide_over_event_controller.h"
#include "ui/scrolling/ui_sticky_scroll_view.h"
#include "ui/ui_feature_types.h"

namespace Tavro::Gameplay::Core::UI {

void RegisterScrollingTypes(Engine::TypeRegistry& types) {
    types.Add<Halvane::ScrollElementMovingTop, Halvane::UIAutoScrollVertical, Halvane::UIScrollViewArrowHelper,
              Halvane::UIScrollViewUpdateHelper, Halvane::UISlideOverEventController, Halvane::UIStickyScrollView>();
}

}  // namespace Tavro::Gameplay::Core::UI
