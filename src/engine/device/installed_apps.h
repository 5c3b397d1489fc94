#pragma once

#include <functional>
#include <string>
#include <vector>

namespace Tavro::Engine {

/// The other programs on the device. Tests put answers of their own in place of the desktop's.
struct InstalledApps {
    InstalledApps();
    /// The running game's.
    static InstalledApps& Current();

    /// Their package names; throws when the device can't be asked. A desktop has those of the device profile's fact
    /// "installedPackages", with commas between them.
    std::function<std::vector<std::string>()> Packages;
    /// Starts the program that takes such links.
    std::function<bool(const std::string&)> Launch;

    /// Opens a link of the game's own content, such as "market://details?id=1"; never a file.
    bool OpenLink(const std::string& link) const;
};

}  // namespace Tavro::Engine
