#pragma once

#include <string>

namespace Tavro::Engine {

/// Plays a sound event once. An empty path is silent, and so is an interface that stands before its bank is loaded.
void PlayInterfaceSound(const std::string& path);

}  // namespace Tavro::Engine
