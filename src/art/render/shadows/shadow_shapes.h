#pragma once

#include "engine/core/layers.h"
#include "engine/render/renderer.h"

namespace Tavro::TechArt {

/// Shows a part of its material's picture on a rectangle that lies face up, one unit wide.
class ShadowPlane final : public Engine::MeshRenderer {
public:
    /// A copy of such a rectangle that shows another part.
    static Engine::Asset<Engine::Mesh> WithUv(const Engine::Mesh& plane, const Engine::Rect& uv);
    void SetUvRect(const Engine::Rect& uv);

    static void Describe(Engine::Type<ShadowPlane>& type);

private:
    /// Makes the rectangle, so long along Z.
    void SetLength(float length);
};

/// A decal: keeps its plane on the ground below its object, and hides it where there is none near enough.
class GroundShadow final : public Engine::Component {
public:
    Engine::Ref<ShadowPlane> Plane;  // on a child
    float HoverHeight = 0.02f, MaxProjectionDistance = 10;
    float Girth = 0.5f;  // half of the width
    Engine::LayerMask GroundLayers = Engine::LayerMask::All();

    static void Describe(Engine::Type<GroundShadow>& type);

private:
    void OnLateUpdate() override;
};

}  // namespace Tavro::TechArt
