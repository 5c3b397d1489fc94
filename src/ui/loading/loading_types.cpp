/*
 * Adds the component classes of the loading screens to the registry that the caller passes in, all
 * in one call.
 */
#include "engine/core/type_registry.h"
#include "ui/loading/ui_bundle_downloading.h"
#include "ui/loading/ui_loading.h"
#include "ui/loading/ui_progress_bar.h"
#include "ui/ui_feature_types.h"

namespace Tavro::Gameplay::Core::UI {

void RegisterLoadingTypes(Engine::TypeRegistry& types) {
    types.Add<UIBundleDownloading, UILoading, Halvane::UILoadingCanvas, UIProgressBar>();
}

}  // namespace Tavro::Gameplay::Core::UI
