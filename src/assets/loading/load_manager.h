#pragma once

#include <functional>
#include <string>
#include <typeindex>
#include <vector>

#include "assets/loading/async_asset.h"
#include "assets/loading/bundle_system.h"
#include "assets/loading/load_config.h"
#include "engine/core/routine.h"

namespace Tavro::Framework::LoadSystem {

/// The one way by which the game loads assets and scenes: from the built-in content or from bundles, as LoadConfig
/// says. It keeps no cache; AssetManager does. Paths carry an extension that tells their kind: "sprites/cards/1.png".
class LoadManager {
public:
    /// At once, and from the built-in content only: this never sees a patch.
    static AnyAsset LoadAsset(const std::string& path, std::type_index type);
    template <class T>
    static Engine::Asset<T> LoadAsset(const std::string& path) {
        return LoadAsset(path, typeid(T)).As<T>();
    }

    /// From the first source that has it. Requests for one path share a load, which has the type of the first.
    static AsyncAssetHandle LoadAssetAsync(const std::string& path, std::type_index type,
                                           LoadAssetFinishDelegate onFinish = {});
    template <class T>
    static AsyncAssetHandle LoadAssetAsync(const std::string& path, LoadAssetFinishDelegate onFinish = {}) {
        return LoadAssetAsync(path, typeid(T), std::move(onFinish));
    }

    /// From its bundle when the game is patched and one holds it, else from the built-in content.
    static Engine::Routine LoadSceneAsync(std::string path, bool isAdditive,
                                          SceneProgressCallback progressCallback = {});

    /// Other sources than those of the configuration.
    static void ChangeLoadAssetDelegate(std::vector<LoadSequenceType> sequence);
    /// How to ask the game flow whether the bundles are up to date; without it they never are.
    static void SetPatchedQuery(std::function<bool()> isPatched);

    // Loads, and what only waits for them, run in a group of routines that outlives every scene.
    static Engine::Routine StartRoutine(Engine::Routine routine);
    static void StopRoutine(const Engine::Routine& routine);
    /// Ends that group. The handles of its loads never finish.
    static void StopAll();

    // The bundle system. Without one, what needs it warns and does nothing.

    /// Makes a new one in place of the last; false when none can be made.
    static bool InitBundleSystem(bool isLoadFromAssetBundle);
    /// Whom to tell when a bundle system has initialised.
    static void Init(ActiveCallback onInitFinish);
    static bool IsInitialized();
    static bool IsAssetBundleActive();
    static Engine::Routine RefreshBundleSystem(ActiveCallback onFinish = {});
    /// After a bundle that didn't arrive: whether lists of what is to be fetched have to be made anew.
    static Engine::Routine CheckManifest(bool* isOutdated);

    /// With its dependencies it stays loaded; without, it is only fetched into the cache.
    static Engine::Routine LoadBundleAsync(std::string assetBundleName, bool includeDependencies,
                                           BundleCallback onFinish = {});
    /// One after the other, counting the progress. The routine of `onAllFinished` is started, not waited for.
    static Engine::Routine LoadBundlesAsync(std::vector<std::string> names, bool includeDependencies,
                                            BundleCallback onFinish, std::function<Engine::Routine()> onAllFinished);
    static void UnloadAssetBundle(const std::string& bundleName);
    static void UnloadAllAssetBundles();

    static std::optional<std::string> TryGetBundleName(const std::string& path);
    static std::optional<BundlesInfo> TryGetBundlesInfo();
    static DownloadList NeedDownloadNewVersion(const std::vector<std::string>& names);
    static DownloadList NeedDownloadNewVersion(const std::string& name);
    static DownloadList NeedDownloadNewVersionExcept(const std::vector<std::string>& names);

    /// The counters of a running download, for loading screens.
    static int CurrentBundle();
    static int TotalBundles();
    static float GetBundleProgress();
    static void SetBundleProgress(int currentBundle, int totalBundles);
};

}  // namespace Tavro::Framework::LoadSystem
