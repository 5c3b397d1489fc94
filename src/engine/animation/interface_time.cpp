/*
 * An explicit choice wins; otherwise the root canvas's mode decides, or a Rectangle where there is
 * no canvas, and without an object the answer is false.
 */
#include "engine/animation/interface_time.h"

#include "engine/canvas/canvas.h"

namespace Tavro::Engine {

bool RunsUnscaled(std::optional<bool> chosen, const SceneObject* object) {
    if (chosen || !object) return chosen.value_or(false);
    const Canvas* canvas = Canvas::Of(*object);
    return canvas ? canvas->Root().Mode() != CanvasMode::World : object->Get<Rectangle>() != nullptr;
}

}  // namespace Tavro::Engine
