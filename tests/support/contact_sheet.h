#pragma once

#include <span>
#include <string>

#include "engine/render/image.h"

namespace Tavro::Engine {

/// Lays the pictures out side by side, each shrunk to fit its cell, as screenshots/<name>.png in the build folder.
void LeaveContactSheet(const std::string& name, std::span<const Image> pictures, glm::ivec2 cell, int columns);

}  // namespace Tavro::Engine
