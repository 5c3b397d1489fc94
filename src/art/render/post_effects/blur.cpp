/*
 * Two effects that shrink the picture, blur the copy and mix it with the sharp source. Depth of
 * field mixes through a mask that it draws from depth in each frame; the plain blur uses a weight
 * and, if wanted, a fixed mask texture. Disabling depth of field can also switch off the camera's
 * depth texture, which other effects may share.
 */
#include "art/render/post_effects/blur.h"

#include <algorithm>

#include "engine/core/scene_object.h"
#include "engine/render/camera.h"

namespace Tavro::TechArt {

void FocusSettings::Describe(Engine::Type<FocusSettings>& type) {
    using Self = FocusSettings;
    type.Fields(TAVRO_MEMBERS(Self, UserDofType, ForceDofDepthAsQuality, DepthOfFieldNear, DepthOfFieldNearPower,
                              DepthOfFieldNearScale, DepthOfFieldFar, DepthOfFieldFarPower, DepthOfFieldFarScale));
}

void DofSettings::Describe(Engine::Type<DofSettings>& type) {
    using Self = DofSettings;
    type.Inherit<FocusSettings>();
    type.Fields(TAVRO_MEMBERS(Self, DofQuality, BlurSampleCount, BlurSampleDistance));
}

void PostEffectDepthField::Describe(Engine::Type<PostEffectDepthField>& type) {
    using Self = PostEffectDepthField;
    type.Inherit<PostEffect>().Inherit<FocusSettings>();
    type.Fields(TAVRO_MEMBERS(Self, UserResolution, DofBlurSampleCount, DofBlurSampleDistance, UseDepthNormal,
                              UseNoDepthModeWhenDisable, CustomDofCamera));
}

// Fills the fields only. The focus type, distances and blur resolution reach the material and the
// ladder when SetUp next runs.
void PostEffectDepthField::Take(const DofSettings& settings) {
    // The cast assigns just the shared base, so a field added to FocusSettings is copied without a
    // change here. The other three have different names on each side and are copied by hand.
    static_cast<FocusSettings&>(*this) = settings;
    UserResolution = settings.DofQuality;
    DofBlurSampleCount = settings.BlurSampleCount;
    DofBlurSampleDistance = settings.BlurSampleDistance;
}

bool PostEffectDepthField::SetUp() {
    if (!CustomDofCamera) return false;
    // The value of the enum is itself the number of the pass that draws the mask, so its order
    // must match the shader.
    _nowDofType = static_cast<int>(UserDofType);
    _ladder = {UserResolution, DofBlurSampleDistance, DofBlurSampleCount};
    // With a divisor of 2 the mask is as small as the blurred image; with 1 it keeps the size of
    // the source.
    _subDivideCount = ForceDofDepthAsQuality ? _ladder.DivideMap : 1;
    const float far = DepthShare(*CustomDofCamera, DepthOfFieldFar),
                near = DepthShare(*CustomDofCamera, DepthOfFieldNear);
    Set("_DepthFarParam", Engine::Vec4(far, DepthOfFieldFarPower, DepthOfFieldFarScale, 0));
    Set("_DepthNearParam", Engine::Vec4(near, DepthOfFieldNearPower, DepthOfFieldNearScale, 0));
    PostEffectFn::UpdateCameraDepthMode(_workMat.get(), UseDepthNormal, CustomDofCamera.Get());
    return true;
}

void PostEffectDepthField::OnRenderImage(Source source, Destination destination) {
    const Engine::WorkImage mask = Reduced(source, _subDivideCount);
    Pass(source, mask.Whole(), _nowDofType);
    const Engine::WorkImage blurred = Reduced(source, _ladder.DivideMap);
    // This copy does the shrinking. Blur then works on the image it is given, and its result is
    // read from the same one below.
    Engine::Blit(*source, blurred.Whole());
    Blur(blurred, _ladder, DofBlurSampleCount, /*across=*/3);
    Set("_MaskTex", mask.Get());
    Set("_SubTex", blurred.Get());
    Pass(source, destination, 5);
}

void PostEffectDepthField::OnDisable() {
    PostEffect::OnDisable();
    // The depth mode is left alone if the option is off, there is no camera, or this effect asked
    // for normals as well.
    if (!UseNoDepthModeWhenDisable || !CustomDofCamera || UseDepthNormal) return;
    // The mode belongs to the camera, so it may go only when no other enabled effect on the
    // camera's object reads depth; enabled fog there, for example, keeps it. This effect leaves
    // itself out of the search, or it could keep the mode on by itself.
    const bool isStillRead = std::ranges::any_of(
        CustomDofCamera->Object().GetAll<PostEffect>(),
        [&](PostEffect* effect) { return effect != this && effect->IsEnabled() && effect->ReadsDepth(); });
    if (!isStillRead) CustomDofCamera->DepthTexture = Engine::DepthTextureMode::None;
}

void PostEffectBlur::Describe(Engine::Type<PostEffectBlur>& type) {
    using Self = PostEffectBlur;
    type.Inherit<PostEffect>();
    type.Fields(
        TAVRO_MEMBERS(Self, UserResolution, BlurSampleCount, BlurSampleDistance, MixWeight, UseMaskMap, MaskMap));
}

bool PostEffectBlur::SetUp() {
    _ladder = {UserResolution, BlurSampleDistance, BlurSampleCount};
    // Whether the mask counts is settled here by the choice of pass; the texture is sent in both
    // cases. Turning UseMaskMap on later needs a new set-up, unlike MixWeight.
    _passID = UseMaskMap ? 3 : 2;
    Set("_MaskTex", MaskMap);
    return true;
}

void PostEffectBlur::OnRenderImage(Source source, Destination destination) {
    Set("_MixWeight", MixWeight);
    const Engine::WorkImage blurred = Reduced(source, _ladder.DivideMap);
    Engine::Blit(*source, blurred.Whole());
    Blur(blurred, _ladder, BlurSampleCount, /*across=*/0);
    Set("_SubTex", blurred.Get());
    Pass(source, destination, _passID);
}

}  // namespace Tavro::TechArt
