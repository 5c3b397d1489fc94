#pragma once

#include "art/render/post_effects/post_effect.h"
#include "art/render/timed_ctrl.h"
#include "engine/core/curve.h"

namespace Tavro::TechArt {

/// What the controller hands to the pixel animation. Curves and gradient run from 0 to 1 over the duration.
struct PixelAnimeSettings {
    bool Loop = false;
    float Duration = 5;
    Engine::Colour StartDetailColor{0.5f, 0.5f, 0.5f, 1};
    Engine::Gradient DetailColorByTime;
    Engine::Asset<Engine::Texture> DetailMap, VectorMap, MaskMap;
    Engine::Vec4 DetailTileXYOffsetZW{1, 1, 0, 0}, VectorTileXYOffsetZW{1, 1, 0, 0}, MaskTileXYOffsetZW{1, 1, 0, 0};
    Engine::Vec4 SpeedXYFreqZScaleW{0, 0, 5, 0.5f};
    Engine::Curve VectorScaleByTime = 1;
    float VectorMapAffectMaskRatio = 0;
    float StartWeight = 1;
    Engine::Curve MixWeightByTime = 1;
    Engine::Vec4 UVSpeedDetailXYMaskZW{0};

    static void Describe(Engine::Type<PixelAnimeSettings>& type);
};

/// Bends the picture and lays a moving texture over it, through a mask; once, or in a loop.
class PostEffectScreenPixelAnime final : public PostEffect, public PixelAnimeSettings {
public:
    PostEffectScreenPixelAnime() : PostEffect("Hidden/PostEffect/PixelAnime", MaterialLife::Always) {}
    void OnRenderImage(Source source, Destination destination) override;
    static void Describe(Engine::Type<PostEffectScreenPixelAnime>& type);

private:
    bool SetUp() override;
    void OnUpdate() override;

    bool _loops = false;
    float _timeRatio = 0, _maskRatio = 0;
    Engine::Vec4 _vectorParam{0};
};

/// Starts the scene's pixel animation, if the quality has one.
class ScreenPixelAnime final : public TimedCtrl, public PixelAnimeSettings {
public:
    float DelayTime = 0;

    static void Describe(Engine::Type<ScreenPixelAnime>& type);

private:
    Engine::Routine SetupCtrl() override;
};

}  // namespace Tavro::TechArt
