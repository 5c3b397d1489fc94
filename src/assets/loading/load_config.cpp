#include "assets/loading/load_config.h"

namespace Tavro::Framework::LoadSystem {

void LoadConfig::Describe(Engine::Type<LoadConfig>& type) {
    type.Field("LoadSequence", &LoadConfig::LoadSequence);
    type.Field("BundleMode", &LoadConfig::BundleMode);
    type.Field("UseSceneBundle", &LoadConfig::UseSceneBundle);
    type.Field("ResourcesABInEditor", &LoadConfig::ResourcesABInEditor);
    type.Field("ResourcesAB", &LoadConfig::ResourcesAB);
    type.Field("BundleSuffix", &LoadConfig::BundleSuffix);
    type.Field("SkipAssetBundle", &LoadConfig::SkipAssetBundle);
}

}  // namespace Tavro::Framework::LoadSystem
