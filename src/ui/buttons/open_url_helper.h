#pragma once

#include <string>

#include "engine/core/component.h"

namespace Tavro::Gameplay::Halvane {

/// A link for a button: to an app where that is installed, else to a web page.
class OpenUrlHelper : public Engine::Component {
public:
    bool IsOpenWithApp = false;
    std::string AndroidPackageName, AppUrl, HtmlUrl;

    void Open();
    /// False too when the device can't be asked.
    static bool IsAndroidInstalledApp(const std::string& packageName);

    static void Describe(Engine::Type<OpenUrlHelper>& type);
};

}  // namespace Tavro::Gameplay::Halvane
