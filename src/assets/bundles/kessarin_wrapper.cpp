// How the bundle system starts, and what it answers. Its loads are in kessarin_loads.cpp.
#include "assets/bundles/kessarin_wrapper.h"

#include <algorithm>

#include "assets/frame_waits.h"
#include "assets/loading/load_config.h"
#include "engine/core/guard.h"
#include "engine/store/settings_store.h"
#include "foundation/text.h"

namespace Tavro::Framework::LoadSystem {

using Engine::Routine;
using Engine::SettingsStore;

namespace {

constexpr char ManifestHashCodeName[] = "AssetBundleManifestHashCode";

}  // namespace

void KessarinSetup::Init() {
    if (LoadConfig::Instance().BundleMode == BundleMode::Kessarin) BundleSystemFactory::Init(Creator, Destroyer);
}

std::shared_ptr<IBundleSystem> KessarinSetup::Creator(bool isLoadFromAssetBundle, ActiveCallback onInitFinish) {
    return std::make_shared<KessarinWrapper>(isLoadFromAssetBundle, std::move(onInitFinish));
}

KessarinWrapper::KessarinWrapper(bool loadFromAssetBundle, ActiveCallback onInitFinish)
    : _useAssetBundle(loadFromAssetBundle) {
    _manager.LogMode = KessarinConfig::Instance().LogMode;
    StartActivation(loadFromAssetBundle, std::move(onInitFinish));
}

void KessarinWrapper::Dispose() {
    Engine::Game::Current().Routines.StopOwnedBy(this);
    _manifestHashCode = 0;
    _bundlesInfo.reset();
    _useAssetBundle = _isInitialized = _isActive = false;
}

void KessarinWrapper::InitializeSourceURL() {
    const auto& config = KessarinConfig::Instance();
    switch (config.DownloadMode) {
        case AssetBundleDownloadMode::FromOutputPath: return _manager.SetSourceAddress(config.OutputPath());
        case AssetBundleDownloadMode::FromLocalServer: return _manager.SetDevelopmentServer();
        case AssetBundleDownloadMode::FromDownloadUrl: return _manager.SetSourceAddress(config.DownloadUrl);
    }
    DebugLogger::LogWarning(
        "[KessarinWrapper.InitializeSourceURL] Unknown download mode. Use streaming assets as default.");
    _manager.SetSourceAddress(KessarinConfig::StreamingAssetsPath() + "/AssetBundles");
}

Routine KessarinWrapper::StartActivation(bool loadManifest, ActiveCallback onFinish) {
    _isInitialized = _isActive = false;
    InitializeSourceURL();
    return Engine::Game::Current().Routines.Start(ActivateAssetBundleSystem(loadManifest, std::move(onFinish)), this);
}

Routine KessarinWrapper::ActivateAssetBundleSystem(bool loadManifest, ActiveCallback onFinish) {
    const std::string listName = KessarinConfig::Instance().BundleContentListName();
    if (loadManifest) {
        _manager.Unload(listName);
        co_await _manager.LoadManifest();
        if (_manager.HasManifest()) co_await InitBundleContentList(listName);
    }
    if (_manager.IsLoaded(listName)) {
        if (KessarinConfig::Instance().UseCRC()) _manager.ImportCrcMap(GenerateCRCMap());
        _isActive = true;
    } else if (_useAssetBundle) {
        DebugLogger::LogWarning("[KessarinWrapper] Kessarin is not active.");
    }
    if (onFinish) Engine::Guard([&] { onFinish(_isActive); });
    _isInitialized = true;
}

Routine KessarinWrapper::InitBundleContentList(std::string name) {
    const auto request = std::make_shared<IAsyncAsset>();
    co_await _manager.LoadAsset(name, name, typeid(BundleContentLists), request);
    const auto lists = request->Asset.As<BundleContentLists>();
    const auto isSafe = [](const BundleContentInfo& bundle) { return IsSafeName(bundle.FullName()); };
    if (!lists || !std::ranges::all_of(lists->AllLists, isSafe)) {
        DebugLogger::LogError("[KessarinWrapper] Failed to get the bundle content lists for [{0}].", name);
    } else if (lists->AllLists.empty()) {
        DebugLogger::LogError("[KessarinWrapper] Invalid null bundle content lists for [{0}].", name);
    } else {
        _manifestHashCode = lists->VersionHashCode;
        _bundlesInfo.emplace(lists->AllLists);
        _crcs.clear();
        for (const auto& bundle : lists->AllLists)
            _crcs[bundle.FullName()] = bundle.CRC;
    }
}

std::optional<BundleManager::CrcMap> KessarinWrapper::GenerateCRCMap() const {
    if (_bundlesInfo) return _crcs;
    DebugLogger::LogError("[KessarinWrapper] Null bundle mapping asset.");
    return std::nullopt;
}

Routine KessarinWrapper::WaitForInit() {
    return WaitUntil([this] { return _isInitialized; });
}

Routine KessarinWrapper::RefreshSystem(ActiveCallback onFinish) {
    co_await WaitForInit();
    const Routine activation = StartActivation(/*loadManifest=*/true, {});
    co_await WaitUntil([&] { return !activation.IsHosted(); });
    if (onFinish) onFinish(_isActive);
}

bool KessarinWrapper::IsSystemVersionChanged() const {
    return _isInitialized && _manifestHashCode != 0 &&
           _manifestHashCode != SettingsStore::Current().GetInt(ManifestHashCodeName);
}

void KessarinWrapper::UpdateSystemVersionCache() {
    if (!_isInitialized) {
        DebugLogger::LogWarning(
            "[KessarinWrapper.UpdateSystemVersionCache] Unable to update the system version cache before "
            "initilization.");
    } else if (_manifestHashCode != 0) {
        SettingsStore::Current().SetInt(ManifestHashCodeName, _manifestHashCode);
    }
}

void KessarinWrapper::UnloadAssetBundle(const std::string& bundleName) {
    if (_isInitialized) return _manager.Unload(bundleName);
    DebugLogger::LogWarning(
        "[KessarinWrapper.UnloadAssetBundle] Unable to unload assetbundle [{0}] since the manager is not ready.",
        bundleName);
}

void KessarinWrapper::UnloadAllAssetBundles() {
    if (_isInitialized) return _manager.UnloadAll();
    DebugLogger::LogWarning(
        "[KessarinWrapper.UnloadAllAssetBundles] Unable to unload assetbundles since the manager is not ready.");
}

bool KessarinWrapper::IsReadyFor(std::string_view operation) const {
    if (!_isInitialized) DebugLogger::LogWarning("[KessarinWrapper.{0}] Asset Bundle Manager is not ready.", operation);
    return _isInitialized;
}

bool KessarinWrapper::HasInfoFor(std::string_view operation) const {
    if (!_bundlesInfo) DebugLogger::LogWarning("[KessarinWrapper.{0}] Information about Bundles is null.", operation);
    return _bundlesInfo.has_value();
}

std::optional<std::string> KessarinWrapper::TryGetBundleName(const std::string& path) const {
    if (!IsReadyFor("TryGetBundleName") || !HasInfoFor("TryGetBundleName")) return std::nullopt;
    if (const auto* bundle = _bundlesInfo->FindHolder(path)) return bundle->BundleName;
    DebugLogger::LogWarning("[KessarinWrapper.TryGetBundleName] Given path [{0}] is no found.", path);
    return std::nullopt;
}

std::optional<BundlesInfo> KessarinWrapper::TryGetBundlesInfo() const {
    if (!HasInfoFor("TryGetBundlesInfo")) return std::nullopt;
    BundlesInfo info;
    for (const auto& bundle : _bundlesInfo->Bundles())
        info[bundle.BundleName] = bundle.ContentPaths;
    return info;
}

DownloadList KessarinWrapper::NeedDownloadNewVersion(const std::vector<std::string>& names) {
    return IsReadyFor("NeedDownloadNewVersion") ? WithSize(_manager.DownloadList(names)) : DownloadList{};
}

DownloadList KessarinWrapper::NeedDownloadNewVersion(const std::string& name) {
    if (!name.empty()) return NeedDownloadNewVersion(std::vector{name});
    DebugLogger::LogWarning("[KessarinWrapper.NeedDownloadNewVersion] Null AssetBundle name.");
    return {};
}

DownloadList KessarinWrapper::NeedDownloadNewVersionExcept(const std::vector<std::string>& names) {
    if (!HasInfoFor("NeedDownloadNewVersionExcept")) return {};
    std::vector<std::string> list;
    for (const auto& bundle : _bundlesInfo->Bundles()) {
        if (!_manager.IsCached(bundle.BundleName)) list.push_back(bundle.BundleName);
    }
    for (const auto& name : names)
        std::erase(list, Foundation::ToLowerAscii(name));
    return WithSize(std::move(list));
}

std::optional<float> KessarinWrapper::TryGetBundleSize(const std::string& name) const {
    if (name.empty()) {
        DebugLogger::LogWarning("[KessarinWrapper.TryGetBundleSize] Null AssetBundle name.");
    } else if (HasInfoFor("TryGetBundleSize")) {
        if (const auto* bundle = _bundlesInfo->Find(name)) return bundle->Size;
        DebugLogger::LogWarning("[KessarinWrapper.TryGetBundleSize] Unknown AssetBundle Name Hash for {0}", name);
    }
    return std::nullopt;
}

DownloadList KessarinWrapper::WithSize(std::vector<std::string> names) const {
    DownloadList list{std::move(names)};
    for (const auto& name : list.Names) {
        const auto size = TryGetBundleSize(name);
        if (!size) DebugLogger::LogWarning("[KessarinWrapper.TryGetBundlesSize] Failed to get file size for {0}", name);
        list.Size += size.value_or(0);
    }
    return list;
}

}  // namespace Tavro::Framework::LoadSystem
