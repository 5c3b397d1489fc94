#pragma once

#include "art/render/post_effects/post_effect.h"

namespace Tavro::TechArt {

/// Where the picture is out of focus; the effect, the scene's manager and DofCtrl all have these.
struct FocusSettings {
    DofType UserDofType = DofType::FarOnly;
    bool ForceDofDepthAsQuality = true;  // else the mask has full size
    float DepthOfFieldNear = 25, DepthOfFieldNearPower = 0.4f, DepthOfFieldNearScale = 1;
    float DepthOfFieldFar = 100, DepthOfFieldFarPower = 0.4f, DepthOfFieldFarScale = 1;

    static void Describe(Engine::Type<FocusSettings>& type);
};

/// The same with the blur, as those who set up the effect name it.
struct DofSettings : FocusSettings {
    MapResolution DofQuality = MapResolution::Medium;
    int BlurSampleCount = 2;
    float BlurSampleDistance = 3;

    static void Describe(Engine::Type<DofSettings>& type);
};

/// Depth of field: blurs what is far, near, or both.
class PostEffectDepthField final : public PostEffect, public FocusSettings {
public:
    MapResolution UserResolution = MapResolution::Medium;
    int DofBlurSampleCount = 2;
    float DofBlurSampleDistance = 1;
    bool UseDepthNormal = false;
    bool UseNoDepthModeWhenDisable = true;
    Engine::Ref<Engine::Camera> CustomDofCamera;

    PostEffectDepthField() : PostEffect("Hidden/PostEffect/DOF") { DepthOfFieldFar = 80; }
    void Take(const DofSettings& settings);
    bool ReadsDepth() const override { return true; }
    void OnRenderImage(Source source, Destination destination) override;
    static void Describe(Engine::Type<PostEffectDepthField>& type);

private:
    bool SetUp() override;
    void OnDisable() override;

    BlurLadder _ladder;
    int _nowDofType = 0, _subDivideCount = 1;
};

/// Mixes a blurred picture over the sharp one, everywhere or through a mask. The weight may change in any frame.
class PostEffectBlur final : public PostEffect {
public:
    MapResolution UserResolution = MapResolution::Medium;
    int BlurSampleCount = 2;
    float BlurSampleDistance = 1, MixWeight = 1;
    bool UseMaskMap = false;
    Engine::Asset<Engine::Texture> MaskMap;

    PostEffectBlur() : PostEffect("Hidden/PostEffect/BlurScreen") {}
    void OnRenderImage(Source source, Destination destination) override;
    static void Describe(Engine::Type<PostEffectBlur>& type);

private:
    bool SetUp() override;

    BlurLadder _ladder;
    int _passID = 2;
};

}  // namespace Tavro::TechArt
