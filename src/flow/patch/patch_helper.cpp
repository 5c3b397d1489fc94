/*
 * Carries out one patch's bundle download as a chain of routines over a shared data provider. Init
 * stores the provider, and later calls read from it until Release lets it go. Both dialogs use one
 * handshake: _waitUserAction is raised, a button's handler lowers it, and WaitForAction polls it,
 * so only one dialog can be waited for at a time. _processingIndex is the download loop's position
 * and also the finished count that the screen reads.
 */
#include "flow/patch/patch_helper.h"

#include "assets/frame_waits.h"
#include "flow/machine/game_flow.h"
#include "flow/patch/ui_patch_downloading.h"
#include "framework/load_ui_scene_helper.h"
#include "framework/script_localization.h"
#include "ui/dialog/ask.h"

namespace Tavro::Gameplay::Halvane::Patch {

using Core::LoadUISceneSystem::LoadUISceneHelper;
using Engine::Routine;
using Foundation::Clock;
using Framework::DebugLogger;
namespace Terms = Framework::ScriptLocalization;

Routine PatchHelper::Init(std::shared_ptr<IBundleDataProvider> dataProvider, SuccessCallback onFinish) {
    _dataProvider = dataProvider;
    _isInit = false;
    // The flag was cleared beforehand, so only a reported success can set it; a repeated Init
    // starts from false as well.
    co_await dataProvider->Init([this](bool success) { _isInit = success; });
    if (!_isInit)
        co_await ShowConfirmUI(Terms::Error_Loading::ServerError, Terms::Error_BundleLoading::CantLoadBundleList);
    // The callback may be empty: PatchCheckHelper passes nullptr and reads IsInitialized instead.
    if (onFinish) onFinish(_isInit);
}

DownloadList PatchHelper::NeedToDownloadList(BundleGroupType bundleType) {
    if (_isInit) return _dataProvider->TryGetDownloadList(bundleType);
    DebugLogger::LogError("[PatchHelper.CollectDownloadInfo] Please init before using this API.");
    return {};
}

std::string PatchHelper::GetDownloadHintHandler(float downloadSize) {
    // The divisor is 1000, not 1024: a size of 2500 kilobytes is passed on as 2.5.
    return Foundation::Format("{0}\n{1}\n{2:N2} {3}", Terms::Get("HV2/UI/Messages/DLCheck"),
                              Terms::Get("HV2/UI/Patch/Filesize"), downloadSize / 1000, Terms::Get("HV2/UI/Patch/MB"));
}

Routine PatchHelper::ConfirmDownload(DownloadList download, std::function<void(bool)> onConfirm, bool confirmOnly) {
    // Both flags are set before the dialog opens. Raised afterwards, _waitUserAction could
    // overwrite a press that had already come, and the wait would not end.
    _waitUserAction = true;
    _confirmDownload = false;
    const std::string title = Terms::UI_BundleLoading::ConfirmDownload, hint = GetDownloadHintHandler(download.Size);
    const auto self = shared_from_this();
    if (confirmOnly) {
        Core::UI::ShowNotice(title, hint, {self, &PatchHelper::OnConfirmDownload});
    } else {
        // The second button only ends the wait, so _confirmDownload keeps its false.
        Core::UI::Ask(title, hint, {self, &PatchHelper::OnConfirmDownload}, {self, &PatchHelper::OnConfirmAction});
    }
    co_await WaitForAction();
    if (onConfirm) onConfirm(_confirmDownload);
}

void PatchHelper::OnConfirmDownload() {
    // The answer is stored before the wait is ended, so that ConfirmDownload finds it when it
    // resumes.
    _confirmDownload = true;
    OnConfirmAction();
}

Routine PatchHelper::ShowConfirmUI(std::string title, std::string content) {
    _waitUserAction = true;
    Core::UI::ShowNotice(std::move(title), std::move(content), {shared_from_this(), &PatchHelper::OnConfirmAction});
    // Not a coroutine itself: the flag is raised and the dialog opened during the call, and the
    // caller awaits only the returned wait.
    return WaitForAction();
}

Routine PatchHelper::WaitForAction() {
    // The condition reads the flag through a plain this, so whoever awaits it must hold the helper
    // until it ends.
    return Framework::WaitUntil([this] { return !_waitUserAction; });
}

Routine PatchHelper::DownloadAssetBundles(std::string uiLoadingName, std::vector<std::string> downloadList) {
    const double start = Clock::Current().Time();
    StartSyncProgress(uiLoadingName, static_cast<int>(downloadList.size()));
    DebugLogger::LogWarning("Start sync progress time. Duration:{0}", Clock::Current().Time() - start);
    co_await DownloadAssetBundles(downloadList);
    // An outdated patch leaves IsPatched unset and doesn't wait for the fade.
    if (_isOutdated) co_return;
    co_await WaitForLoadingUIFadeOut(uiLoadingName);
    if (auto* flow = GameFlow::Controller()) flow->SetBool(GameFlow::IsPatched, true);
}

Routine PatchHelper::DownloadAssetBundles(std::vector<std::string> downloadList) {
    // This copy keeps the provider alive across the awaits even if Release empties the member.
    const auto provider = _dataProvider;
    const int total = static_cast<int>(downloadList.size());
    // The index moves on only after a success. If the second of three bundles fails, it stays 1,
    // the screen goes on showing one finished, and the next pass takes the same name. An empty
    // list ends at once.
    for (_processingIndex = 0; _processingIndex < total;) {
        const std::string name = downloadList[static_cast<size_t>(_processingIndex)];
        const double start = Clock::Current().Time();
        bool hasArrived = false;
        co_await provider->DownloadAssetBundle(name, _processingIndex, total,
                                               [&](bool success) { hasArrived = success; });
        DebugLogger::LogWarning("Download bundle. Name:{0}, Duration:{1}", name, Clock::Current().Time() - start);
        if (hasArrived) {
            ++_processingIndex;
            continue;
        }
        // Asked only after a failure, and before the player is told: if the patch is outdated, the
        // loop ends without a dialog.
        co_await provider->CheckManifest(&_isOutdated);
        if (_isOutdated) co_return;
        const std::string pattern = Terms::Error_BundleLoading::CantLoadBundle;
        co_await ShowConfirmUI(Terms::Error_Loading::ServerError, Foundation::Format(pattern, name));
    }
}

void PatchHelper::StartSyncProgress(const std::string& uiLoadingName, int totalCount) {
    LoadUISceneHelper::GetUISceneInstance<IUIPatchDownloading>(
        uiLoadingName, [self = shared_from_this(), provider = _dataProvider, totalCount](IUIPatchDownloading* screen) {
            screen->Init([provider] { return provider->GetDownloadProgress(); }, [screen] { screen->Release(); });
            screen->SetCountInfo([self] { return self->GetFinishedCount(); }, totalCount);
            screen->Loading().StartScyncProgress();
        });
}

Routine PatchHelper::WaitForLoadingUIFadeOut(std::string uiLoadingName) {
    // Shared, because the callback may write after this routine has ended; the wait is then zero
    // seconds.
    const auto seconds = std::make_shared<float>(0);  // a screen that is still loading answers too late
    LoadUISceneHelper::GetUISceneInstance<IUIPatchDownloading>(
        uiLoadingName, [seconds](IUIPatchDownloading* screen) { *seconds += screen->Loading().DelayFadeOutTime(); });
    co_await Engine::Seconds(*seconds);
}

void PatchHelper::Release(bool releaseDataProvider) {
    _isInit = false;
    _processingIndex = 0;
    // The member is emptied first, so a second Release finds no provider and doesn't release it
    // twice.
    const auto provider = std::exchange(_dataProvider, nullptr);
    if (provider && releaseDataProvider) provider->Release();
}

}  // namespace Tavro::Gameplay::Halvane::Patch
