/*
 * Draws a text or a picture over the screen in the GUI pass, if the core setting asks for water
 * marks. The base decides at creation whether the component stays enabled and turns its screen
 * fractions into pixels; the two derived types add a size to that position and draw. Rectangles
 * are computed anew at each draw, so they follow a change of the screen size.
 */
#include "ui/canvases/water_mark.h"

#include "engine/panels/panels.h"
#include "engine/render/render_system.h"
#include "foundation/text.h"
#include "framework/framework.h"

namespace Tavro::Gameplay::Core::Utility {

void WaterMark::OnCreate() {
    if (Framework::CoreSettingConfig::Instance().ShowWaterMark) {
        Object().KeepAcrossScenes();
    } else {
        SetEnabled(false);
    }
}

Engine::Vec2 WaterMark::RectPos() const {
    return Engine::Vec2(Engine::RenderSystem::Current().Size()) * Engine::Vec2(PosX, PosY);
}

void WaterMark::Describe(Engine::Type<WaterMark>& type) {
    type.Fields(TAVRO_MEMBERS(WaterMark, UserColor, PosX, PosY));
}

Engine::Rect WaterMarkLabel::Now_Rect() const {
    // The width allows one full font size for each UTF-16 unit, not for each byte: two letters at
    // size 40 get a box of 80 by 40.
    const auto letters = static_cast<int>(Foundation::ToUtf16(LabelText).size());
    return {RectPos().x, RectPos().y, static_cast<float>(letters * FontSize), static_cast<float>(FontSize)};
}

void WaterMarkLabel::OnGui() {
    Engine::Panels::Current().Label(Now_Rect(), LabelText,
                                    {.FontSize = static_cast<float>(FontSize), .Ink = UserColor});
}

void WaterMarkLabel::Describe(Engine::Type<WaterMarkLabel>& type) {
    type.Inherit<WaterMark>();
    type.Fields(TAVRO_MEMBERS(WaterMarkLabel, LabelText, FontSize));
}

float WaterMarkTexture::Now_WidthRatio() const {
    if (!KeepAspectRatioByHeight || !UserMap) return WidthRatioByHeight;
    // The picture's own proportions set the width. A map of 200 by 100 at a height ratio of 0.3
    // gives 0.6, which on a screen 1000 high is 600 by 300 pixels.
    return HeightRatio * static_cast<float>(UserMap->Width()) / static_cast<float>(UserMap->Height());
}

Engine::Rect WaterMarkTexture::Now_Rect() const {
    const auto height = static_cast<float>(Engine::RenderSystem::Current().Size().y);
    return {RectPos().x, RectPos().y, height * Now_WidthRatio(), height * HeightRatio};
}

void WaterMarkTexture::OnGui() {
    if (UserMap) Engine::Panels::Current().Picture(Now_Rect(), UserMap, UserColor);
}

void WaterMarkTexture::Describe(Engine::Type<WaterMarkTexture>& type) {
    type.Inherit<WaterMark>();
    type.Fields(TAVRO_MEMBERS(WaterMarkTexture, UserMap, HeightRatio, KeepAspectRatioByHeight, WidthRatioByHeight));
}

}  // namespace Tavro::Gameplay::Core::Utility
