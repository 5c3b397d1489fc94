#pragma once

#include "art/render/post_effects/post_effect.h"
#include "engine/core/layers.h"

namespace Tavro::TechArt {

/// Lets what has a shader with the tag "ObjectBloom" glow: a camera of its own draws just that, small, in each frame.
class PostEffectObjBloom final : public PostEffect {
public:
    Engine::Asset<Engine::Shader> UserMaskShader;  // for authors only
    MapResolution UserResolution = MapResolution::Medium;
    float ObjBloomIntensity = 1, PowerIntensity = 0.8f;
    float ObjBloomSampleDistance = 1;
    int ObjBloomSampleCount = 4;
    float CameraActiveDistance = 30;
    Engine::Colour ObjBloomColor{1};

    PostEffectObjBloom() : PostEffect("Hidden/PostEffect/ObjBloom") {}
    void OnPreCull() override { SetupReplaceShaderCamera(); }
    void OnRenderImage(Source source, Destination destination) override;
    static void Describe(Engine::Type<PostEffectObjBloom>& type);

private:
    bool SetUp() override;
    void OnDisable() override;
    void CreateMaskCamera();
    void SetupReplaceShaderCamera();

    BlurLadder _ladder;
    Engine::Asset<Engine::Shader> _maskShader;
    Engine::WorkImage _renderTexture;  // from before the camera draws until the hook
    Engine::Ref<Engine::Camera> _maskCam, _mainCam;
};

TAVRO_ENUM(BlendMode, int32_t, Add = 2, Multiply = 3, Blend = 4)

/// Lays a blurred picture of some layers over the whole one. Its camera stays where this object stood at first.
class PostEffectBlendLayer final : public PostEffect {
public:
    MapResolution UserResolution = MapResolution::Medium;
    Engine::LayerMask BlendLayer;
    int BlurSampleCount = 3;
    float BlurSampleDistance = 5;
    float MixWeight = 1, MixPower = 1;
    Engine::Colour BlendColor{1};
    BlendMode UserBlendMode = BlendMode::Add;

    PostEffectBlendLayer() : PostEffect("Hidden/PostEffect/BlendLayer") {}
    void OnRenderImage(Source source, Destination destination) override;
    static void Describe(Engine::Type<PostEffectBlendLayer>& type);

private:
    bool SetUp() override;
    void CreateGlowCamera(const Engine::Camera& own);

    BlurLadder _ladder;
    Engine::Ref<Engine::Camera> _glowCam;
};

}  // namespace Tavro::TechArt
