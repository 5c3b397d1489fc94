/*
 * Two image effects that pick out part of the scene with a helper camera of their own, blur what
 * it sees at reduced size and mix that into the picture with a last pass. SetUp, called through
 * the base class's Initialize, fills the blur ladder, prepares the camera and writes the
 * material's values, so it must succeed before a frame is drawn. The object bloom draws its mask
 * ahead of the image hook and hands it over in _renderTexture, while the layer blend draws its
 * camera inside the hook.
 */
#include "art/render/post_effects/object_glow.h"

#include "engine/core/scene_object.h"
#include "engine/render/camera.h"
#include "engine/render/render_system.h"

namespace Tavro::TechArt {

namespace {

/// One that draws only when it is asked to.
Engine::Camera* MakeHelperCamera(std::string name, Engine::SceneObject* parent) {
    auto* camera = Engine::SceneObject::Create(std::move(name), parent)->AddComponent<Engine::Camera>();
    camera->SetEnabled(false);
    return camera;
}

/// It sees what the other one sees, on a plain ground, and fills whatever target it is given.
void Imitate(Engine::Camera& camera, const Engine::Camera& other, const Engine::Colour& ground) {
    // The settings are copied first, so that the full viewport and the plain ground set below win
    // over whatever came with them.
    camera.CopySettings(other);
    camera.Object().SetPosition(other.Object().Position());
    camera.Object().SetRotation(other.Object().Rotation());
    camera.Viewport = {0, 0, 1, 1};
    camera.Clear = Engine::ClearMode::Colour;
    camera.Background = ground;
}

}  // namespace

void PostEffectObjBloom::Describe(Engine::Type<PostEffectObjBloom>& type) {
    using Self = PostEffectObjBloom;
    type.Inherit<PostEffect>();
    type.Fields(TAVRO_MEMBERS(Self, UserMaskShader, UserResolution, ObjBloomIntensity, PowerIntensity,
                              ObjBloomSampleDistance, ObjBloomSampleCount, CameraActiveDistance, ObjBloomColor));
}

bool PostEffectObjBloom::SetUp() {
    // With the defaults Medium divides by 4, so OffsetPixel is 1 / (4 * 4) = 0.0625 and the four
    // blur steps reach 0.0625, 0.125, 0.1875 and 0.25.
    _ladder = {UserResolution, ObjBloomSampleDistance, ObjBloomSampleCount};
    _maskShader = Engine::Shader::Find("Hidden/CameraReplace/ObjBloomMask");
    _mainCam = Engine::RenderSystem::Current().MainCamera();
    // Checked before CreateMaskCamera, which dereferences _mainCam. False makes Initialize disable
    // the effect.
    if (!PostEffectFn::CheckPostEffectValid(_maskShader) || !_mainCam) return false;
    CreateMaskCamera();
    Set("_ScaleIntensity", ObjBloomIntensity);
    Set("_PowerIntensity", PowerIntensity);
    Set("_TargetColor", ObjBloomColor);
    return true;
}

void PostEffectObjBloom::CreateMaskCamera() {
    if (!_maskCam) _maskCam = MakeHelperCamera("_MaskCamera", &Object());
    Imitate(*_maskCam, *_mainCam, {0, 0, 0, 1});
    // Set after Imitate, so that the copied settings can't undo it. With a main far plane of 1000
    // and the default distance, the mask ends at 30.
    _maskCam->Far = std::min(_mainCam->Far, CameraActiveDistance);
}

void PostEffectObjBloom::SetupReplaceShaderCamera() {
    if (!_maskCam || !_mainCam) return;
    const Engine::Rect pixels = _mainCam->PixelRect();
    _renderTexture = Engine::WorkImage(glm::ivec2(pixels.Width, pixels.Height) / _ladder.DivideMap, /*hasDepth=*/true);
    _maskCam->Target = _renderTexture.Get();
    Engine::RenderSystem::Current().DrawReplaced(*_maskCam, _maskShader, "ObjectBloom");
}

void PostEffectObjBloom::OnRenderImage(Source source, Destination destination) {
    if (!_renderTexture) return Engine::Blit(*source, destination);
    const Engine::WorkImage glow = Reduced(source, _ladder.DivideMap);
    Pass(_renderTexture.Get(), glow.Whole(), 0);
    _renderTexture = {};
    // Pass 0 has brought the mask into the glow image, so the blur takes passes 1 and 2, and pass
    // 3 is left for the mix.
    Blur(glow, _ladder, ObjBloomSampleCount, /*across=*/1);
    Set("_SubTex", glow.Get());
    Pass(source, destination, 3);
}

void PostEffectObjBloom::OnDisable() {
    PostEffect::OnDisable();
    // The reference is emptied before the object goes, so the next SetUp makes a new camera.
    if (const auto camera = std::exchange(_maskCam, nullptr)) camera->Object().Destroy();
    _renderTexture = {};
}

void PostEffectBlendLayer::Describe(Engine::Type<PostEffectBlendLayer>& type) {
    using Self = PostEffectBlendLayer;
    type.Inherit<PostEffect>();
    type.Fields(TAVRO_MEMBERS(Self, UserResolution, BlendLayer, BlurSampleCount, BlurSampleDistance, MixWeight,
                              MixPower, BlendColor, UserBlendMode));
}

bool PostEffectBlendLayer::SetUp() {
    _ladder = {UserResolution, BlurSampleDistance, BlurSampleCount};
    const auto* own = Object().Get<Engine::Camera>();
    if (!own) return false;
    CreateGlowCamera(*own);
    Set("_ScaleIntensity", MixWeight);
    Set("_PowerIntensity", MixPower);
    Set("_TargetColor", BlendColor);
    return true;
}

void PostEffectBlendLayer::CreateGlowCamera(const Engine::Camera& own) {
    // Made once. A later Initialize renews the ladder and the material values, but not this
    // camera's place, settings or culling mask.
    if (_glowCam) return;
    _glowCam = MakeHelperCamera("_GlowCamera", nullptr);
    _glowCam->Object().MoveToScene(*Object().Scene());
    Imitate(*_glowCam, own, Engine::Colour(0));
    _glowCam->CullingMask = BlendLayer.Bits;
}

void PostEffectBlendLayer::OnRenderImage(Source source, Destination destination) {
    if (!_glowCam) return Engine::Blit(*source, destination);
    const Engine::WorkImage layers({source->Width(), source->Height()}, /*hasDepth=*/true);
    _glowCam->Target = layers.Get();
    Engine::RenderSystem::Current().DrawCamera(*_glowCam);
    Set("_MaskTex", layers.Get());

    const Engine::WorkImage glow = Reduced(source, _ladder.DivideMap);
    Engine::Blit(*layers.Get(), glow.Whole());
    Blur(glow, _ladder, BlurSampleCount, /*across=*/0);
    Set("_SubTex", glow.Get());
    // The values of BlendMode are pass numbers: 0 and 1 belong to the blur, so Add runs pass 2.
    Pass(source, destination, static_cast<int>(UserBlendMode));
}

}  // namespace Tavro::TechArt
