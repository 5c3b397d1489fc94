/*
 * Supplies a loading screen with the bundle progress, asked of LoadManager anew on every call and
 * not stored here.
 */
#include "ui/loading/ui_bundle_downloading.h"

#include "assets/loading/load_manager.h"
#include "engine/core/type_registry.h"

namespace Tavro::Gameplay::Core::UI {

float UIBundleDownloading::Progress() const { return Framework::LoadSystem::LoadManager::GetBundleProgress(); }

void UIBundleDownloading::Describe(Type<UIBundleDownloading>& type) { type.Inherit<UILoadingScreen>(); }

}  // namespace Tavro::Gameplay::Core::UI
