#pragma once

#include "ui/loading/ui_loading_screen.h"

namespace Tavro::Gameplay::Core::UI {

/// The screen that covers the download of bundles.
class UIBundleDownloading : public UILoadingScreen {
public:
    static void Describe(Type<UIBundleDownloading>& type);

protected:
    float Progress() const override;
};

}  // namespace Tavro::Gameplay::Core::UI
