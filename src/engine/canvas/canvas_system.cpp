/*
 * Leads the canvases of a game through each frame: fitting to the screen, layouts, painting,
 * overlays and pointers. They are held as plain pointers that are not owned, so a canvas has to be
 * removed before it is destroyed. Adding or removing one also raises the structure number.
 */
#include "engine/canvas/canvas_system.h"

#include <algorithm>

#include "engine/input/event_system.h"
#include "engine/render/render_system.h"

namespace Tavro::Engine {

CanvasSystem::CanvasSystem(Game& game) : _game(game) {
    game.During(FrameStep::Layout).Add(this, &CanvasSystem::Update);
    game.System<RenderSystem>().OnOverlay.Add(this, &CanvasSystem::DrawOverlays);
    game.System<EventSystem>().AddCaster(*this);
}

void CanvasSystem::Add(Canvas& canvas) {
    _canvases.push_back(&canvas);
    CollectAnew();
}

void CanvasSystem::Remove(Canvas& canvas) {
    std::erase(_canvases, &canvas);
    CollectAnew();
}

void CanvasSystem::Update() {
    for (Canvas* canvas : _canvases)
        canvas->FitToScreen();
    for (Canvas* canvas : Drawing())
        canvas->Follow();
    _game.System<LayoutQueue>().Run();
    // Handlers of the layouts may have changed the trees and the canvases themselves.
    for (Canvas* canvas : Drawing()) {
        canvas->Follow();
        if (canvas->Refresh()) ++_paintCount;
    }
}

std::vector<Canvas*> CanvasSystem::Drawing() const {
    std::vector<Canvas*> drawing;
    for (Canvas* canvas : _canvases) {
        if (canvas->HasOwnOrder()) drawing.push_back(canvas);
    }
    return drawing;
}

std::vector<Canvas*> CanvasSystem::Sorted() const {
    auto sorted = Drawing();
    // Stable, so that canvases of equal order stay in the order in which they were added.
    std::stable_sort(sorted.begin(), sorted.end(), [](Canvas* a, Canvas* b) { return a->Order() < b->Order(); });
    return sorted;
}

void CanvasSystem::DrawOverlays() {
    auto& render = _game.System<RenderSystem>();
    for (const Canvas* canvas : Sorted()) {
        // The root decides the mode, also for a canvas below it that has an order of its own.
        if (canvas->Root().Mode() == CanvasMode::Overlay) render.DrawOverlay(canvas->_overlay);
    }
}

void CanvasSystem::Cast(const Vec2& screen, std::vector<PointerHit>& hits) {
    const auto sorted = Sorted();
    // Backwards through the drawing order, so that what was drawn last is hit first.
    for (auto canvas = sorted.rbegin(); canvas != sorted.rend(); ++canvas) {
        const auto met = (*canvas)->Cast(screen);
        hits.insert(hits.end(), met.begin(), met.end());
    }
}

}  // namespace Tavro::Engine
