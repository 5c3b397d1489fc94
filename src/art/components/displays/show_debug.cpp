/*
 * Draws a developer's text at the left edge, and supplies the view size that the frame rate
 * display uses too. Height and colour are copied on enabling and on start, so later changes to
 * them wait for the next enabling; text, font size and alignment are read at each draw.
 */
#include "art/components/displays/show_debug.h"

#include <algorithm>

#include "engine/panels/panels.h"
#include "engine/render/camera.h"
#include "engine/render/render_system.h"

namespace Tavro::TechArt {

Engine::Vec2 DebugViewSize() {
    const auto& render = Engine::RenderSystem::Current();
    const Engine::Camera* camera = render.MainCamera();
    return camera ? Engine::Vec2(camera->PixelRect().Width, camera->PixelRect().Height) : Engine::Vec2(render.Size());
}

void ShowDebug::Describe(Engine::Type<ShowDebug>& type) {
    type.Fields(TAVRO_MEMBERS(ShowDebug, AlignVertical, CustFontSize, InfoColor, InfoText));
}

void ShowDebug::OnEnable() {
    _camHeight = DebugViewSize().y;
    _ink = InfoColor;
}

void ShowDebug::OnGui() {
    // A font size of 25 makes a box of 375 by 75, with the text at its bottom.
    const auto size = static_cast<float>(CustFontSize);
    Engine::Panels::Current().Label({0, std::clamp(AlignVertical, 0.0f, 1.0f) * _camHeight, size * 15, size * 3},
                                    InfoText,
                                    {.FontSize = size, .Ink = _ink, .Vertical = Engine::VerticalAlign::Bottom});
}

}  // namespace Tavro::TechArt
