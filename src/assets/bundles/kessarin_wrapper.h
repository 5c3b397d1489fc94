#pragma once

#include <optional>

#include "assets/bundles/bundle_content_list.h"
#include "assets/bundles/bundle_manager.h"
#include "assets/loading/bundle_system.h"

namespace Tavro::Framework::LoadSystem {

/// The game's bundle system. To the bundle manager it adds the choice of the source, the content list with its sizes,
/// and a stored version. Its loads wait until it is initialised, and do nothing unless it is active then.
class KessarinWrapper final : public IBundleSystem, public Engine::Described {
public:
    /// Begins to initialise. Without `loadFromAssetBundle` that is over at once, and it stays inactive.
    explicit KessarinWrapper(bool loadFromAssetBundle, ActiveCallback onInitFinish = {});

    bool IsInitialized() const override { return _isInitialized; }
    bool IsAssetBundleActive() const override { return _isActive; }
    bool IsSystemVersionChanged() const override;
    void UpdateSystemVersionCache() override;
    Engine::Routine RefreshSystem(ActiveCallback onFinish = {}) override;
    Engine::Routine CheckManifest(bool* isOutdated) override { return _manager.CheckManifest(isOutdated); }

    Engine::Routine LoadAssetAsync(std::string path, std::type_index type, AsyncAssetHandle request) override;
    Engine::Routine LoadSceneAsync(std::string pathWithExtension, bool isAdditive,
                                   SceneProgressCallback progressCallback) override;
    Engine::Routine DownloadAssetBundleAsync(std::string bundleName, bool includeDependencies,
                                             BundleCallback onFinish) override;
    void UnloadAssetBundle(const std::string& bundleName) override;
    void UnloadAllAssetBundles() override;

    std::optional<std::string> TryGetBundleName(const std::string& path) const override;
    std::optional<BundlesInfo> TryGetBundlesInfo() const override;
    DownloadList NeedDownloadNewVersion(const std::vector<std::string>& names) override;
    DownloadList NeedDownloadNewVersion(const std::string& name) override;
    DownloadList NeedDownloadNewVersionExcept(const std::vector<std::string>& names) override;

    void Dispose() override;

private:
    void InitializeSourceURL();
    /// Runs by itself, so that a caller who is stopped doesn't leave the system half set up.
    Engine::Routine StartActivation(bool loadManifest, ActiveCallback onFinish);
    Engine::Routine ActivateAssetBundleSystem(bool loadManifest, ActiveCallback onFinish);
    Engine::Routine InitBundleContentList(std::string name);
    std::optional<BundleManager::CrcMap> GenerateCRCMap() const;
    Engine::Routine WaitForInit();

    // Each warns when the answer is no.
    bool IsReadyFor(std::string_view operation) const;
    bool HasInfoFor(std::string_view operation) const;
    std::optional<std::string> FindBundleToLoad(const std::string& path) const;
    std::optional<float> TryGetBundleSize(const std::string& name) const;
    DownloadList WithSize(std::vector<std::string> names) const;

    Engine::Routine LoadWithDependencies(std::string bundleName, BundleCallback onFinish);
    Engine::Routine DirectDownloadAssetBundle(std::string name, BundleCallback onFinish);
    BundleOrder OrderOf(const std::string& name, bool byCrc) const;

    BundleManager& _manager = BundleManager::Current();
    bool _useAssetBundle;
    bool _isInitialized = false;
    bool _isActive = false;
    // Of the last content list that could be read.
    int32_t _manifestHashCode = 0;
    std::optional<BundleIndex> _bundlesInfo;
    BundleManager::CrcMap _crcs;  // of every variant
};

/// Registers the wrapper as the bundle system, if LoadConfig chooses it.
struct KessarinSetup {
    static void Init();
    static std::shared_ptr<IBundleSystem> Creator(bool isLoadFromAssetBundle, ActiveCallback onInitFinish);
    static void Destroyer(IBundleSystem& bundleSystem) { bundleSystem.Dispose(); }
};

}  // namespace Tavro::Framework::LoadSystem
