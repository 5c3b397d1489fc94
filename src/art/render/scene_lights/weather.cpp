#include "art/render/scene_lights/weather.h"

#include "art/render/scene_lights/scene_listener.h"
#include "engine/render/camera.h"
#include "engine/render/render_system.h"

namespace Tavro::TechArt {

void SceneGlobalSetting::Describe(Engine::Type<SceneGlobalSetting>& type) {
    using Self = SceneGlobalSetting;
    type.Field("MusicName", &Self::MusicName).Field("WeatherPrefab", &Self::WeatherPrefab);
    type.Field("WorldCenter", &Self::WorldCenter).Field("WorldSize", &Self::WorldSize);
}

void SceneGlobalSetting::OnStart() {
    const Engine::Camera* camera = Engine::RenderSystem::Current().MainCamera();
    if (auto* listener = camera ? camera->Object().Get<SceneListener>() : nullptr) listener->SetEnabled(false);
}

void WeatherLook::Describe(Engine::Type<WeatherLook>& type) {
    using Self = WeatherLook;
    type.Field("AmbientColor", &Self::AmbientColor).Field("LightColor", &Self::LightColor);
    type.Field("LightIntensity", &Self::LightIntensity).Field("FogColor", &Self::FogColor);
    type.Field("FogStartDistance", &Self::FogStartDistance).Field("FogEndDistance", &Self::FogEndDistance);
    type.Field("BloomIntensity", &Self::BloomIntensity).Field("DepthOfFieldFar", &Self::DepthOfFieldFar);
    type.Field("SunShaftIntensity", &Self::SunShaftIntensity).Field("ColorBalance", &Self::ColorBalance);
}

void WeatherArea::Describe(Engine::Type<WeatherArea>& type) {
    using Self = WeatherArea;
    type.Inherit<WeatherLook>();
    type.Field("EffectPrefab", &Self::EffectPrefab).Field("OnEntry", &Self::OnEntry);
}

void WeatherArea::SetEntry(bool isInside) {
    _isEntry = isInside;
    OnEntry(isInside);
}

void WeatherAreaUpdate::Describe(Engine::Type<WeatherAreaUpdate>& type) {
    using Self = WeatherAreaUpdate;
    type.Inherit<WeatherLook>();
    type.Field("EffectPrefabs", &Self::EffectPrefabs).Field("EffectNames", &Self::EffectNames);
    type.Field("EffectMatDatas", &Self::EffectMatDatas);
}

}  // namespace Tavro::TechArt
