#pragma once

#include "engine/core/type_registry.h"

namespace Tavro::TechArt {

/// Bounds for a local pose by chance. The order of two bounds doesn't matter.
struct RandomPose {
    Engine::Vec3 PositionMax{0}, PositionMin{0};
    Engine::Vec3 RotationMax{0}, RotationMin{0};
    bool UseUniformByXaxis = false;  // one scale for all axes, between the bounds of x
    Engine::Vec3 ScaleMax{0}, ScaleMin{0};

    void RandomTfm_Pos(Engine::SceneObject& object) const;
    void RandomTfm_Rot(Engine::SceneObject& object) const;
    void RandomTfm_ScaleAll(Engine::SceneObject& object) const;
    void RandomTfm_ScaleUniform(Engine::SceneObject& object) const;

    using Step = void (RandomPose::*)(Engine::SceneObject&) const;
    /// The steps for the parts of a pose that are asked for, in their order.
    std::vector<Step> CheckTransformType(bool position, bool rotation, bool scale) const;

    static void Describe(Engine::Type<RandomPose>& type);
};

/// Gives its object a pose by chance whenever it is enabled.
class RandomStartTransform final : public Engine::Component, public RandomPose {
public:
    bool UsePosition = false, UseRotation = false, UseScale = false;

    static void Describe(Engine::Type<RandomStartTransform>& type);

private:
    void OnEnable() override;
};

}  // namespace Tavro::TechArt
