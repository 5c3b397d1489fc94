/*
 * Small helpers that test whether the device can run an effect, make and drop its materials, and
 * keep a camera's depth mode in step with the material's keywords.
 */
#include "art/render/post_effects/post_effect_fn.h"

#include <algorithm>

#include "engine/render/camera.h"
#include "engine/render/render_system.h"

namespace Tavro::TechArt::PostEffectFn {

using Engine::Asset;
using Engine::Material;

Asset<Material> CreateMaterial(const std::string& myShaderPath) {
    auto material = Material::Make(myShaderPath);
    return material && CheckPostEffectValid(material->Shader()) ? material : nullptr;
}

bool CheckValid(std::span<const Asset<Material>> myMats) {
    // An empty span passes as long as the device supports image effects; a single null material
    // fails the whole set.
    return Engine::RenderSystem::Current().SupportsImageEffects && std::ranges::count(myMats, nullptr) == 0;
}

void ClearMats(std::span<Asset<Material>> myMats) { std::ranges::fill(myMats, nullptr); }

bool CheckPostEffectValid(const Asset<Engine::Shader>& myShader) {
    return myShader && Engine::RenderSystem::Current().Backend().Supports(*myShader);
}

void SwitchCamDepthNormal(Engine::Camera& myCam, bool myNrOn, Material& myMat) {
    myCam.DepthTexture = myNrOn ? Engine::DepthTextureMode::DepthNormals : Engine::DepthTextureMode::Depth;
    // Both keywords are written each time, so exactly one is on after a switch in either
    // direction.
    myMat.SetKeyword("DepthNormal_ON", myNrOn);
    myMat.SetKeyword("DepthNormal_OFF", !myNrOn);
}

void UpdateCameraDepthMode(Material* myMat, bool myNrOn, Engine::Camera* myCam) {
    if (myMat && myCam) SwitchCamDepthNormal(*myCam, myNrOn, *myMat);
}

}  // namespace Tavro::TechArt::PostEffectFn
