#pragma once

#include "art/render/post_effects/post_effect.h"
#include "art/render/timed_ctrl.h"

namespace Tavro::TechArt {

/// What the controller hands to the detail overlay.
struct DetailAnimeSettings {
    MapResolution UserResolution = MapResolution::Medium;
    Engine::Colour DetailColor{0.5f, 0.5f, 0.5f, 1};
    Engine::Asset<Engine::Texture> DetailTex, MaskTex, VectorTex;
    Engine::Vec4 DetailTileXYSpeedZW{1, 1, 0, 0};
    float MaskAdjust = 1;
    bool UseVectorTex = false;
    Engine::Vec3 VectorSpeedXYScaleZ{0, 0, 0.2f};

    static void Describe(Engine::Type<DetailAnimeSettings>& type);
};

/// Lays a scrolling texture over the picture, which a texture of vectors may bend: rain, mist, frost.
class PostEffectDetailAnime final : public PostEffect, public DetailAnimeSettings {
public:
    PostEffectDetailAnime() : PostEffect("Hidden/PostEffect/DetailAnime") {}
    void OnRenderImage(Source source, Destination destination) override;
    static void Describe(Engine::Type<PostEffectDetailAnime>& type);

private:
    bool SetUp() override;

    int _passID = 0, _divideCount = 1;
};

/// Puts a detail overlay on a camera for a while, or for good, where the quality allows it. Disabled before its time is
/// up, it leaves the overlay on.
class ScreenDetailAnime final : public TimedCtrl, public DetailAnimeSettings {
public:
    bool IsLoop = false;
    float Duration = 5;
    bool UseCustomCamera = false;
    Engine::Ref<Engine::Camera> CustomCamera;

    static void Describe(Engine::Type<ScreenDetailAnime>& type);

private:
    Engine::Routine SetupCtrl() override;
    PostEffectDetailAnime* CreatePostEffect(Engine::Camera& camera) const;
};

}  // namespace Tavro::TechArt
