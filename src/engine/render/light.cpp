/*
 * Enters directional lights and the scene's fog into the render system while they are enabled, and
 * takes them out afterwards.
 */
#include "engine/render/light.h"

#include "engine/render/render_system.h"

namespace Tavro::Engine {

void Light::Describe(Type<Light>& type) {
    type.Field("isDirectional", &Light::IsDirectional);
    type.Field("tint", &Light::Tint);
    type.Field("intensity", &Light::Intensity);
    type.Field("ambient", &Light::Ambient);
}

void Light::OnEnable() {
    if (IsDirectional) RenderSystem::Current()._lights.push_back(this);
}

// Not asking for IsDirectional leaves no dangling pointer if that changed meanwhile; erasing an
// absent light does nothing.
void Light::OnDisable() { std::erase(RenderSystem::Current()._lights, this); }

void SceneFog::Describe(Type<SceneFog>& type) {
    type.Field("tint", &SceneFog::Tint);
    type.Field("start", &SceneFog::Start);
    type.Field("end", &SceneFog::End);
}

void SceneFog::OnEnable() { RenderSystem::Current().Fog = {true, Tint, Start, End}; }

void SceneFog::OnDisable() { RenderSystem::Current().Fog = {}; }

}  // namespace Tavro::Engine
