/*
 * Lists the settings that make up the description of the config; a new field has to be added here
 * too.
 */
#include "assets/loading/load_config.h"

namespace Tavro::Framework::LoadSystem {

void LoadConfig::Describe(Engine::Type<LoadConfig>& type) {
    type.Fields(TAVRO_MEMBERS(LoadConfig, LoadSequence, BundleMode, UseSceneBundle, ResourcesABInEditor, ResourcesAB,
                              BundleSuffix, SkipAssetBundle));
}

}  // namespace Tavro::Framework::LoadSystem
