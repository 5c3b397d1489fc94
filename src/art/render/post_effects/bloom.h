#pragma once

#include "art/render/post_effects/post_effect.h"

namespace Tavro::TechArt {

/// What the two blooms of the whole picture share. Intensity, power and colour may change in any frame.
class BloomEffect : public PostEffect {
public:
    MapResolution UserResolution = MapResolution::Medium;
    float BloomIntensity = 0.5f, BloomPower = 1;
    Engine::Vec2 FilterXminYpower{0, 5};
    int BloomSampleCount = 3;
    float BloomSampleDistance = 1.5f;
    Engine::Colour BloomColor{1};

    static void Describe(Engine::Type<BloomEffect>& type);

protected:
    using PostEffect::PostEffect;
    bool SetUp() override;
    void Glow(Source source, Destination destination, int extractPass, int blurPass, int mixPass);

private:
    BlurLadder _ladder;
};

/// Lets the bright parts of the picture glow.
class PostEffectBloom final : public BloomEffect {
public:
    PostEffectBloom() : BloomEffect("Hidden/PostEffect/Bloom") {}
    bool TakesTint() const override { return true; }
    bool SeesWholePicture() const override { return false; }
    void OnRenderImage(Source source, Destination destination) override;
    static void Describe(Engine::Type<PostEffectBloom>& type) { type.Inherit<BloomEffect>(); }
};

/// A bloom without the bright filter, whose glow can be shifted in hue, saturation and value and mixed in by channel.
class PostEffectAlphaBloom final : public BloomEffect {
public:
    bool UseHsvAdjust = false, UseBlendAdjust = false;
    Engine::Vec3 HsvAdjustVector{0}, BlendAdjustVector{0.5f};

    PostEffectAlphaBloom() : BloomEffect("Hidden/PostEffect/AlphaBloom") {}
    void OnRenderImage(Source source, Destination destination) override;
    static void Describe(Engine::Type<PostEffectAlphaBloom>& type);

private:
    bool SetUp() override;

    int _extractPass = 3, _mixPass = 2;
};

}  // namespace Tavro::TechArt
