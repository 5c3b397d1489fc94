#pragma once

#include "art/render/post_effects/post_effect.h"
#include "art/render/timed_ctrl.h"
#include "engine/core/curve.h"

namespace Tavro::TechArt {

TAVRO_ENUM(RadialType, int32_t, Simple, Mask, MaskAndNoise)

/// What the controller hands to the radial blur. Curve and gradient run from 0 to 1 over the duration.
struct RadialBlurSettings {
    RadialType UserRadialType = RadialType::Simple;
    MapResolution UserResolution = MapResolution::Medium;
    bool UseMobileShaderOn = true;  // there is only that one
    float Duration = 1;
    float WorkDepthLimit = 15;     // how far in front of the camera the centre may be
    float OffScreenLimit = -0.2f;  // and how far inside the picture it must be
    Engine::Colour StartDetailColor{0.5f, 0.5f, 0.5f, 1};
    Engine::Gradient ColorByTime;
    float StartSampleSize = 1;
    Engine::Curve SampleSizeByTime = 1;
    float MaskFadeInStart = 0, MaskFadeInLength = 0.2f, MaskFadeOutStart = 0.7f, MaskFadeOutLength = 1;
    float MaskAnimeScale = 0.25f, NoiseScale = 1;

    /// Whether a centre at that viewport position is near enough, and enough on the screen.
    bool Reaches(const Engine::Vec3& centre) const;

    static void Describe(Engine::Type<RadialBlurSettings>& type);
};

/// Streaks the picture away from a point of the world, and disables itself after its duration.
class PostEffectRadialBlurSimple final : public PostEffect, public RadialBlurSettings {
public:
    Engine::Asset<Engine::Shader> UserMobileShader;  // for authors only
    Engine::Ref<Engine::SceneObject> BlurCenterTransform;
    int BlurSampleCount = 8;

    PostEffectRadialBlurSimple() : PostEffect("Hidden/PostEffect/RadialBlur_Mobile") {}
    bool CheckCenterInViewField();
    void OnRenderImage(Source source, Destination destination) override;
    static void Describe(Engine::Type<PostEffectRadialBlurSimple>& type);

private:
    bool SetUp() override;
    void OnUpdate() override;
    void OnDisable() override;
    Engine::Routine DelayStop();

    Engine::Ref<Engine::Camera> _nowCam;
    Engine::Routine _delayWork;
    Engine::Vec3 _blurCenter{0};
    float _timeRatio = 0, _sampleOffset = 0;
    int _divideMap = 2, _radialTypePass = 0, _mixTypePass = 2;
};

/// Starts the scene's radial blur around its own object, if the quality has one and the object is in view.
class RadialBlurSimple final : public TimedCtrl, public RadialBlurSettings {
public:
    float DelayTime = 0;

    RadialBlurSimple();
    bool CheckCenterInViewField() const;
    static void Describe(Engine::Type<RadialBlurSimple>& type);

private:
    Engine::Routine SetupCtrl() override;
};

}  // namespace Tavro::TechArt
