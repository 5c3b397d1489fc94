// How the bundle system loads assets, scenes and bundles.
#include "assets/bundles/kessarin_wrapper.h"
#include "assets/frame_waits.h"
#include "assets/loading/asset_path.h"
#include "engine/core/guard.h"
#include "foundation/text.h"

namespace Tavro::Framework::LoadSystem {

using Engine::Routine;

namespace {

/// Seconds of game time, for the log.
class LapTimer {
public:
    /// Since the last lap.
    float Lap() {
        const double now = Foundation::Clock::Current().Time();
        return static_cast<float>(now - std::exchange(_start, now));
    }

private:
    double _start = Foundation::Clock::Current().Time();
};

}  // namespace

std::optional<std::string> KessarinWrapper::FindBundleToLoad(const std::string& path) const {
    const auto name = TryGetBundleName(path);
    if (!name) DebugLogger::LogError("Failed to get the bundle name for path [{0}].", path);
    return name;
}

Routine KessarinWrapper::LoadAssetAsync(std::string path, std::type_index type, AsyncAssetHandle request) {
    co_await WaitForInit();
    if (!_isActive) co_return;
    if (path.empty()) {
        DebugLogger::LogError("A Load Asset request with null or empty asset path.");
    } else if (const auto bundleName = FindBundleToLoad(path)) {
        co_await _manager.LoadAsset(*bundleName, path, type, request);
    }
}

Routine KessarinWrapper::LoadSceneAsync(std::string pathWithExtension, bool isAdditive,
                                        SceneProgressCallback progressCallback) {
    co_await WaitForInit();
    const std::string sceneName = BareName(pathWithExtension);
    std::shared_ptr<const Engine::SceneOperation> operation;
    if (!_isActive) {
        DebugLogger::LogError("Stop loading scene [{0}] because Kessarin is not active.", sceneName);
    } else if (pathWithExtension.empty()) {
        DebugLogger::LogError("A Load Scene request with null or empty scene path.");
    } else if (const auto bundleName = FindBundleToLoad(pathWithExtension)) {
        const auto download = _manager.LoadBundle(*bundleName);
        co_await WaitUntil([&] { return download->IsDone(); });
        if (download->Bundle) operation = _manager.LoadScene(*download->Bundle, pathWithExtension, isAdditive);
        if (!operation) {
            DebugLogger::LogError(
                "[KessarinWrapper] Receive an invalid LoadLevel AsyncOperation from Kessarin with the given path: [{0}]",
                sceneName);
        }
    }
    if (!operation) Engine::RaiseGuarded(Engine::Game::Current().Scenes.OnFailed, sceneName);

    while (operation && !operation->IsDone()) {
        if (progressCallback) progressCallback(sceneName, operation->Progress);
        co_await LaterFrame();
    }
}

Routine KessarinWrapper::DownloadAssetBundleAsync(std::string bundleName, bool includeDependencies,
                                                  BundleCallback onFinish) {
    LapTimer timer;
    if (!_isInitialized) {
        co_await WaitForInit();
        DebugLogger::LogWarning("Initial time: {0}", timer.Lap());
    }
    if (!_isActive) co_return;
    if (includeDependencies) {
        co_await LoadWithDependencies(bundleName, onFinish);
    } else {
        co_await DirectDownloadAssetBundle(Foundation::ToLowerAscii(bundleName), onFinish);
        DebugLogger::LogWarning("Direct Download time: {0}", timer.Lap());
    }
}

Routine KessarinWrapper::LoadWithDependencies(std::string bundleName, BundleCallback onFinish) {
    const auto load = _manager.LoadBundle(bundleName);
    co_await WaitUntil([&] { return load->IsDone(); });
    if (!load->Bundle) {
        DebugLogger::LogWarning(
            "[KessarinWrapper] Failed to get the asset bundle [{0}] from loaded bundles due to: [{1}]",
            Foundation::ToLowerAscii(bundleName), load->Error);
    } else if (onFinish) {
        co_await onFinish(bundleName, load->Bundle);
    }
}

BundleOrder KessarinWrapper::OrderOf(const std::string& name, bool byCrc) const {
    const BundleOrder order = byCrc ? _manager.OrderByCrc(name) : _manager.OrderByHash(name);
    if (byCrc && !order.Crc) {
        DebugLogger::LogWarning("[KessarinWrapper.DownloadAssetBundleByCRC] Falied to get CRC for: {0} ({1})", name,
                                order.Name);
    } else if (!byCrc && order.Hash.empty()) {
        DebugLogger::LogWarning("[KessarinWrapper.DownloadAssetBundleByHash] Falied to get hashCode for: {0} ({1})",
                                name, order.Name);
    }
    return order;
}

Routine KessarinWrapper::DirectDownloadAssetBundle(std::string name, BundleCallback onFinish) {
    LapTimer timer;
    co_await WaitUntil([&] { return !_manager.IsDownloading(name); });
    DebugLogger::LogWarning("Wait for assetbundle in Progressing. Duration:{0}, Name:{1}", timer.Lap(), name);

    const BundleOperation loaded = _manager.GetLoaded(name);
    if (loaded.Bundle) {
        if (!onFinish) co_return;
        co_await onFinish(name, loaded.Bundle);
        DebugLogger::LogWarning("Load bundle on finish. Duration:{0}, Name:{1}", timer.Lap(), name);
        co_return;
    }
    if (!loaded.Error.empty()) {
        DebugLogger::LogWarning("[KessarinWrapper.DirectDownloadAssetBundle] Falied to load {0} because : {1}", name,
                                loaded.Error);
    }

    // It only goes into the cache: once the callback has seen it, nobody holds it.
    const bool byCrc = KessarinConfig::Instance().UseCRC();
    const auto download = DownloadCached(OrderOf(name, byCrc));
    co_await WaitUntil([&] { return download->IsDone(); });
    if (!download->Bundle) {
        DebugLogger::LogWarning("[KessarinWrapper.DirectDownloadAssetBundle] Falied to download [{0}] due to: {1}",
                                _manager.FullName(name), download->Error);
    }
    if (byCrc) DebugLogger::LogWarning("DownloadAssetBundleByCRC. Duration:{0}, Name:{1}", timer.Lap(), name);
    if (onFinish) co_await onFinish(name, download->Bundle);
    if (download->Bundle) _manager.RecordCrc(name);
}

}  // namespace Tavro::Framework::LoadSystem
