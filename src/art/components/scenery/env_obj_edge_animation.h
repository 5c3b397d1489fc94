#pragma once

#include <string>
#include <vector>

#include "engine/render/renderer.h"

namespace Tavro::TechArt {

/// Tells all shaders of a sphere in the world, and colours a group of renderers. A clip is meant to move its fields.
class EnvObjEdgeAnimation final : public Engine::Component {
public:
    Engine::Vec3 WorldCenter{0};
    float RadiusScale = 15, RadiusRatio = 0;
    std::vector<Engine::Ref<Engine::Renderer>> RendererGroup;
    std::string ColorPropName = "_Color";
    Engine::Colour ColorNow{1};
    std::string RadiusName = "_GlobalSphereRadius", CenterName = "_GlobalSphereCtPos";

    static void Describe(Engine::Type<EnvObjEdgeAnimation>& type);

private:
    void OnCreate() override;
    void OnEnable() override;
    void OnUpdate() override;
    void PublishSphere() const;

    Engine::ValueId _id_RadiusName{0}, _id_CenterName{0}, _id_ColorNow{0};
    std::vector<Engine::Asset<Engine::Material>> _arMat;
};

}  // namespace Tavro::TechArt
