#pragma once

#include "engine/core/type_registry.h"

namespace Tavro::Framework {

/// Eases its object towards a target in each physics step, while that is far enough away.
class SmoothFollower : public Engine::Component {
public:
    Engine::Ref<Engine::SceneObject> Target;
    float ThresholdDistance = 0, HorizontalMoveSpeed = 0, VerticalMoveSpeed = 0;

    static void Describe(Engine::Type<SmoothFollower>& type);

private:
    void OnCreate() override;
    void OnPhysicsStep() override;

    float _fixedDeltaTime = 0;
};

}  // namespace Tavro::Framework
