#pragma once

#include "art/render/post_effects/post_effect.h"

namespace Tavro::TechArt {

/// What the scene's manager and the effect both have of ambient occlusion.
struct OcclusionSettings {
    SSAOSamples m_SampleCount = SSAOSamples::Medium;
    MapResolution m_Downsampling = MapResolution::Medium;
    bool ForceAoBlurAsQuality = true;  // else it is blurred at full size
    float m_Radius = 0.3f, m_MinZ = 0.01f, m_OcclusionIntensity = 1.3f;
    int m_Blur = 4;
    float FadeNear = 60, FadeFar = 400, FadePower = 1.5f;
    Engine::Colour BlendColor{0.3f, 0.18f, 0.04f, 1};

    static void Describe(Engine::Type<OcclusionSettings>& type);
};

/// Darkens creases (SSAO). The camera's optics are taken at set-up.
class PostEffectAmbientOcclusion final : public PostEffect, public OcclusionSettings {
public:
    float m_OcclusionAttenuation = 1;
    Engine::Ref<Engine::Camera> CustomAoCamera;

    PostEffectAmbientOcclusion() : PostEffect("Hidden/PostEffect/AmbientOcclusion") {}
    bool ReadsDepth() const override { return true; }
    void OnRenderImage(Source source, Destination destination) override;
    static void Describe(Engine::Type<PostEffectAmbientOcclusion>& type);

private:
    bool SetUp() override;

    Engine::Vec2 _noiseSize{1};
    int _divideMap = 1, _subDivideCount = 1, _passID = 0;
};

}  // namespace Tavro::TechArt
