#pragma once

#include <span>
#include <string>
#include <string_view>

#include "engine/render/material.h"

namespace Tavro::Engine {
class Camera;
}

namespace Tavro::TechArt {

/// What divides the width and height of the picture for a work image.
TAVRO_ENUM(MapResolution, int32_t, Best = 1, High = 2, Medium = 4, Low = 8)
/// The edge of a square work image in pixels.
TAVRO_ENUM(QualityResolution, int32_t, VeryHigh = 1024, High = 512, Medium = 256, Low = 128)

// The values of these are the numbers of shader passes.
TAVRO_ENUM(SSAOSamples, int32_t, Low, Medium, High)
TAVRO_ENUM(DofType, int32_t, FarOnly, NearOnly, FarAndNear)
TAVRO_ENUM(CustFogMode, int32_t, AbsoluteYAndDistance, AbsoluteY, Distance, RelativeYAndDistance)
TAVRO_ENUM(ShaftsScreenBlendMode, int32_t, Screen = 0, Add = 4)

/// What all post effects share.
namespace PostEffectFn {

/// None when there is no such shader, or the device can't run it.
Engine::Asset<Engine::Material> CreateMaterial(const std::string& myShaderPath);
/// Whether the device has image effects at all, and every material is there.
bool CheckValid(std::span<const Engine::Asset<Engine::Material>> myMats);
void ClearMats(std::span<Engine::Asset<Engine::Material>> myMats);
bool CheckPostEffectValid(const Engine::Asset<Engine::Shader>& myShader);

/// Makes the camera keep its depth, with or without normals, and tells the material which.
void SwitchCamDepthNormal(Engine::Camera& myCam, bool myNrOn, Engine::Material& myMat);
/// The same, where both exist.
void UpdateCameraDepthMode(Engine::Material* myMat, bool myNrOn, Engine::Camera* myCam);

}  // namespace PostEffectFn

}  // namespace Tavro::TechArt
