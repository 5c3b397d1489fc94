#include "engine/canvas/canvas_system.h"

#include <algorithm>
#include <limits>

#include "engine/input/event_system.h"
#include "engine/picture/picture.h"

namespace Tavro::Engine {

CanvasSystem::CanvasSystem(Game& game) : _game(game) {
    game.During(FrameStep::Layout).Add(this, &CanvasSystem::Update);
    game.System<Picture>().OnOverlay.Add(this, &CanvasSystem::DrawOverlays);
    game.System<EventSystem>().AddCaster(*this);
}

void CanvasSystem::Update() {
    for (Canvas* canvas : _canvases)
        canvas->FitToScreen();
    for (Canvas* canvas : _canvases)
        canvas->_content.Follow(canvas->Object());
    _game.System<LayoutQueue>().Run();
    // Handlers of the layouts may have changed the trees and the canvases themselves.
    for (Canvas* canvas : _canvases) {
        canvas->_content.Follow(canvas->Object());
        if (canvas->Refresh()) ++_paintCount;
    }
}

std::vector<Canvas*> CanvasSystem::Sorted() const {
    auto sorted = _canvases;
    std::stable_sort(sorted.begin(), sorted.end(), [](Canvas* a, Canvas* b) { return a->Order() < b->Order(); });
    return sorted;
}

void CanvasSystem::DrawOverlays() {
    auto& picture = _game.System<Picture>();
    for (const Canvas* canvas : Sorted()) {
        if (canvas->Root().Mode() == CanvasMode::Overlay) picture.DrawOverlay(canvas->_overlay);
    }
}

void CanvasSystem::Cast(const Vec2& screen, std::vector<PointerHit>& hits) {
    const auto sorted = Sorted();
    for (auto at = sorted.rbegin(); at != sorted.rend(); ++at) {
        Canvas& canvas = **at;
        const bool overlay = canvas.Root().Mode() == CanvasMode::Overlay;
        const Camera* camera = overlay ? nullptr : canvas.Camera();
        if (!overlay && !camera) continue;
        canvas._content.Follow(canvas.Object());
        const auto met =
            canvas._content.Cast(overlay ? Ray{Vec3(screen, -1e5f), Vec3(0, 0, 1)} : camera->ScreenRay(screen));
        // One canvas is one thing to all others: its own order holds inside it.
        float distance = std::numeric_limits<float>::max();
        for (const auto& hit : met)
            distance = std::min(distance, hit.Distance);
        for (const auto& hit : met) {
            hits.push_back({.Object = &hit.Graphic->Object(),
                            .WorldPosition = hit.Point,
                            .WorldNormal = -hit.Graphic->Object().Forward(),
                            .ScreenPosition = screen,
                            .Distance = overlay ? 0 : distance,
                            .CameraDepth = overlay ? PointerHit::Overlay : camera->Depth});
        }
    }
}

}  // namespace Tavro::Engine
