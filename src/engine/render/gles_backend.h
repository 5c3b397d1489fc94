#pragma once

#include <memory>
#include <string>

#include "engine/render/backend.h"
#include "engine/render/image.h"

namespace Tavro::Engine {

/// Opens the game's window with OpenGL ES 3 in it, smaller than asked where the desktop is; throws when the machine
/// can't. Only the player changes its size.
std::unique_ptr<Backend> OpenWindow(const std::string& title, const Image& icon = {}, glm::ivec2 size = {720, 1280});

/// Draws into memory without a window, so that tests and tools see what a player would.
std::unique_ptr<Backend> OpenOffscreen(glm::ivec2 size = {720, 1280});

}  // namespace Tavro::Engine
