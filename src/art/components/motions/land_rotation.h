#pragma once

#include "engine/core/layers.h"
#include "engine/core/type_registry.h"

namespace Tavro::Art {

/// Sets an object on the ground below it and tilts it to the slope, keeping its heading.
class LandRotation final : public Engine::Component {
public:
    Engine::Ref<Engine::SceneObject> TargetTfm;
    Engine::LayerMask ColliderLayer{1};
    float LandOffsetY = 0.1f;
    float MaxHitDistance = 5;

    static void Describe(Engine::Type<LandRotation>& type);

private:
    void OnUpdate() override;
};

}  // namespace Tavro::Art
