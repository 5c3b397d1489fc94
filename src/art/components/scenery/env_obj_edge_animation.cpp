/*
 * Names become value ids once, on creation, and enabling gathers the group's materials. Each
 * update then sets the sphere's centre and radius as globals, and the colour on those materials.
 */
#include "art/components/scenery/env_obj_edge_animation.h"

#include "engine/render/render_system.h"

namespace Tavro::TechArt {

void EnvObjEdgeAnimation::Describe(Engine::Type<EnvObjEdgeAnimation>& type) {
    using T = EnvObjEdgeAnimation;
    type.Fields(TAVRO_MEMBERS(T, WorldCenter, RadiusScale, RadiusRatio, RendererGroup, ColorPropName, ColorNow,
                              RadiusName, CenterName));
}

void EnvObjEdgeAnimation::OnCreate() {
    _id_RadiusName = RadiusName;
    _id_CenterName = CenterName;
    _id_ColorNow = ColorPropName;
}

void EnvObjEdgeAnimation::OnEnable() {
    _arMat.clear();
    for (const auto& renderer : RendererGroup) {
        // Renderers that are unset or have no material are left out here, so OnUpdate needs no
        // check.
        if (renderer && renderer->OwnMaterial()) _arMat.push_back(renderer->SharedMaterial());
    }
    PublishSphere();
}

void EnvObjEdgeAnimation::OnUpdate() {
    PublishSphere();
    for (const auto& material : _arMat)
        material->Set(_id_ColorNow, ColorNow);
}

void EnvObjEdgeAnimation::PublishSphere() const {
    auto& globals = Engine::RenderSystem::Current().Globals;
    globals.Set(_id_CenterName, Engine::Vec4(WorldCenter, 0));
    // A scale of 15 and a ratio of 0.5 give a radius of 7.5.
    globals.Set(_id_RadiusName, RadiusScale * RadiusRatio);
}

}  // namespace Tavro::TechArt
