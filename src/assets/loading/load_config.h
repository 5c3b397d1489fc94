#pragma once

#include <string>
#include <vector>

#include "framework/config.h"

namespace Tavro::Framework::LoadSystem {

TAVRO_ENUM(LoadSequenceType, int32_t, None, Resources, ResourcesAB, AssetBundle)
TAVRO_ENUM(BundleMode, uint8_t, Kessarin, BundleManager)

/// Where assets come from.
class LoadConfig : public Config<LoadConfig> {
public:
    static constexpr std::string_view Folder = "Framework";

    /// The sources, in the order in which they are tried.
    std::vector<LoadSequenceType> LoadSequence = std::vector(3, LoadSequenceType::None);
    /// Which bundle system registers itself at the start.
    LoadSystem::BundleMode BundleMode = LoadSystem::BundleMode::Kessarin;
    /// False takes every scene from the built-in content.
    bool UseSceneBundle = true;
    /// The folder with which the paths of everything in bundles begin.
    std::string ResourcesABInEditor = "Assets/ResourcesAB";
    /// The folder of the built-in content that is the source of the same name.
    std::string ResourcesAB = "Resources/ResourcesAB";
    std::string BundleSuffix = "assetBundle";
    bool SkipAssetBundle = true;

    void SetSkipAssetBundle(bool skip) { SkipAssetBundle = skip; }

    static void Describe(Engine::Type<LoadConfig>& type);
};

}  // namespace Tavro::Framework::LoadSystem
