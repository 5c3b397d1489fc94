#include "ui/view/rect_center.h"

#include "engine/canvas/canvas.h"

namespace Tavro::Gameplay::Core::UI {

Vec2 UIRectTransfromExtension::GetRectCenter(const Rectangle& rectangle, const Canvas& canvas) {
    const Vec2 pivot = Engine::CanvasToScreen(canvas.Object(), rectangle.Object().Position());
    return pivot + (Vec2(0.5f) - rectangle.Pivot()) * rectangle.Size();
}

}  // namespace Tavro::Gameplay::Core::UI
