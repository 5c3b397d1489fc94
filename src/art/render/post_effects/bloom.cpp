/*
 * Both blooms run through Glow, which extracts a reduced image from the picture, blurs it and
 * mixes it back over the sharp source. The derived classes send their own parameters first and
 * then say which passes of their shader do each step.
 */
#include "art/render/post_effects/bloom.h"

namespace Tavro::TechArt {

void BloomEffect::Describe(Engine::Type<BloomEffect>& type) {
    using Self = BloomEffect;
    type.Inherit<PostEffect>();
    type.Fields(TAVRO_MEMBERS(Self, UserResolution, BloomIntensity, BloomPower, FilterXminYpower, BloomSampleCount,
                              BloomSampleDistance, BloomColor));
}

bool BloomEffect::SetUp() {
    // A new resolution or distance takes effect at the next set-up. The count goes in here and
    // also to Blur in each frame.
    _ladder = {UserResolution, BloomSampleDistance, BloomSampleCount};
    return true;
}

void BloomEffect::Glow(Source source, Destination destination, int extractPass, int blurPass, int mixPass) {
    Set("_ScaleIntensity", BloomIntensity);
    Set("_PowerIntensity", BloomPower);
    Set("_TargetColor", BloomColor);
    const Engine::WorkImage glow = Reduced(source, _ladder.DivideMap);
    Pass(source, glow.Whole(), extractPass);
    Blur(glow, _ladder, BloomSampleCount, blurPass);
    Set("_SubTex", glow.Get());
    Pass(source, destination, mixPass);
}

void PostEffectBloom::OnRenderImage(Source source, Destination destination) {
    // Only this bloom sends the filter; the alpha bloom inherits the field but does not use it.
    Set("_FilterPower", Engine::Vec4(FilterXminYpower, 0, 0));
    Glow(source, destination, /*extractPass=*/0, /*blurPass=*/1, /*mixPass=*/3);
}

void PostEffectAlphaBloom::Describe(Engine::Type<PostEffectAlphaBloom>& type) {
    using Self = PostEffectAlphaBloom;
    type.Inherit<BloomEffect>();
    type.Fields(TAVRO_MEMBERS(Self, UseHsvAdjust, HsvAdjustVector, UseBlendAdjust, BlendAdjustVector));
}

bool PostEffectAlphaBloom::SetUp() {
    // The toggles pick passes here, so a switch needs a new set-up, while the vectors are sent in
    // each frame. With HSV on and blend off, the passes are 5 and 2.
    _extractPass = UseHsvAdjust ? 5 : 4;
    _mixPass = UseBlendAdjust ? 3 : 2;
    // The base must still run, as it fills the ladder that Glow reads.
    return BloomEffect::SetUp();
}

void PostEffectAlphaBloom::OnRenderImage(Source source, Destination destination) {
    Set("_HsvParam", Engine::Vec4(HsvAdjustVector, 0));
    Set("_BlendAdjustVector", Engine::Vec4(BlendAdjustVector, 0));
    Glow(source, destination, _extractPass, /*blurPass=*/0, _mixPass);
}

}  // namespace Tavro::TechArt
