#pragma once

#include <string>
#include <vector>

namespace Tavro::Engine {

/// Starts a program of the desktop and leaves it to live on its own. Each word is one argument; no shell reads them.
bool LaunchProgram(std::vector<std::string> words);

}  // namespace Tavro::Engine
