#pragma once

#include <string_view>

namespace Tavro::TechArt::PostEffectFn {

/// Adds a line to the developers' text on the screen, which is made if there is none.
void ShowDebugInfo(std::string_view myText);
/// For notes that no build shows.
inline void CustDebugShow(std::string_view /*myTxt1*/, std::string_view /*myTxt2*/) {}

}  // namespace Tavro::TechArt::PostEffectFn
