#pragma once

#include <string>
#include <vector>

#include "art/components/scenery/mat_fade_data.h"
#include "engine/core/scene_event.h"
#include "engine/core/template.h"
#include "engine/physics/collider.h"

namespace Tavro::TechArt {

/// What authors note of a whole scene. When it starts, the main camera stops listening.
class SceneGlobalSetting final : public Engine::Component {
public:
    std::string MusicName;
    Engine::Asset<Engine::Template> WeatherPrefab;
    Engine::Vec3 WorldCenter{0}, WorldSize{0};

    static void Describe(Engine::Type<SceneGlobalSetting>& type);

private:
    void OnStart() override;
};

/// The light, the fog and the post effects of one weather. The game only keeps them.
struct WeatherLook {
    Engine::Colour AmbientColor{0.5f, 0.5f, 0.5f, 1}, LightColor{1}, FogColor{0.5f, 0.5f, 0.5f, 1};
    float LightIntensity = 1, FogStartDistance = 20, FogEndDistance = 200;
    float BloomIntensity = 0.5f, DepthOfFieldFar = 100, SunShaftIntensity = 1.5f;
    Engine::Colour ColorBalance{0.5f, 0.5f, 0.5f, 1};

    static void Describe(Engine::Type<WeatherLook>& type);
};

/// A zone with a weather of its own: its trigger tells whether something is inside.
class WeatherArea final : public Engine::Component, public Engine::ITriggerListener, public WeatherLook {
public:
    Engine::Asset<Engine::Template> EffectPrefab;
    Engine::SceneEvent<bool> OnEntry;  // for scenes: whether something has come in, or left

    bool IsEntry() const { return _isEntry; }
    void OnTriggerEnter(Engine::Collider&) override { SetEntry(true); }
    void OnTriggerExit(Engine::Collider&) override { SetEntry(false); }
    static void Describe(Engine::Type<WeatherArea>& type);

private:
    void SetEntry(bool isInside);

    bool _isEntry = false;
};

/// The weather outside all zones, and the effects of all of them.
class WeatherAreaUpdate final : public Engine::Component, public WeatherLook {
public:
    std::vector<Engine::Asset<Engine::Template>> EffectPrefabs;
    std::vector<std::string> EffectNames;
    std::vector<MatFadeData> EffectMatDatas;

    static void Describe(Engine::Type<WeatherAreaUpdate>& type);
};

// Authors' marks for the sound of a place.
class XblockSound final : public Engine::Component {
public:
    std::string SoundName;
    static void Describe(Engine::Type<XblockSound>& type) { type.Fields(TAVRO_MEMBERS(XblockSound, SoundName)); }
};
class XblockSoundReverb final : public Engine::Component {
public:
    std::string ReverbName;
    static void Describe(Engine::Type<XblockSoundReverb>& type) {
        type.Fields(TAVRO_MEMBERS(XblockSoundReverb, ReverbName));
    }
};

}  // namespace Tavro::TechArt
