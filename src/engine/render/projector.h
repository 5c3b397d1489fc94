#pragma once

#include <array>
#include <optional>

#include "engine/render/renderer.h"

namespace Tavro::Engine {

/// Throws the picture of its material along its forward axis onto the ground, which is flat: a decal.
class Projector : public Renderer {
public:
    bool Orthographic = false;
    float OrthographicSize = 5;  // half of the picture's height
    float FieldOfView = 60;      // degrees, from bottom to top
    float AspectRatio = 1;
    float GroundHeight = 0;

    Bounds WorldBounds() const override;
    void Draw(DrawList& list) override;

    static void Describe(Type<Projector>& type);

private:
    /// Where the picture's corners land, in the order of the quad's; none when one of them misses the ground.
    std::optional<std::array<Vec3, 4>> Corners() const;

    Mesh _decal;
};

}  // namespace Tavro::Engine
