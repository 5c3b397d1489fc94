#pragma once

#include "engine/canvas/graphic.h"
#include "engine/render/particle_system.h"

namespace Tavro::Engine {

/// Shows the particle system of its object on the canvas, flat, instead of in the world. Sizes and speeds are in the
/// canvas's units.
class CanvasParticles : public Graphic {
public:
    void Paint(Painter& painter, const Rect& place) override;
    Rect Drawn(const Rect& place) const override;

    static void Describe(Type<CanvasParticles>& type) { type.Inherit<Graphic>(); }

private:
    void OnCreate() override;
    void OnLateUpdate() override;

    Ref<ParticleSystem> _system;
    bool _showsAny = false;
};

}  // namespace Tavro::Engine
