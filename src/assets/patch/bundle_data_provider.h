#pragma once

#include <functional>
#include <string>
#include <vector>

#include "assets/loading/bundle_system.h"
#include "assets/patch/bundle_group_settings.h"

namespace Tavro::Gameplay::Halvane::Patch {

using Framework::LoadSystem::DownloadList;
using SuccessCallback = std::function<void(bool success)>;

/// Where a patch gets its bundles.
class IBundleDataProvider {
public:
    virtual ~IBundleDataProvider() = default;

    /// Before all else.
    virtual Engine::Routine Init(SuccessCallback onFinish) = 0;
    virtual void Release() = 0;

    virtual DownloadList TryGetDownloadList(const std::vector<std::string>& queryList) = 0;
    virtual DownloadList TryGetAllDownloadList() = 0;
    /// Of the bundles that are in one of the groups.
    virtual DownloadList TryGetDownloadList(BundleGroupType bundleType) = 0;

    /// Into the cache. When it has arrived, the progress stands at `bundleIndex` + 1 of `totalCount`.
    virtual Engine::Routine DownloadAssetBundle(std::string bundleName, int bundleIndex, int totalCount,
                                                SuccessCallback onFinish) = 0;
    virtual float GetDownloadProgress() const = 0;
    /// Whether there are other bundles by now than when the lists were made.
    virtual Engine::Routine CheckManifest(bool* isOutdated) = 0;
};

/// Gets them through the load manager.
class BundleDataProvider final : public IBundleDataProvider {
public:
    /// Starts or refreshes the bundle system, and loads the group settings.
    Engine::Routine Init(SuccessCallback onFinish) override;
    void Release() override { _groupSettings = nullptr; }

    DownloadList TryGetDownloadList(const std::vector<std::string>& queryList) override;
    DownloadList TryGetAllDownloadList() override;
    DownloadList TryGetDownloadList(BundleGroupType bundleType) override;

    Engine::Routine DownloadAssetBundle(std::string bundleName, int bundleIndex, int totalCount,
                                        SuccessCallback onFinish) override;
    float GetDownloadProgress() const override;
    Engine::Routine CheckManifest(bool* isOutdated) override;

    /// The content path of the group settings.
    static std::string SettingAssetPath();
    /// Drops the cached copy of the asset's bundle if that is out of date.
    static void CleanCachedBundle(const std::string& assetPath);

private:
    Engine::Asset<BundleGroupSettings> _groupSettings;
};

}  // namespace Tavro::Gameplay::Halvane::Patch
