/*
 * Opens AppUrl through the installed apps when that is switched on and the package is found, and
 * HtmlUrl through the device otherwise.
 */
#include "ui/buttons/open_url_helper.h"

#include <algorithm>

#include "engine/core/game.h"
#include "engine/device/device.h"
#include "engine/device/installed_apps.h"

namespace Tavro::Gameplay::Halvane {

void OpenUrlHelper::Open() {
    // The flag is tested first, so the list of packages isn't fetched when it is off.
    if (IsOpenWithApp && IsAndroidInstalledApp(AndroidPackageName)) {
        Engine::InstalledApps::Current().OpenLink(AppUrl);
    } else {
        Engine::Device::Current().OpenAddress(HtmlUrl);
    }
}

bool OpenUrlHelper::IsAndroidInstalledApp(const std::string& packageName) {
    try {
        return std::ranges::count(Engine::InstalledApps::Current().Packages(), packageName) > 0;
    } catch (const std::exception&) {
        // A failed query counts as not installed, so Open goes on to HtmlUrl instead of passing
        // the exception to the click.
        Engine::Console::Current().Error("[OpenUrlHelper][IsInstalledApp] Get Exception , PackageName {0}",
                                         packageName);
        return false;
    }
}

void OpenUrlHelper::Describe(Engine::Type<OpenUrlHelper>& type) {
    type.Fields(TAVRO_MEMBERS(OpenUrlHelper, IsOpenWithApp, AndroidPackageName, AppUrl, HtmlUrl));
    type.Operation("Open", &OpenUrlHelper::Open);
}

}  // namespace Tavro::Gameplay::Halvane
