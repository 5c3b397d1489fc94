/*
 * Draws ambient occlusion in four passes: the raw occlusion into a reduced image, a blur along
 * each axis, and a mix over the picture. SetUp sends the material what stays fixed between set-ups
 * and keeps the sizes and pass number. OnRenderImage adds what depends on the size of the incoming
 * picture.
 */
#include "art/render/post_effects/ambient_occlusion.h"

#include "art/render/quality/quality_state.h"
#include "engine/render/camera.h"

namespace Tavro::TechArt {

void OcclusionSettings::Describe(Engine::Type<OcclusionSettings>& type) {
    using Self = OcclusionSettings;
    type.Fields(TAVRO_MEMBERS(Self, m_SampleCount, m_Downsampling, ForceAoBlurAsQuality, m_Radius, m_MinZ,
                              m_OcclusionIntensity, m_Blur, FadeNear, FadeFar, FadePower, BlendColor));
}

void PostEffectAmbientOcclusion::Describe(Engine::Type<PostEffectAmbientOcclusion>& type) {
    using Self = PostEffectAmbientOcclusion;
    type.Inherit<PostEffect>().Inherit<OcclusionSettings>();
    type.Fields(TAVRO_MEMBERS(Self, m_OcclusionAttenuation, CustomAoCamera));
}

bool PostEffectAmbientOcclusion::SetUp() {
    const auto noise = QualityState::Current().Noise();
    // Both are needed further down: the camera for its optics, the noise for its size. Without
    // either, set-up fails before anything is changed.
    if (!CustomAoCamera || !noise) return false;
    Engine::Camera& camera = *CustomAoCamera;
    camera.DepthTexture = Engine::DepthTextureMode::DepthNormals;
    _divideMap = static_cast<int>(m_Downsampling);
    _subDivideCount = ForceAoBlurAsQuality ? _divideMap : 1;
    _passID = static_cast<int>(m_SampleCount);
    _noiseSize = {noise->Width(), noise->Height()};

    Set("_FadeParams", Engine::Vec4(DepthShare(camera, FadeNear), DepthShare(camera, FadeFar), FadePower, 0));
    Set("_FarCorner", Engine::Vec4(FarCorner(camera), 0));
    // The attenuation goes in as its reciprocal, so 2 is sent as 0.5; it must not be zero.
    Set("_Params", Engine::Vec4(m_Radius, m_MinZ, 1 / m_OcclusionAttenuation, m_OcclusionIntensity));
    Set("_RandomTexture", noise);
    Set("_BlendColor", BlendColor);
    return true;
}

void PostEffectAmbientOcclusion::OnRenderImage(Source source, Destination destination) {
    Engine::WorkImage occlusion = Reduced(source, _divideMap);
    // How often the noise fits into the occlusion image along each axis: 960 x 540 with noise of
    // 64 x 64 gives 15 and 8.4375. It follows the reduced size, not that of the source.
    Set("_NoiseScale",
        Engine::Vec4(Engine::Vec2(occlusion.Get()->Width(), occlusion.Get()->Height()) / _noiseSize, 0, 0));
    Pass(nullptr, occlusion.Whole(), _passID);

    // Each run reads the occlusion through "_SSAO" and then puts its own result in that variable,
    // so the second run blurs what the first one made and the final mix gets both. That is why the
    // lambda captures by reference.
    const auto blur = [&](Source from, const Engine::Vec2& direction) {
        const Engine::WorkImage blurred = Reduced(source, _subDivideCount);
        const Engine::Vec2 texels(source->Width() * _subDivideCount, source->Height() * _subDivideCount);
        Set("_TexelOffsetScale", Engine::Vec4(direction * static_cast<float>(m_Blur) / texels, 0, 0));
        Set("_SSAO", occlusion.Get());
        Pass(from, blurred.Whole(), 3);
        occlusion = blurred;
    };
    blur(nullptr, {1, 0});
    blur(source, {0, 1});
    Set("_SSAO", occlusion.Get());
    Pass(source, destination, 4);
}

}  // namespace Tavro::TechArt
