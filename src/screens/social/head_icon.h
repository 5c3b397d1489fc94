#pragma once

#include <cstdint>

#include "engine/canvas/canvas_image.h"

namespace Tavro::Gameplay::Halvane {

/// Shows a player's head by its row in the table. An id below 1 changes nothing; neither does one without a row, which
/// is logged.
void SetHeadIcon(const Engine::Ref<Engine::CanvasImage>& image, int32_t iconId);

}  // namespace Tavro::Gameplay::Halvane
