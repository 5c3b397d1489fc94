/*
 * Five effects on colour. Balance, LUT and gamma send their values at set-up and leave the drawing
 * to the base class. Grey scale sends its weight before each draw, and auto exposure has its own
 * chain of passes, which shrinks the picture to a single pixel before the final one.
 */
#include "art/render/post_effects/colour_grading.h"

#include "engine/render/render_system.h"

namespace Tavro::TechArt {

void PostEffectColorBalance::Describe(Engine::Type<PostEffectColorBalance>& type) {
    using Self = PostEffectColorBalance;
    type.Inherit<PostEffect>();
    type.Fields(TAVRO_MEMBERS(Self, ColorBalanceRGB, ColorSpaceAdjust));
    type.Operation("UpdateUserVal", &Self::UpdateUserVal);
}

bool PostEffectColorBalance::SetUp() {
    Set("_ColorBalance", ColorBalanceRGB);
    Set("_ColorSpaceAdjust", ColorSpaceAdjust);
    return true;
}

void PostEffectColorBalance::UpdateUserVal(const Engine::Colour& myColor) {
    // ColorBalanceRGB stays as it was, which is why SetUp brings the old tint back. Before there
    // is a material the call does nothing.
    if (_workMat) Set("_ColorBalance", myColor);
}

// As its shader has it.
std::optional<Engine::Colour> PostEffectColorBalance::Tint() const {
    // Reads the material, not the fields, so a tint from UpdateUserVal counts; the material must
    // exist by now. A channel of 0.75 gives a factor of 1.5. With an adjust of 1 the result is
    // 1.5, with 2 it is squared to 2.25. A channel of 0.5 gives 1 in both cases.
    const Engine::Vec3 factor = Engine::Vec3(_workMat->Get<Engine::Vec4>("_ColorBalance")) * 2.0f;
    const float adjust = _workMat->Get<float>("_ColorSpaceAdjust") - 1;
    return Engine::Colour(factor * glm::mix(Engine::Vec3(1), factor, adjust), 1);
}

void PostEffectLutColorGrade::Describe(Engine::Type<PostEffectLutColorGrade>& type) {
    using Self = PostEffectLutColorGrade;
    type.Inherit<PostEffect>();
    type.Fields(TAVRO_MEMBERS(Self, Lut3dMap));
}

bool PostEffectLutColorGrade::SetUp() {
    Set("_Lut3dTex", Lut3dMap);
    // Set-up fails without a texture, and also at a shader level of exactly 30.
    return Lut3dMap && Engine::RenderSystem::Current().DeviceShaderLevel > 30;
}

void PostEffectGamma::Describe(Engine::Type<PostEffectGamma>& type) {
    using Self = PostEffectGamma;
    type.Inherit<PostEffect>();
    type.Fields(TAVRO_MEMBERS(Self, GammaCorrection, UserGammaAdjust));
}

bool PostEffectGamma::SetUp() {
    // A scene value of 1.6 and a player's value of 1.25 multiply to 2, sent as 0.5. Neither may be
    // zero.
    Set("_InvGamma", 1 / (UserGammaAdjust * GammaCorrection));
    return true;
}

void PostEffectGreyScale::Describe(Engine::Type<PostEffectGreyScale>& type) {
    using Self = PostEffectGreyScale;
    type.Inherit<PostEffect>();
    type.Fields(TAVRO_MEMBERS(Self, MixWeight));
}

void PostEffectGreyScale::OnRenderImage(Source source, Destination destination) {
    Set("_MixWeight", MixWeight);
    PostEffect::OnRenderImage(source, destination);
}

void PostEffectAutoExposure::Describe(Engine::Type<PostEffectAutoExposure>& type) {
    using Self = PostEffectAutoExposure;
    type.Inherit<PostEffect>();
    type.Fields(TAVRO_MEMBERS(Self, UserQuality, MiddleGrey, MaxWhite));
}

bool PostEffectAutoExposure::SetUp() {
    // The enum's value is the side, in pixels, of the first square in the chain.
    _custSquareSize = static_cast<int>(UserQuality);
    return true;
}

void PostEffectAutoExposure::OnRenderImage(Source source, Destination destination) {
    Set("_ExposureParam", Engine::Vec4(MiddleGrey, MaxWhite, 0, 0));
    Engine::WorkImage average;
    // A start of 128 makes eight squares: 128, 64, 32 and so on down to 1, where halving gives 0
    // and ends the loop. The first is drawn from the source, each later one from the square before
    // it. The start must be above zero, or there is no average to hand to the last pass.
    for (int size = _custSquareSize; size > 0; size /= 2) {
        const Engine::WorkImage smaller{glm::ivec2(size)};
        Engine::Blit(average ? *average.Get() : *source, smaller.Whole());
        average = smaller;
    }
    Set("_AverageTex", average.Get());
    Pass(source, destination, 1);
}

}  // namespace Tavro::TechArt
