#pragma once

#include "art/render/post_effects/post_effect.h"

namespace Tavro::TechArt {

/// Tints the picture; a grey of 0.5 leaves it as it is.
class PostEffectColorBalance final : public PostEffect {
public:
    Engine::Colour ColorBalanceRGB{0.5f, 0.5f, 0.5f, 1};
    float ColorSpaceAdjust = 1;  // 1 where colours are in gamma space, 2 where they are linear

    PostEffectColorBalance() : PostEffect("Hidden/PostEffect/ColorBalance") {}
    /// Another tint, until the next set-up.
    void UpdateUserVal(const Engine::Colour& myColor);
    std::optional<Engine::Colour> Tint() const override;
    bool SeesWholePicture() const override { return false; }
    static void Describe(Engine::Type<PostEffectColorBalance>& type);

private:
    bool SetUp() override;
};

/// Looks every colour up in a 3D texture (a LUT).
class PostEffectLutColorGrade final : public PostEffect {
public:
    Engine::Asset<Engine::Texture> Lut3dMap;

    PostEffectLutColorGrade() : PostEffect("Hidden/PostEffect/LutColorGrade") {}
    static void Describe(Engine::Type<PostEffectLutColorGrade>& type);

private:
    bool SetUp() override;
};

/// Brightens or darkens the middle tones, by the scene's gamma times the player's.
class PostEffectGamma final : public PostEffect {
public:
    float GammaCorrection = 1, UserGammaAdjust = 1;

    PostEffectGamma() : PostEffect("Hidden/PostEffect/Gamma") {}
    static void Describe(Engine::Type<PostEffectGamma>& type);

private:
    bool SetUp() override;
};

/// Takes the colour out of the picture. The weight may change in any frame.
class PostEffectGreyScale final : public PostEffect {
public:
    float MixWeight = 0;

    PostEffectGreyScale() : PostEffect("Hidden/PostEffect/GreyScale") {}
    void OnRenderImage(Source source, Destination destination) override;
    static void Describe(Engine::Type<PostEffectGreyScale>& type);
};

/// Brings the picture's mean brightness, measured anew in each frame, to a middle grey.
class PostEffectAutoExposure final : public PostEffect {
public:
    QualityResolution UserQuality = QualityResolution::Low;
    float MiddleGrey = 0.45f, MaxWhite = 1;

    PostEffectAutoExposure() : PostEffect("Hidden/PostEffect/AutoExposure") {}
    void OnRenderImage(Source source, Destination destination) override;
    static void Describe(Engine::Type<PostEffectAutoExposure>& type);

private:
    bool SetUp() override;

    int _custSquareSize = 128;
};

}  // namespace Tavro::TechArt
