/*
 * Works out in pixels where a tall picture stands in a window, and how large a window fits a
 * desktop.
 */
#include "engine/render/window_picture.h"

#include <algorithm>

namespace Tavro::Engine {

Rect PictureInWindow(glm::ivec2 window) {
    // The 8 rounds to the nearest pixel: a window of 800 by 600 gives 338 by 600, at (231, 0).
    const int width = std::max(1, std::min(window.x, (window.y * 9 + 8) / 16));
    const int height = std::max(1, std::min(window.y, width * 21 / 9));
    const Vec2 corner((window - glm::ivec2(width, height)) / 2);
    return {corner.x, corner.y, static_cast<float>(width), static_cast<float>(height)};
}

glm::ivec2 FitToDesktop(glm::ivec2 wanted, glm::ivec2 desktop) {
    const Vec2 room = Vec2(desktop) * 0.92f / Vec2(wanted);  // the window's own bar needs some, too
    return glm::round(Vec2(wanted) * std::min({1.0f, room.x, room.y}));
}

}  // namespace Tavro::Engine
