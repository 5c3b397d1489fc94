/*
 * Two effects that combine the picture with what the camera sees in depth. Their SetUp methods
 * choose passes and sizes and set the camera's depth mode, while OnRenderImage reads the camera's
 * or the sun's place anew, so both may move without another set-up. Fog takes one pass over a
 * special quad; the shafts take a mask, a repeated blur and a mix.
 */
#include "art/render/post_effects/atmosphere.h"

#include "engine/core/scene_object.h"
#include "engine/render/camera.h"

namespace Tavro::TechArt {

using Engine::Vec3;
using Engine::Vec4;

void FogSettings::Describe(Engine::Type<FogSettings>& type) {
    using Self = FogSettings;
    type.Fields(TAVRO_MEMBERS(Self, UserFogMode, FogNearDistance, FogStartHeight, FogHeightScale, GlobalFogDensity,
                              GlobalFogColor));
}

void PostEffectFogAdvance::Describe(Engine::Type<PostEffectFogAdvance>& type) {
    using Self = PostEffectFogAdvance;
    type.Inherit<PostEffect>().Inherit<FogSettings>();
    type.Fields(TAVRO_MEMBERS(Self, UseDepthNormal, CustomFogCamera));
}

PostEffectFogAdvance::PostEffectFogAdvance() : PostEffect("Hidden/PostEffect/Fog_Advance") {
    _quad.Name = "fog";
    // The z values count the rows in the order in which OnRenderImage lists the rays: 0 upper
    // left, 1 upper right, 2 lower right, 3 lower left. The corner at (0, 0) therefore has 3.
    // Change the two together, or the rays land on the wrong corners.
    _quad.Positions = {{0, 0, 3}, {1, 0, 2}, {1, 1, 1}, {0, 1, 0}};
    _quad.Uv = {{0, 0}, {1, 0}, {1, 1}, {0, 1}};
    _quad.Triangles = {0, 2, 1, 0, 3, 2};
}

bool PostEffectFogAdvance::SetUp() {
    if (!CustomFogCamera) return false;
    _passID = static_cast<int>(UserFogMode);
    _camTfm = &CustomFogCamera->Object();
    _farCorner = FarCorner(*CustomFogCamera);
    PostEffectFn::UpdateCameraDepthMode(_workMat.get(), UseDepthNormal, CustomFogCamera.Get());
    return true;
}

void PostEffectFogAdvance::OnRenderImage(Source source, Destination destination) {
    // Until a set-up has found a camera there are no rays to build, so the picture is passed on
    // unchanged.
    if (!_camTfm) return Engine::Blit(*source, destination);
    const Engine::Quat rotation = _camTfm->Rotation();
    // The signs mirror the upper right corner to the other three, and the rotation turns the
    // result into world space. The ray keeps its full length, and w is 0 because it is a
    // direction.
    const auto ray = [&](float x, float y) { return Vec4(rotation * (_farCorner * Vec3(x, y, 1)), 0); };
    // glm builds a matrix from columns; the transpose turns the four rays into rows.
    Set("_FrustumCornersWS", glm::transpose(Engine::Mat4(ray(-1, 1), ray(1, 1), ray(1, -1), ray(-1, -1))));
    Set("_CameraWS", Vec4(_camTfm->Position(), 0));
    // Near distance and height scale are sent as reciprocals, 20 as 0.05 and 100 as 0.01, so
    // neither may be zero. The second value is the length left between the near distance and the
    // far corner: 980 for a corner 1000 away.
    Set("_StartDistance", Vec4(1 / FogNearDistance, glm::length(_farCorner) - FogNearDistance, 0, 0));
    Set("_Y", Vec4(FogStartHeight, 1 / FogHeightScale, 0, 0));
    Set("_GlobalDensity", GlobalFogDensity * 0.01f);
    Set("_FogColor", GlobalFogColor);
    CustomGraphicsBlit(source, destination, *_workMat, _passID);
}

void PostEffectFogAdvance::CustomGraphicsBlit(Source mySource, Destination myDest, const Engine::Material& myMat,
                                              int myPass) const {
    Engine::Blit(mySource.get(), myDest, myMat, myPass, &_quad);
}

void PostEffectSunShaft::Describe(Engine::Type<PostEffectSunShaft>& type) {
    using Self = PostEffectSunShaft;
    type.Inherit<PostEffect>();
    type.Fields(TAVRO_MEMBERS(Self, SunQuality, screenBlendMode, ForceSunDepthAsQuality, SunTransform, SunColor,
                              SunBlurSize, SunBlurSampleCount, SunShaftIntensity, MaxStretchRatio, UseDepthNormal,
                              CustomSunCamera));
}

bool PostEffectSunShaft::SetUp() {
    if (!CustomSunCamera || !SunTransform) return false;
    _passID = static_cast<int>(screenBlendMode);
    _divideMap = static_cast<int>(SunQuality);
    _subDivideCount = ForceSunDepthAsQuality ? _divideMap : 1;
    // A scale for the blur radii in OnRenderImage: the default size of 2.5 gives 0.00325.
    _offsetPixel = SunBlurSize * 0.0013f;
    PostEffectFn::UpdateCameraDepthMode(_workMat.get(), UseDepthNormal, CustomSunCamera.Get());
    return true;
}

void PostEffectSunShaft::UpdateSunValue_Dynamic() {
    const Vec3 sun = CustomSunCamera->WorldToViewport(SunTransform->Position());
    Set("_SunPosition", Vec4(sun, MaxStretchRatio));
    // A negative z means that the sun is behind the camera. Its colour then becomes zero, which
    // puts out the shafts although the passes still run.
    Set("_SunColor", sun.z >= 0 ? SunColor * SunShaftIntensity : Vec4(0));
}

void PostEffectSunShaft::OnRenderImage(Source source, Destination destination) {
    // Both references are tested again in each frame, since UpdateSunValue_Dynamic uses them
    // without a test of its own.
    if (!CustomSunCamera || !SunTransform) return Engine::Blit(*source, destination);
    UpdateSunValue_Dynamic();
    const Engine::WorkImage other = Reduced(source, _divideMap), shafts = Reduced(source, _subDivideCount);
    const auto draw = [&](Source from, const Engine::WorkImage& to, int pass, float radius) {
        Set("_BlurRadius4", Vec4(radius, radius, 0, 0));
        Pass(from, to.Whole(), pass);
    };
    draw(source, shafts, 2, SunBlurSize);
    // The blur goes to and fro between the two images and ends each round in shafts, which the mix
    // reads. The radius widens with each draw: two rounds use 0.3, 0.4, 1.3 and 1.535 times
    // _offsetPixel. With a count of zero the mask is mixed in unblurred.
    for (int i = 0; i < SunBlurSampleCount; ++i) {
        draw(shafts.Get(), other, 1, (static_cast<float>(i) + 0.3f) * _offsetPixel);
        draw(other.Get(), shafts, 1, (static_cast<float>(i) * 1.135f + 0.4f) * _offsetPixel);
    }
    Set("_ColorBuffer", shafts.Get());
    Pass(source, destination, _passID);
}

}  // namespace Tavro::TechArt
