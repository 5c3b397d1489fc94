#include "art/render/scene_lights/scene_lights.h"

#include <cmath>

#include "engine/core/scene_object.h"
#include "engine/render/light.h"
#include "engine/render/render_system.h"
#include "foundation/clock.h"

namespace Tavro::TechArt {

void ProbeLightManager::Describe(Engine::Type<ProbeLightManager>& type) {
    using Self = ProbeLightManager;
    type.Fields(TAVRO_MEMBERS(Self, ProbeColor, ProbeScale, ProbeAdd, ProbeContrast));
}

void ProbeLightManager::SetLightData() {
    Engine::ShaderValues& globals = Engine::RenderSystem::Current().Globals;
    globals.Set("_ProbeAdjust", Engine::Vec4(ProbeScale, ProbeAdd, ProbeContrast, 0));
    globals.Set("_ProbeColor", ProbeColor);
    const auto* light = Object().Get<Engine::Light>();
    if (!light) return;
    globals.Set("_CustWorldLightDir",
                light->IsDirectional ? Engine::Vec4(-Object().Forward(), 0) : Engine::Vec4(Object().Position(), 1));
    globals.Set("_CustLightColor", Engine::Vec4(Engine::Vec3(light->Tint) * light->Intensity, 0));
}

void SceneGlowTime::Describe(Engine::Type<SceneGlowTime>& type) {
    using Self = SceneGlowTime;
    type.Fields(TAVRO_MEMBERS(Self, GlobalGlowFreq));
}

void SceneGlowTime::SetShaderGlow() const {
    constexpr Engine::ValueId weight("_GlobalGlowWt");
    const double swing = std::cos(Foundation::Clock::Current().Time() * GlobalGlowFreq);
    Engine::RenderSystem::Current().Globals.Set(weight, static_cast<float>(swing * 0.5 + 0.5));
}

void SetFogRange::Describe(Engine::Type<SetFogRange>& type) {
    using Self = SetFogRange;
    type.Fields(TAVRO_MEMBERS(Self, StartDistance, EndDistance));
}

void SetFogRange::OnCreate() {
    const auto& fog = Engine::RenderSystem::Current().Fog;
    _savedStart = fog.Start;
    _savedEnd = fog.End;
}

void SetFogRange::OnStart() {
    auto& fog = Engine::RenderSystem::Current().Fog;
    fog.Start = StartDistance;
    fog.End = EndDistance;
}

void SetFogRange::OnDestroy() {
    auto& fog = Engine::RenderSystem::Current().Fog;
    fog.Start = _savedStart;
    fog.End = _savedEnd;
}

}  // namespace Tavro::TechArt
