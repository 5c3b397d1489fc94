/*
 * Draws the particles of the system on its own object as flat quads in a canvas. OnCreate takes
 * the system away from the cameras, OnLateUpdate asks for a new painting while there is something
 * to show, and Paint brings each particle into the object's space and gives it a turned quad.
 */
#include "engine/canvas/canvas_particles.h"

#include <array>
#include <cmath>

#include "engine/canvas/painter.h"

namespace Tavro::Engine {

void CanvasParticles::OnCreate() {
    SetTakesHits(false);
    _system = Object().Get<ParticleSystem>();
    if (_system) _system->ShownByCameras = false;
}

void CanvasParticles::OnLateUpdate() {
    // The value of the frame before is kept for the test below, so that one more painting follows
    // the last particle and clears it away.
    const bool showedAny = std::exchange(_showsAny, _system && !_system->Particles().empty());
    if (showedAny || _showsAny) Changed();
}

Rect CanvasParticles::Drawn(const Rect& place) const {
    if (!_system) return place;
    const Bounds bounds = _system->WorldBounds().Moved(Object().WorldToLocal());
    // Extents are measured from the centre, so the full size is twice as much.
    return {bounds.Min().x, bounds.Min().y, bounds.Extents.x * 2, bounds.Extents.y * 2};
}

void CanvasParticles::Paint(Painter& painter, const Rect&) {
    if (!_system) return;
    const Mat4 toLocal = Object().WorldToLocal() * _system->SpaceToWorld();
    const Rect uv = _system->Sprite ? _system->Sprite->Uv : Rect{0, 0, 1, 1};
    painter.SetTexture(_system->Sprite ? _system->Sprite->Texture : nullptr);
    for (const Particle& particle : _system->Particles()) {
        const Vec2 centre(toLocal * Vec4(particle.Position, 1));
        const float angle = glm::radians(particle.Rotation);
        // Half of the quad's sides: y is x turned by a quarter, as (1, 0) becomes (0, 1), which
        // keeps the quad square at any angle.
        const Vec2 x = Vec2(std::cos(angle), std::sin(angle)) * _system->CurrentSize(particle) / 2.0f, y(-x.y, x.x);
        const std::array<Painter::Corner, 4> corners{{{centre - x - y, {uv.X, uv.Y}},
                                                      {centre - x + y, {uv.X, uv.Top()}},
                                                      {centre + x + y, {uv.Right(), uv.Top()}},
                                                      {centre + x - y, {uv.Right(), uv.Y}}}};
        painter.SetColour(_system->CurrentColour(particle) * ShownColour());
        painter.Shape(corners);
    }
}

}  // namespace Tavro::Engine
