#pragma once

#include "engine/render/image.h"

namespace Tavro::Engine {

/// Where the game's picture stands in a window of that size, in whole pixels: as large as it can be in the shape of a
/// phone, from 9 : 16 to 9 : 21, and in the middle. What is left stays dark.
Rect PictureInWindow(glm::ivec2 window);

/// The size of a first window: the wanted one, or a smaller one of its shape that leaves some of the desktop free.
glm::ivec2 FitToDesktop(glm::ivec2 wanted, glm::ivec2 desktop);

}  // namespace Tavro::Engine
