/*
 * Steps of the game flow that start the bundle system, ask about the first bundles and download
 * them. PostloadHandler resets the flags and runs the CollectBundleUpdateInfo of the derived step;
 * the downloading steps pass their names on to UpdateAssetBundle, which awaits Download for each.
 * Dialogs and routines meet in shared flags: opening a dialog sets _isWaitingSelection, a button's
 * handler clears it, and UntilSelected waits for that. Results reach the flow as triggers and as
 * the SkipBundlePreload value.
 */
#include "flow/bundles/bundle_loader_helpers.h"

#include "assets/loading/load_manager.h"
#include "flow/machine/game_flow.h"
#include "flow/machine/game_flow_config.h"
#include "framework/load_ui_scene_helper.h"
#include "ui/dialog/ask.h"
#include "ui/loading/ui_loading_screen.h"

namespace Tavro::Gameplay::Core {

using Engine::Routine;
using Framework::LoadSystem::LoadManager;
using LoadUISceneSystem::LoadUISceneHelper;
namespace Terms = Framework::ScriptLocalization;

namespace {

/// In a build without bundles, ends the step's state and tells so.
bool SkipsBundles(GameDataLoaderHelper& step) {
    if (!GameFlowConfig::Instance().SkipAssetBundle) return false;
    step.SetSkipOtherHelpersOnce();
    // Set before the trigger, so that the value is already there when the flow moves on.
    GameFlow::Controller()->SetBool(GameFlow::SkipBundlePreload, true);
    GameFlow::Controller()->SetTrigger(GameFlow::IsFinished);
    return true;
}

void WithDownloadScreen(const LoadUISceneHelper::Callback<UI::IUILoading>& action) {
    LoadUISceneHelper::GetUISceneInstance<UI::IUILoading>(LoadUISceneSystem::UIName::UI_BundleDownloading_L, action);
}

}  // namespace

void FirstBundleListConfig::Describe(Engine::Type<FirstBundleListConfig>& type) {
    type.Fields(TAVRO_MEMBERS(FirstBundleListConfig, BundleList));
}

Routine BundleSystemInitialHelper::PostloadHandler() {
    if (SkipsBundles(*this)) co_return;
    LoadManager::InitBundleSystem(/*isLoadFromAssetBundle=*/true);
    // The call before only starts the system. FindFirstBundles later gives no list unless it is
    // initialised.
    co_await Engine::Until(&LoadManager::IsInitialized);
}

Routine BundleLoaderHelper::PostloadHandler() {
    // The flags outlive a run. An _isOutdated left from before a new login would make Download
    // return without loading anything.
    Init();
    return CollectBundleUpdateInfo();
}

Routine BundleLoaderHelper::VerifyDirectDownload(std::string,
                                                 std::shared_ptr<const Framework::LoadSystem::AssetBundle> bundle) {
    _invalidBundle = !bundle;
    co_return;
}

// Each round makes one attempt. After a failure the manifest decides: if there is a newer one, the
// flow goes back to the login, otherwise the player confirms a message and the next round begins.
// _isOutdated stays set, so when a caller's loop goes on to its remaining names, their calls
// return at once.
Routine BundleLoaderHelper::Download(std::string name, Terms::Term failure) {
    const Framework::LoadSystem::BundleCallback verify =
        std::bind_front(&BundleLoaderHelper::VerifyDirectDownload, this);
    while (!_isOutdated) {
        _invalidBundle = false;
        co_await LoadManager::LoadBundleAsync(name, /*includeDependencies=*/false, verify);
        if (!_invalidBundle) co_return;
        co_await LoadManager::CheckManifest(&_isOutdated);
        if (_isOutdated) {
            SetSkipOtherHelpersOnce();
            GameFlow::Controller()->SetTrigger(GameFlow::Relogin);
            co_return;
        }
        // The notice has a single handler, so the answer is the same each time and only the wait
        // for it matters.
        ShowConfirmUI(Terms::Error_Loading::ServerError, Foundation::Format(std::string(failure), name),
                      Selection(/*isConfirm=*/true));
        co_await UntilSelected();
    }
}

// Leaves found empty if the bundle system isn't initialised, which differs from a list without
// names: that one means everything is up to date. The caller's optional must live until the
// routine has ended; both callers await it. A missing config asset throws.
Routine BundleLoaderHelper::FindFirstBundles(std::optional<Framework::LoadSystem::DownloadList>* found) {
    const auto request = LoadManager::LoadAssetAsync<FirstBundleListConfig>(FirstBundleListConfig::Path);
    co_await request;
    const auto list = request->Asset.As<FirstBundleListConfig>();
    if (!list) throw std::runtime_error("There is no list of the first bundles.");
    if (LoadManager::IsInitialized()) {
        *found = LoadManager::NeedDownloadNewVersion(list->BundleList);
    } else {
        Framework::DebugLogger::LogError(
            "[PreloadBundleCheckHelper] DownloadList is null because of the Simulation Mode issue, please uncheck it "
            "in Asset/AssetBundles in editor");
    }
}

void BundleLoaderHelper::ShowConfirmUI(std::string title, std::string content, Foundation::Handler<void()> onConfirm) {
    // Raised before the dialog opens; afterwards it could undo an answer, and UntilSelected would
    // wait for good.
    _isWaitingSelection = true;
    UI::ShowNotice(std::move(title), std::move(content), std::move(onConfirm));
}

// Either button ends the wait; which one it was stays in _isConfirmSelected.
Foundation::Handler<void()> BundleLoaderHelper::Selection(bool isConfirm) {
    return {this, [this, isConfirm] {
                _isWaitingSelection = false;
                _isConfirmSelected = isConfirm;
            }};
}

Engine::Wait BundleLoaderHelper::UntilSelected() const {
    return Engine::Until([this] { return !_isWaitingSelection; });
}

void ConfigBundleLoaderHelper::Describe(Engine::Type<ConfigBundleLoaderHelper>& type) {
    type.Fields(TAVRO_MEMBERS(ConfigBundleLoaderHelper, DownloadList));
}

Routine ConfigBundleLoaderHelper::PostloadHandler() {
    // SkipsBundles has already triggered the end of the state, so nothing may be downloaded after
    // it.
    if (!SkipsBundles(*this)) co_await BundleLoaderHelper::PostloadHandler();
}

Routine ConfigBundleLoaderHelper::CollectBundleUpdateInfo() {
    // Only names that need a newer version are passed on, so an up-to-date list ends the step
    // without a download.
    return UpdateAssetBundle(LoadManager::NeedDownloadNewVersion(DownloadList).Names);
}

Routine ConfigBundleLoaderHelper::UpdateAssetBundle(Names names) {
    for (const std::string& name : names)
        co_await Download(name, Terms::Error_BundleLoading::CantLoadBundleList);
}

Routine PreloadBundleCheckHelper::CollectBundleUpdateInfo() {
    std::optional<Framework::LoadSystem::DownloadList> list;
    co_await FindFirstBundles(&list);
    // Without a list SkipBundlePreload keeps the value it had.
    if (!list) co_return;
    if (!list->Names.empty()) {
        ShowUpdateHint(list->Names, list->Size, Selection(/*isConfirm=*/true), Selection(/*isConfirm=*/false));
        co_await UntilSelected();
        // A refusal leaves before SkipBundlePreload is set, since the flow goes back to the login.
        if (!_isConfirmSelected) {
            SetSkipOtherHelpersOnce();
            GameFlow::Controller()->SetTrigger(GameFlow::Relogin);
            co_return;
        }
    }
    // True only if nothing is out of date. With three names and a yes it is false, and the
    // download is still to come.
    GameFlow::Controller()->SetBool(GameFlow::SkipBundlePreload, list->Names.empty());
}

void PreloadBundleCheckHelper::ShowUpdateHint(const Names& names, float totalSize,
                                              Foundation::Handler<void()> onConfirm,
                                              Foundation::Handler<void()> onCancel) {
    _isWaitingSelection = true;
    // Shown in thousands with two decimals: 12500 becomes 12.50.
    const std::string size = Foundation::Format("{0:N2}", static_cast<double>(totalSize) / 1000);
    UI::Ask(Terms::UI_BundleLoading::ConfirmDownload,
            Foundation::Format(std::string(Terms::UI_BundleLoading::BundleInfor), names.size(), size),
            std::move(onConfirm), std::move(onCancel));
}

Routine PreloadBundleLoaderHelper::CollectBundleUpdateInfo() {
    std::optional<Framework::LoadSystem::DownloadList> list;
    co_await FindFirstBundles(&list);
    // The list is worked out afresh, not taken over from the step that asked. With nothing to
    // load, the download screen isn't touched.
    if (!list || list->Names.empty()) co_return;
    // What an earlier download has left would show this one as complete.
    LoadManager::SetBundleProgress(0, static_cast<int>(list->Names.size()));
    StartSyncProgress();
    co_await UpdateAssetBundle(list->Names);
}

Routine PreloadBundleLoaderHelper::UpdateAssetBundle(Names names) {
    int done = 0;
    for (const std::string& name : names) {
        co_await Download(name, Terms::Error_BundleLoading::CantLoadBundle);
        // Counted once Download returns, so repeated attempts don't move the progress: four names
        // go from 1 of 4 to 4 of 4.
        LoadManager::SetBundleProgress(++done, static_cast<int>(names.size()));
    }
    co_await OnAllBundleDownloaded();
}

void PreloadBundleLoaderHelper::StartSyncProgress() {
    WithDownloadScreen([](UI::IUILoading* screen) { screen->StartScyncProgress(); });
}

Routine PreloadBundleLoaderHelper::OnAllBundleDownloaded() {
    const auto delay = std::make_shared<float>(0);  // a screen that is still loading answers too late
    // The callback may run after this routine has ended, so it shares ownership of the number; a
    // reference to a local would dangle. If it hasn't run by the next line, the wait is 0 seconds.
    WithDownloadScreen([delay](UI::IUILoading* screen) { *delay = screen->DelayFadeOutTime(); });
    co_await Engine::Seconds(*delay);
}

}  // namespace Tavro::Gameplay::Core
