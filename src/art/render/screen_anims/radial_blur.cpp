/*
 * Streaks the picture around a point of the world for a set time. After its delay the controller
 * checks that its object is in reach of the main camera, makes it the effect's centre and restarts
 * the effect with its settings. The effect projects the centre anew at each render, draws streaks
 * into a reduced image and mixes them with the frame in a second pass, until a routine ends it.
 */
#include "art/render/screen_anims/radial_blur.h"

#include "art/render/quality/quality_state.h"
#include "art/render/time_ratio.h"
#include "engine/core/scene_object.h"
#include "engine/render/camera.h"
#include "engine/render/render_system.h"

namespace Tavro::TechArt {

namespace {

/// Negative outside the picture.
float DistanceFromEdge(const Engine::Vec3& viewport) {
    // The nearest edge counts, in viewport units: (0.9, 0.5) gives 0.1 and (1.1, 0.5) gives -0.1.
    return std::min({viewport.x, viewport.y, 1 - viewport.x, 1 - viewport.y});
}

}  // namespace

void RadialBlurSettings::Describe(Engine::Type<RadialBlurSettings>& type) {
    using Self = RadialBlurSettings;
    type.Fields(TAVRO_MEMBERS(Self, UserRadialType, UserResolution, UseMobileShaderOn, Duration, WorkDepthLimit,
                              OffScreenLimit, StartDetailColor, ColorByTime, StartSampleSize, SampleSizeByTime,
                              MaskFadeInStart, MaskFadeInLength, MaskFadeOutStart, MaskFadeOutLength, MaskAnimeScale,
                              NoiseScale));
}

bool RadialBlurSettings::Reaches(const Engine::Vec3& centre) const {
    // A negative OffScreenLimit lets the centre lie outside the picture: at -0.2, a centre at x =
    // -0.1 still counts and one at x = -0.3 does not.
    return DistanceFromEdge(centre) >= OffScreenLimit && centre.z <= WorkDepthLimit;
}

void PostEffectRadialBlurSimple::Describe(Engine::Type<PostEffectRadialBlurSimple>& type) {
    using Self = PostEffectRadialBlurSimple;
    type.Inherit<PostEffect>().Inherit<RadialBlurSettings>();
    type.Fields(TAVRO_MEMBERS(Self, UserMobileShader, BlurCenterTransform, BlurSampleCount));
}

bool PostEffectRadialBlurSimple::SetUp() {
    _divideMap = static_cast<int>(UserResolution);
    _sampleOffset = StartSampleSize * 0.125f;
    _radialTypePass = UserRadialType == RadialType::MaskAndNoise ? 1 : 0;
    // Simple uses passes 0 and 2, Mask 0 and 3, MaskAndNoise 1 and 3. The comparison relies on
    // Simple being the first value of the enum.
    _mixTypePass = UserRadialType <= RadialType::Simple ? 2 : 3;
    _nowCam = Object().Get<Engine::Camera>();
    // The centre must be set before set-up runs; without it no timer is started.
    if (!BlurCenterTransform) return false;
    _timeRatio = 0;
    // A timer left from an earlier start would end the new run too early.
    StopRoutine(_delayWork);
    _delayWork = StartRoutine(DelayStop());
    Set("_BlurSampleCount", BlurSampleCount);
    Set("_MaskAnimeScale", MaskAnimeScale);
    Set("_NoiseScale", NoiseScale);
    Set("_RandomMap", QualityState::Current().Noise());
    return true;
}

Engine::Routine PostEffectRadialBlurSimple::DelayStop() {
    co_await Engine::Seconds(Duration);
    SetEnabled(false);
}

// This ratio only feeds the curve and the gradient; the end comes from DelayStop.
void PostEffectRadialBlurSimple::OnUpdate() { _timeRatio += ShareOfFrame(Duration); }

void PostEffectRadialBlurSimple::OnDisable() {
    PostEffect::OnDisable();
    StopRoutine(_delayWork);
}

bool PostEffectRadialBlurSimple::CheckCenterInViewField() {
    if (!_nowCam || !BlurCenterTransform) return false;
    // Kept for OnRenderImage, which has to call this method before it reads the centre.
    _blurCenter = _nowCam->WorldToViewport(BlurCenterTransform->Position());
    return Reaches(_blurCenter);
}

void PostEffectRadialBlurSimple::OnRenderImage(Source source, Destination destination) {
    // Out of reach, the frame passes through unchanged while the time runs on, so the blur returns
    // if the centre does so before the end.
    if (!CheckCenterInViewField()) return Engine::Blit(*source, destination);
    const float radius = _sampleOffset * SampleSizeByTime.Evaluate(_timeRatio);
    Set("_MaskFadeParam", Engine::Vec4(MaskFadeInStart, MaskFadeInLength, MaskFadeOutStart, MaskFadeOutLength));
    Set("_Blur2dCenter", Engine::Vec4(_blurCenter, 0));
    Set("_BlurParam", Engine::Vec4(radius, DistanceFromEdge(_blurCenter), 0, 0));
    Set("_BlurColor", StartDetailColor * ColorByTime.Evaluate(_timeRatio));
    const Engine::WorkImage streaks = Reduced(source, _divideMap);
    Pass(source, streaks.Whole(), _radialTypePass);
    Set("_BlurTex", streaks.Get());
    Pass(source, destination, _mixTypePass);
}

void RadialBlurSimple::Describe(Engine::Type<RadialBlurSimple>& type) {
    using Self = RadialBlurSimple;
    type.Inherit<RadialBlurSettings>();
    type.Fields(TAVRO_MEMBERS(Self, DelayTime));
}

RadialBlurSimple::RadialBlurSimple() {
    MaskFadeInLength = 0.05f;
    MaskFadeOutStart = 0.35f;
    MaskFadeOutLength = 0.2f;
}

bool RadialBlurSimple::CheckCenterInViewField() const {
    const Engine::Camera* camera = Engine::RenderSystem::Current().MainCamera();
    return camera && Reaches(camera->WorldToViewport(Object().Position()));
}

Engine::Routine RadialBlurSimple::SetupCtrl() {
    if (DelayTime > 0) co_await Engine::Seconds(DelayTime);
    PostEffectRadialBlurSimple* effect = QualityState::Current().EffectBlur.Get();
    if (!effect || !CheckCenterInViewField()) co_return;
    // The settings handed over below hold no centre, so it is set here, and first, because SetUp
    // refuses to start without one.
    effect->BlurCenterTransform = &Object();
    RestartWith<RadialBlurSettings>(*effect, *this);
}

}  // namespace Tavro::TechArt
