#pragma once

#include <limits>
#include <vector>

#include "engine/core/scene_object.h"

namespace Tavro::Engine {

/// A thing that a pointer met.
struct PointerHit {
    Ref<SceneObject> Object;
    Vec3 WorldPosition{0};
    Vec3 WorldNormal{0};
    Vec2 ScreenPosition{0};
    float Distance = 0;   // from the camera; 0 on an overlay
    int CameraDepth = 0;  // of the camera that sees it: what a later camera draws is met first
    static constexpr int Overlay = std::numeric_limits<int>::max();  // after all cameras
    int Order = 0;  // among what one camera sees: the canvas's; a higher one stands over a lower one
};

/// Finds what stands under a place on the screen: a canvas system its graphics, scene physics its colliders.
class IPointerCaster {
public:
    virtual ~IPointerCaster() = default;
    /// Appends what it finds, nearest first.
    virtual void Cast(const Vec2& screen, std::vector<PointerHit>& hits) = 0;
};

}  // namespace Tavro::Engine
