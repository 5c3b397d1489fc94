#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/math.h"

namespace Tavro::Engine {

/// From this byte on the text has another colour; without one, its own again.
struct ColourChange {
    uint32_t From = 0;
    bool Own = true;
    Colour To{1};
};

struct MarkedText {
    std::string Plain;
    std::vector<ColourChange> Colours;
};

/// Takes <color=#1FA7A0>...</color> out of a text, also nested and with the names of the common colours
/// and the theme's. Everything
/// else, broken tags too, stays as it was written.
MarkedText ReadMarkup(std::string_view text);

}  // namespace Tavro::Engine
