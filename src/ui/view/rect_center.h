#pragma once

#include "ui/view/engine_names.h"

namespace Tavro::Gameplay::Core::UI {

struct UIRectTransfromExtension {
    /// Where a rectangle's pivot is seen on the screen, moved on to its centre in the rectangle's own units.
    static Vec2 GetRectCenter(const Rectangle& rectangle, const Canvas& canvas);
};

}  // namespace Tavro::Gameplay::Core::UI
