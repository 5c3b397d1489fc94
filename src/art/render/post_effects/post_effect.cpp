/*
 * The common course of an effect that draws the picture through a material. OnEnable makes the
 * material if there is none and calls Initialize, which lets SetUp of the derived class fill it or
 * else disables the effect. Pass, Reduced and Blur are the steps from which derived classes build
 * their own OnRenderImage.
 */
#include "art/render/post_effects/post_effect.h"

#include <algorithm>
#include <cmath>

#include "engine/render/camera.h"

namespace Tavro::TechArt {

void PostEffect::Describe(Engine::Type<PostEffect>& type) {
    using Self = PostEffect;
    type.Fields(TAVRO_MEMBERS(Self, UserShader));
    type.Operation("Initialize", &Self::Initialize);
}

void PostEffect::OnEnable() {
    if (!_workMat) _workMat = PostEffectFn::CreateMaterial(_shaderPath);
    if (_workMat) _shader = _workMat->Shader();
    Initialize();
}

void PostEffect::OnDisable() {
    if (_life == MaterialLife::WhileEnabled) PostEffectFn::ClearMats({&_workMat, 1});
}

void PostEffect::Initialize() {
    // SetUp runs only when the material is there, so it may call Set without a check.
    if (!PostEffectFn::CheckValid({&_workMat, 1}) || !SetUp()) SetEnabled(false);
}

void PostEffect::OnRenderImage(Source source, Destination destination) {
    Engine::Blit(source.get(), destination, *_workMat);
}

void PostEffect::Pass(Source source, Destination destination, int pass) const {
    Engine::Blit(source.get(), destination, *_workMat, pass);
}

Engine::WorkImage PostEffect::Reduced(Source source, int divisor) {
    return Engine::WorkImage(glm::ivec2(source->Width(), source->Height()) / divisor);
}

float PostEffect::DepthShare(const Engine::Camera& camera, float distance) {
    // With planes at 1 and 101, a distance of 51 gives 50 / 100 = 0.5. Beyond the far plane the
    // result exceeds 1.
    return std::max(0.0f, distance - camera.Near) / (camera.Far - camera.Near);
}

Engine::Vec3 PostEffect::FarCorner(const Engine::Camera& camera) {
    const float top = camera.Far * std::tan(glm::radians(camera.FieldOfView) / 2);
    return {top * camera.Aspect(), top, camera.Far};
}

PostEffect::BlurLadder::BlurLadder(MapResolution resolution, float sampleDistance, int sampleCount)
    : DivideMap(static_cast<int>(resolution)),
      OffsetPixel(sampleDistance / static_cast<float>(DivideMap * std::max(sampleCount, 1))) {}

void PostEffect::Blur(const Engine::WorkImage& image, const BlurLadder& ladder, int sampleCount, int across) {
    // The passes go to this second image and back, so each step ends in the caller's image.
    const Engine::WorkImage other = Reduced(image.Get(), 1);
    for (int step = 1; step <= sampleCount; ++step) {
        Set("_CustOffset", static_cast<float>(step) * ladder.OffsetPixel);
        Pass(image.Get(), other.Whole(), across);
        Pass(other.Get(), image.Whole(), across + 1);
    }
}

}  // namespace Tavro::TechArt
