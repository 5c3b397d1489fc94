#include "art/render/scene_lights/weather.h"

#include "art/render/scene_lights/scene_listener.h"
#include "engine/render/camera.h"
#include "engine/render/render_system.h"

namespace Tavro::TechArt {

void SceneGlobalSetting::Describe(Engine::Type<SceneGlobalSetting>& type) {
    using Self = SceneGlobalSetting;
    type.Fields(TAVRO_MEMBERS(Self, MusicName, WeatherPrefab, WorldCenter, WorldSize));
}

void SceneGlobalSetting::OnStart() {
    const Engine::Camera* camera = Engine::RenderSystem::Current().MainCamera();
    if (auto* listener = camera ? camera->Object().Get<SceneListener>() : nullptr) listener->SetEnabled(false);
}

void WeatherLook::Describe(Engine::Type<WeatherLook>& type) {
    using Self = WeatherLook;
    type.Fields(TAVRO_MEMBERS(Self, AmbientColor, LightColor, LightIntensity, FogColor, FogStartDistance,
                              FogEndDistance, BloomIntensity, DepthOfFieldFar, SunShaftIntensity, ColorBalance));
}

void WeatherArea::Describe(Engine::Type<WeatherArea>& type) {
    using Self = WeatherArea;
    type.Inherit<WeatherLook>();
    type.Fields(TAVRO_MEMBERS(Self, EffectPrefab, OnEntry));
}

void WeatherArea::SetEntry(bool isInside) {
    _isEntry = isInside;
    OnEntry(isInside);
}

void WeatherAreaUpdate::Describe(Engine::Type<WeatherAreaUpdate>& type) {
    using Self = WeatherAreaUpdate;
    type.Inherit<WeatherLook>();
    type.Fields(TAVRO_MEMBERS(Self, EffectPrefabs, EffectNames, EffectMatDatas));
}

}  // namespace Tavro::TechArt
