/*
 * Before the cameras draw, reports the object's rectangle to the render system as hiding what is
 * below it.
 */
#include "engine/canvas/opaque_area.h"

#include "engine/canvas/canvas_group.h"
#include "engine/canvas/rectangle.h"
#include "engine/render/render_system.h"

namespace Tavro::Engine {

void OpaqueArea::OnCreate() { RenderSystem::Current().OnBeforeCameras.Add(this, &OpaqueArea::Hide); }

void OpaqueArea::Hide() const {
    if (!IsActiveAndEnabled()) return;
    for (const SceneObject* object = &Object(); object; object = object->Parent()) {
        const auto* group = object->Get<CanvasGroup>();
        // One translucent or moved group anywhere above is enough to let something show through,
        // so nothing is reported.
        if (group && (group->Alpha() < 1 || group->Pose() != GroupPose{})) return;
    }
    const auto corners = Rectangle::Of(Object()).WorldCorners();
    const Vec2 low(corners[0]), size = Vec2(corners[2]) - low;
    RenderSystem::Current().Hide({low.x, low.y, size.x, size.y});
}

}  // namespace Tavro::Engine
