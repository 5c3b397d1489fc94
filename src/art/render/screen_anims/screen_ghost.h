#pragma once

#include "art/render/post_effects/post_effect.h"

namespace Tavro::TechArt {

/// Mixes every frame into a picture of those before, so that what moves leaves a trail. Each enabling starts it anew.
class PostEffectScreenGhost final : public PostEffect {
public:
    MapResolution UserResolution = MapResolution::Medium;
    float NextFrameMixRatio = 0.125f;

    PostEffectScreenGhost() : PostEffect("Hidden/PostEffect/ScreenGhost", MaterialLife::Always) {}
    void OnRenderImage(Source source, Destination destination) override;
    static void Describe(Engine::Type<PostEffectScreenGhost>& type);

private:
    bool SetUp() override;
    void OnDisable() override { _accumTexture = nullptr; }

    Engine::Asset<Engine::Texture> _accumTexture;
    int _divideCount = 1;
};

}  // namespace Tavro::TechArt
