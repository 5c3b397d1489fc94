#include "assets/patch/bundle_data_provider.h"

#include "assets/frame_waits.h"
#include "assets/loading/load_manager.h"

namespace Tavro::Gameplay::Halvane::Patch {

using Engine::Routine;
using Framework::WaitUntil;
using Framework::LoadSystem::LoadManager;

namespace {

/// Longer than the two downloads of an initialisation may take.
constexpr std::chrono::seconds LongestInitialisation{45};

}  // namespace

std::string BundleDataProvider::SettingAssetPath() {
    return Framework::LoadSystem::LoadConfig::Instance().ResourcesABInEditor + "/AssetBundles/Config/" +
           BundleGroupSettings::AssetName + ".asset";
}

void BundleDataProvider::CleanCachedBundle(const std::string& assetPath) {
    if (const auto bundle = LoadManager::TryGetBundleName(assetPath)) LoadManager::NeedDownloadNewVersion(*bundle);
}

Routine BundleDataProvider::Init(SuccessCallback onFinish) {
    LoadManager::SetBundleProgress(0, 0);
    if (LoadManager::IsInitialized()) {
        co_await LoadManager::RefreshBundleSystem();
    } else if (LoadManager::InitBundleSystem(/*isLoadFromAssetBundle=*/true)) {
        const auto& clock = Foundation::Clock::Current();
        const auto end = clock.Monotonic() + LongestInitialisation;
        co_await WaitUntil([&] { return LoadManager::IsInitialized() || clock.Monotonic() >= end; });
    }

    bool success = LoadManager::IsAssetBundleActive();
    if (success) {
        CleanCachedBundle(SettingAssetPath());
        const auto load = LoadManager::LoadAssetAsync<BundleGroupSettings>(SettingAssetPath());
        co_await WaitUntil([&] { return load->IsDone(); });
        _groupSettings = load->Asset.As<BundleGroupSettings>();
        success = _groupSettings != nullptr;
    }
    if (onFinish) onFinish(success);
}

DownloadList BundleDataProvider::TryGetDownloadList(const std::vector<std::string>& queryList) {
    return LoadManager::NeedDownloadNewVersion(queryList);
}

DownloadList BundleDataProvider::TryGetAllDownloadList() { return LoadManager::NeedDownloadNewVersionExcept({}); }

DownloadList BundleDataProvider::TryGetDownloadList(BundleGroupType bundleType) {
    return _groupSettings ? TryGetDownloadList(_groupSettings->BundlesOf(bundleType)) : DownloadList{};
}

Routine BundleDataProvider::DownloadAssetBundle(std::string bundleName, int bundleIndex, int totalCount,
                                                SuccessCallback onFinish) {
    bool isBundleValid = false;
    const auto verifyDownloadedBundle = [&](const std::string&, const auto& bundle) {
        isBundleValid = bundle != nullptr;
        return Routine();
    };
    co_await LoadManager::LoadBundleAsync(bundleName, /*includeDependencies=*/false, verifyDownloadedBundle);
    if (isBundleValid) LoadManager::SetBundleProgress(bundleIndex + 1, totalCount);
    if (onFinish) onFinish(isBundleValid);
}

float BundleDataProvider::GetDownloadProgress() const { return LoadManager::GetBundleProgress(); }
Routine BundleDataProvider::CheckManifest(bool* isOutdated) { return LoadManager::CheckManifest(isOutdated); }

}  // namespace Tavro::Gameplay::Halvane::Patch
