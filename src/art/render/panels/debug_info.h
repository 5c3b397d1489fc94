#pragma once

#include <string_view>

namespace Tavro::TechArt::PostEffectFn {

/// Adds a line to the developers' text on the screen, which is made if there is none.
void ShowDebugInfo(std::string_view myText);

}  // namespace Tavro::TechArt::PostEffectFn
