#pragma once

#include <string>

namespace Tavro::Gameplay::Core::UI {

/// What a server's refusal means, and the name of its code, by which whoever helps the player knows it; the name alone
/// where there are no words for it.
std::string RefusalText(const std::string& codeName);

}  // namespace Tavro::Gameplay::Core::UI
