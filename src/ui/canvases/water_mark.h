#pragma once

#include <string>

#include "engine/render/texture.h"
#include "ui/view/engine_names.h"

namespace Tavro::Gameplay::Core::Utility {

/// Something that is drawn over every screen, where the core setting asks for it.
class WaterMark : public Engine::Component {
public:
    Engine::Colour UserColor{1};
    /// Parts of the screen, from its upper left corner.
    float PosX = 0, PosY = 0;

    /// The same in pixels.
    Engine::Vec2 RectPos() const;

    static void Describe(Engine::Type<WaterMark>& type);

private:
    void OnCreate() override;
};

class WaterMarkLabel : public WaterMark {
public:
    std::string LabelText;
    int FontSize = 40;

    Engine::Rect Now_Rect() const;

    static void Describe(Engine::Type<WaterMarkLabel>& type);

private:
    void OnGui() override;
};

class WaterMarkTexture : public WaterMark {
public:
    Engine::Asset<Engine::Texture> UserMap;
    // Both sizes are parts of the screen's height.
    float HeightRatio = 0.3f;
    bool KeepAspectRatioByHeight = true;
    float WidthRatioByHeight = 0.3f;

    float Now_WidthRatio() const;
    Engine::Rect Now_Rect() const;

    static void Describe(Engine::Type<WaterMarkTexture>& type);

private:
    void OnGui() override;
};

}  // namespace Tavro::Gameplay::Core::Utility
