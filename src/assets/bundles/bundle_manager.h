#pragma once

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <typeindex>
#include <vector>

#include "assets/bundles/bundle_download.h"
#include "assets/bundles/bundle_manifest.h"
#include "assets/bundles/kessarin_config.h"
#include "assets/loading/async_asset.h"

namespace Tavro::Framework::LoadSystem {

/// Loads the bundles of one source with their dependencies, and knows which of them are cached. The files of a loaded
/// bundle stand in the game's content below LoadConfig::ResourcesABInEditor, so they hide nothing that is built in. An
/// asset from a bundle takes what it names from loaded bundles where they have it, else from the built-in content.
///
/// A name may be given in any case and without its variant.
class BundleManager {
public:
    using CrcMap = std::map<std::string, uint32_t>;
    using Names = std::vector<std::string>;

    /// The running game's.
    static BundleManager& Current();

    BundleLogMode LogMode = BundleLogMode::All;
    Names ActiveVariants;

    /// An address of the web or a folder, in which the platform's folder stands.
    void SetSourceAddress(std::string address);
    /// The one that the text asset "AssetBundleServerURL" names.
    void SetDevelopmentServer();

    /// Reads it anew, past the cache, and unloads the bundles that it announces another version of.
    Engine::Routine LoadManifest();
    bool HasManifest() const { return _manifest.has_value(); }
    /// Tells whether the source announces other bundles by now; nothing else changes.
    Engine::Routine CheckManifest(bool* isOutdated);
    /// In lower case and with the variant that is to be used.
    std::string FullName(const std::string& name) const;

    /// With a map, the bundles that it names are checked and cached by their CRC.
    void ImportCrcMap(std::optional<CrcMap> map) { _crcMap = std::move(map); }
    /// Notes in the settings store that the cache holds the bundle with the CRC of the map.
    void RecordCrc(const std::string& name);
    /// Each lacks its hash or CRC when that is unknown.
    BundleOrder OrderByHash(const std::string& name) const;
    BundleOrder OrderByCrc(const std::string& name) const;

    /// Drops a cached copy whose recorded CRC is no longer the map's.
    bool IsCached(const std::string& name);
    /// Of those and all that they depend on, the full names of what isn't cached, each once.
    Names DownloadList(const Names& names);

    /// With all that it depends on; they stay loaded.
    std::shared_ptr<const BundleOperation> LoadBundle(const std::string& name);
    /// Leaves the request's asset as it is when the bundle can't be had or lacks the asset.
    Engine::Routine LoadAsset(std::string bundleName, std::string path, std::type_index type, AsyncAssetHandle request);
    /// Of a bundle that is loaded; none when it lacks the scene.
    std::shared_ptr<const Engine::SceneOperation> LoadScene(const AssetBundle& bundle, const std::string& path,
                                                            bool isAdditive);

    bool IsDownloading(const std::string& name) const;
    bool IsLoaded(const std::string& name) const;
    /// The bundle when it and all that it depends on are loaded; else the error, if one of them had one.
    BundleOperation GetLoaded(const std::string& name) const;
    /// What was loaded from it stays with whoever holds it.
    void Unload(const std::string& name);
    /// Also drops the loads that are under way.
    void UnloadAll();

private:
    struct Load {
        BundleOperation Result;
        std::string Hash;  // by the manifest of that time
    };

    /// Leaves none, with an error in the log, when there is none.
    Engine::Routine FetchManifest(std::optional<BundleManifest>* manifest) const;
    Names WithDependencies(const Names& names) const;
    Engine::Routine LoadOne(std::string fullName, std::shared_ptr<Load> load);
    Engine::Routine LoadAll(std::string name, std::shared_ptr<BundleOperation> operation);
    void Drop(const std::string& fullName);

    std::string _source;
    std::optional<BundleManifest> _manifest;
    std::optional<CrcMap> _crcMap;
    std::map<std::string, std::shared_ptr<Load>> _loads;  // running, loaded or failed, by full name
};

}  // namespace Tavro::Framework::LoadSystem
