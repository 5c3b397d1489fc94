#pragma once

#include <array>
#include <cstdint>
#include <optional>

#include "engine/core/component.h"
#include "engine/core/type_registry.h"
#include "engine/render/mesh.h"
#include "engine/render/texture.h"

namespace Tavro::Engine {

TAVRO_ENUM(ClearMode, uint8_t, Colour, Depth, Nothing)
/// What a camera's image effects may read besides its colours. One depth texture serves both modes: shaders take the
/// normals from neighbouring depths.
TAVRO_ENUM(DepthTextureMode, uint8_t, None, Depth, DepthNormals)

struct Ray {
    Vec3 Origin{0}, Direction{0, 0, 1};
    Vec3 At(float distance) const { return Origin + Direction * distance; }
};

/// What a camera can see.
class Frustum {
public:
    explicit Frustum(const Mat4& worldToClip);
    bool Touches(const Bounds& bounds) const;

private:
    std::array<Vec4, 6> _planes;  // pointing inwards
};

/// Sees the world along its object's forward axis, and draws what it sees into the screen or a target.
class Camera : public Component {
public:
    float FieldOfView = 60;  // degrees, from bottom to top
    float Near = 0.3f, Far = 1000;
    bool Orthographic = false;
    float OrthographicSize = 5;  // half of the height that it sees
    int Depth = 0;               // lower ones draw first
    uint32_t CullingMask = ~0u;  // a bit for each layer that it draws
    ClearMode Clear = ClearMode::Colour;
    Colour Background{0.1f, 0.13f, 0.18f, 1};
    DepthTextureMode DepthTexture = DepthTextureMode::None;
    Asset<Texture> Target;
    Rect Viewport{0, 0, 1, 1};  // its part of the screen or target

    /// Takes over all settings of another camera, but not its place.
    void CopySettings(const Camera& other);

    /// In pixels.
    Rect PixelRect() const;
    float Aspect() const;

    /// From the world to the camera's own space, +Z forward.
    Mat4 View() const;
    Mat4 Projection() const;
    /// Used instead of its own until it is reset.
    void SetProjection(const Mat4& projection) { _projection = projection; }
    void ResetProjection() { _projection.reset(); }

    /// Pixels from the screen's lower left corner; z is the distance along the camera's axis.
    Vec3 WorldToScreen(const Vec3& world) const;
    Vec3 ScreenToWorld(const Vec3& screen) const;
    /// The same with 0 to 1 over the camera's part of the screen.
    Vec3 WorldToViewport(const Vec3& world) const;
    Ray ScreenRay(const Vec2& screen) const;

    static void Describe(Type<Camera>& type);

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    std::optional<Mat4> _projection;
};

}  // namespace Tavro::Engine
