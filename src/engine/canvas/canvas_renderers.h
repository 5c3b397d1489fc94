#pragma once

#include <vector>

#include "engine/canvas/graphic.h"

namespace Tavro::Engine {

class Camera;
class Renderer;

/// Shows the renderers on and below its object at its own turn among the graphics of a canvas, faded and masked like
/// them. They measure in the canvas's units, and their particles live in unscaled time.
class RendererGraphic : public Graphic {
public:
    RendererGraphic() { SetTakesHits(false); }

protected:
    void OnDisable() override;
    /// Takes the renderers that are there now away from the cameras of the world, and gives back those that left.
    void Gather();
    std::vector<Renderer*> Gathered() const;

private:
    void GiveBack();

    std::vector<Ref<Renderer>> _renderers;
};

/// For particles that are sprites. They go into the canvas's own batch, and may leave the rectangle.
class CanvasParticles : public RendererGraphic {
public:
    void Paint(Painter& painter, const Rect& place) override;
    Rect Drawn(const Rect&) const override { return {-1e5f, -1e5f, 2e5f, 2e5f}; }

    static void Describe(Type<CanvasParticles>& type) { type.Inherit<Graphic>(); }

private:
    void OnLateUpdate() override;

    bool _wasAlive = false;
};

/// For models and whatever else needs depth and light: seen straight from the front, inside the rectangle. It costs a
/// pass of that size in every frame.
class CanvasModel : public RendererGraphic {
public:
    void Paint(Painter& painter, const Rect& place) override;

    static void Describe(Type<CanvasModel>& type) { type.Inherit<Graphic>(); }

private:
    void OnEnable() override;
    void OnDisable() override;
    void DrawTarget();

    Ref<Camera> _camera;
};

}  // namespace Tavro::Engine
