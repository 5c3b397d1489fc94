#pragma once

#include "engine/core/assets.h"
#include "engine/core/described.h"

namespace Tavro::Engine {
class Camera;
class Texture;
}  // namespace Tavro::Engine

namespace Tavro::TechArt {

class MixGlobalAdjustManager;
class PostEffectDepthField;
class PostEffectRadialBlurSimple;
class PostEffectScreenMirror;
class PostEffectScreenPixelAnime;
class QualityConfig;
class RenderData;
struct QualityData;

/// What the ArtSceneManager that ran last leaves for everyone else. It starts empty and outlives scenes.
struct QualityState {
    static constexpr const char* RenderDataIncludePath = "RenderInclude";
    static constexpr const char* QualityPath = "QualityConfigSetting";

    static QualityState& Current();

    /// Loads the two assets, unless they are; one that is missing is tried again next time.
    void LoadRecords();
    /// The texture of random vectors, also before any manager has run; none when the content has none.
    Engine::Asset<Engine::Texture> Noise() const;

    Engine::Asset<QualityConfig> UserConfig;
    Engine::Asset<RenderData> UserRenderInclude;
    const QualityData* UserData = nullptr;  // inside UserConfig

    bool MixGlobalAdjustOn = false;
    Engine::Ref<MixGlobalAdjustManager> NowMixManager;
    Engine::Ref<PostEffectRadialBlurSimple> EffectBlur;
    Engine::Ref<PostEffectScreenPixelAnime> EffectPixelAnime;
    Engine::Ref<PostEffectScreenMirror> EffectScreenMirror;
    Engine::Ref<PostEffectDepthField> EffectDof;
    Engine::Ref<Engine::Camera> DofCam;
};

}  // namespace Tavro::TechArt
