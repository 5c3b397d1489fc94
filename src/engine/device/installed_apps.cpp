/*
 * Lists the device's other packages and opens links to them, through two replaceable functions.
 * The default list is read from the current device's profile at each call, so a later profile
 * counts, and the default launcher hands the link to xdg-open.
 */
#include "engine/device/installed_apps.h"

#include <algorithm>

#include "engine/core/game.h"
#include "engine/device/device.h"
#include "engine/device/launch.h"
#include "foundation/text.h"

namespace Tavro::Engine {

InstalledApps::InstalledApps()
    : Packages([] {
          auto names = Foundation::Split(Device::Current().Fact("installedPackages"), ',');
          std::erase(names, "");
          return names;
      }),
      Launch([](const std::string& link) {
          return LaunchProgram({"xdg-open", link});
      }) {}

InstalledApps& InstalledApps::Current() { return Game::Current().System<InstalledApps>(); }

bool InstalledApps::OpenLink(const std::string& link) const {
    const std::string lower = Foundation::ToLowerAscii(link);
    const size_t schemeEnd = lower.find_first_not_of("abcdefghijklmnopqrstuvwxyz0123456789+-.");
    const bool hasScheme = schemeEnd != std::string::npos && lower[schemeEnd] == ':' && lower[0] >= 'a';
    const bool isClean = std::ranges::all_of(link, [](char c) { return c > ' ' && c != '\x7F'; });
    if (hasScheme && isClean && !lower.starts_with("file:")) return Launch(link);
    Console::Current().Warn("Only links to apps can be opened.");
    return false;
}

}  // namespace Tavro::Engine
