#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "assets/loading/async_asset.h"
#include "assets/registered_factory.h"
#include "engine/core/routine.h"

namespace Tavro::Framework::LoadSystem {

class AssetBundle;

/// The bundles that have to be fetched; false when there are none.
struct DownloadList {
    std::vector<std::string> Names;
    float Size = 0;  // in kilobytes

    explicit operator bool() const { return !Names.empty(); }
};

/// The content paths of each bundle, by its name.
using BundlesInfo = std::map<std::string, std::vector<std::string>>;

/// Gets whether bundles can be used.
using ActiveCallback = std::function<void(bool isActive)>;
using SceneProgressCallback = std::function<void(const std::string& sceneName, float progress)>;
/// Gets none when the bundle didn't arrive. The routine that it returns, if any, is run as a part of the load.
using BundleCallback = std::function<Engine::Routine(std::string name, std::shared_ptr<const AssetBundle> bundle)>;

/// What the load manager needs of the back-end that loads from downloaded bundles.
class IBundleSystem {
public:
    virtual ~IBundleSystem() = default;

    /// Once the first initialisation has ended, whatever came of it; false again while a refresh runs.
    virtual bool IsInitialized() const = 0;
    virtual bool IsAssetBundleActive() const = 0;
    /// Whether the content list's version differs from the one that is stored on the device.
    virtual bool IsSystemVersionChanged() const = 0;

    /// Leaves the request's asset as it is on any failure.
    virtual Engine::Routine LoadAssetAsync(std::string path, std::type_index type, AsyncAssetHandle request) = 0;
    virtual Engine::Routine LoadSceneAsync(std::string path, bool isAdditive,
                                           SceneProgressCallback progressCallback) = 0;
    virtual Engine::Routine DownloadAssetBundleAsync(std::string name, bool includeDependencies,
                                                     BundleCallback onFinish) = 0;
    /// Reads the manifest and the content list anew.
    virtual Engine::Routine RefreshSystem(ActiveCallback onFinish = {}) = 0;
    /// Tells whether other bundles are announced by now than those in use; nothing else changes.
    virtual Engine::Routine CheckManifest(bool* isOutdated) = 0;

    virtual void UpdateSystemVersionCache() = 0;
    virtual void UnloadAssetBundle(const std::string& bundleName) = 0;
    virtual void UnloadAllAssetBundles() = 0;

    virtual std::optional<std::string> TryGetBundleName(const std::string& path) const = 0;
    virtual std::optional<BundlesInfo> TryGetBundlesInfo() const = 0;
    /// Of those bundles and all that they depend on.
    virtual DownloadList NeedDownloadNewVersion(const std::vector<std::string>& names) = 0;
    virtual DownloadList NeedDownloadNewVersion(const std::string& name) = 0;
    virtual DownloadList NeedDownloadNewVersionExcept(const std::vector<std::string>& names) = 0;

    virtual void Dispose() = 0;
};

/// Its creator takes whether bundles are to be loaded at all, and whom to tell when the initialisation has ended.
struct BundleSystemFactory : RegisteredFactory<BundleSystemFactory, IBundleSystem, bool, ActiveCallback> {
    static constexpr std::string_view Name = "BundleSystemFactory", Product = "Bundle system";
};

}  // namespace Tavro::Framework::LoadSystem
