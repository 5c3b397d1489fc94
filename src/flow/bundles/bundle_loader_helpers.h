#pragma once

#include <optional>
#include <string>
#include <vector>

#include "assets/loading/bundle_system.h"
#include "flow/states/game_data_loader_helper.h"
#include "framework/script_localization.h"

// The loader steps that bring the first bundles up to date, before the title screen.

namespace Tavro::Gameplay::Core {

/// The bundles that the client needs before its first screens.
class FirstBundleListConfig : public Engine::Described {
public:
    static constexpr char Path[] = "AssetBundles/Config/FirstBundleListConfig.asset";
    std::vector<std::string> BundleList;

    static void Describe(Engine::Type<FirstBundleListConfig>& type);
};

/// Starts the bundle system and waits for it. In a build without bundles it ends its state at once.
class BundleSystemInitialHelper : public GameDataLoaderHelper {
public:
    Engine::Routine PostloadHandler() override;

    static void Describe(Engine::Type<BundleSystemInitialHelper>&) {}
};

/// What the steps that download have in common.
class BundleLoaderHelper : public GameDataLoaderHelper {
public:
    Engine::Routine PostloadHandler() override;

protected:
    using Names = std::vector<std::string>;

    virtual Engine::Routine CollectBundleUpdateInfo() { co_return; }
    virtual Engine::Routine UpdateAssetBundle(Names) { co_return; }

    void Init() { _invalidBundle = _isOutdated = _isWaitingSelection = _isConfirmSelected = false; }
    /// Until it has come; each failure is told to the player, in that text with the bundle's name. When there is
    /// another patch by then, the flow starts over instead, and nothing more is downloaded.
    Engine::Routine Download(std::string name, Framework::ScriptLocalization::Term failure);
    /// What is out of date of the first bundles; none, with an error in the log, when nobody can tell.
    static Engine::Routine FindFirstBundles(std::optional<Framework::LoadSystem::DownloadList>* found);
    void ShowConfirmUI(std::string title, std::string content, Foundation::Handler<void()> onConfirm);
    /// For a button of a dialog.
    Foundation::Handler<void()> Selection(bool isConfirm);
    Engine::Wait UntilSelected() const;

    bool _invalidBundle = false;
    bool _isOutdated = false;
    bool _isWaitingSelection = false;
    bool _isConfirmSelected = false;

private:
    Engine::Routine VerifyDirectDownload(std::string name,
                                         std::shared_ptr<const Framework::LoadSystem::AssetBundle> bundle);
};

/// Downloads those of its own bundles that have a newer version. In a build without bundles it ends its state at once.
class ConfigBundleLoaderHelper : public BundleLoaderHelper {
public:
    std::vector<std::string> DownloadList;
    Engine::Routine PostloadHandler() override;

    static void Describe(Engine::Type<ConfigBundleLoaderHelper>& type);

protected:
    Engine::Routine CollectBundleUpdateInfo() override;
    Engine::Routine UpdateAssetBundle(Names names) override;
};

/// Asks the player before the first bundles are downloaded, and sets "SkipBundlePreload". A no starts the flow over.
class PreloadBundleCheckHelper : public BundleLoaderHelper {
public:
    static void Describe(Engine::Type<PreloadBundleCheckHelper>&) {}

protected:
    Engine::Routine CollectBundleUpdateInfo() override;
    void ShowUpdateHint(const Names& names, float totalSize, Foundation::Handler<void()> onConfirm,
                        Foundation::Handler<void()> onCancel);
};

/// Downloads the first bundles behind the download screen.
class PreloadBundleLoaderHelper : public BundleLoaderHelper {
public:
    static void Describe(Engine::Type<PreloadBundleLoaderHelper>&) {}

protected:
    Engine::Routine CollectBundleUpdateInfo() override;
    Engine::Routine UpdateAssetBundle(Names names) override;

private:
    static void StartSyncProgress();
    static Engine::Routine OnAllBundleDownloaded();
};

}  // namespace Tavro::Gameplay::Core
