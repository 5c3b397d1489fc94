#pragma once

#include <string>
#include <vector>

#include "framework/config.h"
#include "framework/config_update.h"

namespace Tavro::Framework {

/// Where bundles come from: the folder that they were built into, the development server that the text asset
/// "AssetBundleServerURL" names, or the configured address.
TAVRO_ENUM(AssetBundleDownloadMode, int32_t, FromOutputPath, FromLocalServer, FromDownloadUrl)
TAVRO_ENUM(BundleLogMode, int32_t, All, JustErrors)

/// The settings of the bundle system.
class KessarinConfig : public Config<KessarinConfig>, public IConfigUpdateBase {
public:
    static constexpr std::string_view Folder = "Framework";

    BundleLogMode LogMode = BundleLogMode::All;
    AssetBundleDownloadMode DownloadMode = AssetBundleDownloadMode::FromOutputPath;
    std::string DownloadUrl;

    /// Of the content list's bundle and asset, in lower case.
    std::string BundleContentListName();
    /// Whether the cache is checked by the content list's CRCs instead of the manifest's hashes.
    bool UseCRC() const { return _useCRC; }
    /// The variants of bundles to prefer, best first. They take effect when they are set.
    const std::vector<std::string>& ActiveVariants() const { return _activeVariants; }
    void SetActiveVariants(std::vector<std::string> variants);
    /// With "$(DataPath)", "$(PersistentDataPath)" and "$(StreamingAssetsPath)" replaced.
    std::string OutputPath() const;
    void SetOutputPath(std::string path) { _outputPath = std::move(path); }

    void OnSetBundleDownloadMode(AssetBundleDownloadMode mode) { DownloadMode = mode; }
    void OnSetBundleOutputPath(std::string path) { SetOutputPath(std::move(path)); }
    /// Each version has its bundles in a folder of its name.
    void OnSetVersion(std::string version) { SetOutputPath(std::move(version)); }

    /// Where files stand that ship beside the content.
    static std::string StreamingAssetsPath();

    static void Describe(Engine::Type<KessarinConfig>& type);

private:
    std::string _bundleContentListName = "BundleContentList";
    bool _useCRC = false;
    std::vector<std::string> _activeVariants;
    std::string _outputPath;
};

}  // namespace Tavro::Framework
