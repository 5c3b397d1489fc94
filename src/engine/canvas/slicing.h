#pragma once

#include "engine/render/sprite.h"

namespace Tavro::Engine {

/// How much of a canvas a pixel of a sliced sprite's borders takes there. A place that is too small for the borders
/// makes all of them smaller, so that round corners stay round.
float UnitsPerBorderPixel(const Sprite& sprite, const Rect& place);

}  // namespace Tavro::Engine
