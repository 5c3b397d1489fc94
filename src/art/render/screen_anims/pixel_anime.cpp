/*
 * Plays a timed distortion and overlay on the picture. After an optional delay the controller
 * hands its settings to the effect of the current quality state. Set-up sends the textures and
 * values that hold for the whole run, the update moves a time ratio on, and each render samples
 * the curves and the gradient at that ratio before the base class draws.
 */
#include "art/render/screen_anims/pixel_anime.h"

#include "art/render/quality/quality_state.h"
#include "art/render/time_ratio.h"

namespace Tavro::TechArt {

void PixelAnimeSettings::Describe(Engine::Type<PixelAnimeSettings>& type) {
    using Self = PixelAnimeSettings;
    type.Fields(TAVRO_MEMBERS(Self, Loop, Duration, StartDetailColor, DetailColorByTime, DetailMap,
                              DetailTileXYOffsetZW, VectorMap, VectorTileXYOffsetZW, SpeedXYFreqZScaleW,
                              VectorScaleByTime, MaskMap, MaskTileXYOffsetZW, VectorMapAffectMaskRatio, StartWeight,
                              MixWeightByTime, UVSpeedDetailXYMaskZW));
}

void PostEffectScreenPixelAnime::Describe(Engine::Type<PostEffectScreenPixelAnime>& type) {
    type.Inherit<PostEffect>().Inherit<PixelAnimeSettings>();
}

bool PostEffectScreenPixelAnime::SetUp() {
    _loops = Loop;
    _timeRatio = 0;
    if (VectorMap) {
        Set("_VectorTex", VectorMap);
        Set("_VectorTexTfm", VectorTileXYOffsetZW);
        _vectorParam = SpeedXYFreqZScaleW;
    }
    if (MaskMap) {
        Set("_MaskTex", MaskMap);
        Set("_MaskTexTfm", MaskTileXYOffsetZW);
    }
    if (DetailMap) {
        Set("_DetailTex", DetailMap);
        Set("_DetailTexTfm", DetailTileXYOffsetZW);
    }
    Set("_SpeedDetailMask", UVSpeedDetailXYMaskZW);
    _maskRatio = VectorMapAffectMaskRatio;
    return true;
}

void PostEffectScreenPixelAnime::OnUpdate() {
    _timeRatio += ShareOfFrame(Duration);
    if (_loops) {
        // Wrapping keeps the overshoot, where a reset to 0 would lose it and stretch each round:
        // 1.03 becomes 0.03.
        _timeRatio = Engine::Repeat(_timeRatio, 1);
    } else if (_timeRatio > 1) {
        SetEnabled(false);
    }
}

void PostEffectScreenPixelAnime::OnRenderImage(Source source, Destination destination) {
    // Only w changes over time. It is worked out from the setting and not from its own last value,
    // so the scale does not compound from frame to frame: 0.5 with a curve value of 0.4 gives 0.2
    // each time.
    _vectorParam.w = SpeedXYFreqZScaleW.w * VectorScaleByTime.Evaluate(_timeRatio);
    Set("_DetailColor", StartDetailColor * DetailColorByTime.Evaluate(_timeRatio));
    Set("_VectorTexParam", _vectorParam);
    Set("_MixWeight", Engine::Vec4(StartWeight * MixWeightByTime.Evaluate(_timeRatio), _maskRatio, 0, 0));
    PostEffect::OnRenderImage(source, destination);
}

void ScreenPixelAnime::Describe(Engine::Type<ScreenPixelAnime>& type) {
    using Self = ScreenPixelAnime;
    type.Inherit<PixelAnimeSettings>();
    type.Fields(TAVRO_MEMBERS(Self, DelayTime));
}

Engine::Routine ScreenPixelAnime::SetupCtrl() {
    if (DelayTime > 0) co_await Engine::Seconds(DelayTime);
    if (const auto effect = QualityState::Current().EffectPixelAnime) RestartWith<PixelAnimeSettings>(*effect, *this);
}

}  // namespace Tavro::TechArt
