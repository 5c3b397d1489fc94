#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "assets/patch/bundle_data_provider.h"

namespace Tavro::Gameplay::Halvane::Patch {

/// Carries one patch from start to end: Init, NeedToDownloadList, ConfirmDownload, DownloadAssetBundles, Release. It is
/// held by a shared pointer, as dialogs and the screen call back.
class PatchHelper : public std::enable_shared_from_this<PatchHelper> {
public:
    using Routine = Engine::Routine;

    /// A failure is told to the player before it is reported.
    Routine Init(std::shared_ptr<IBundleDataProvider> dataProvider, SuccessCallback onFinish);
    bool IsInitialized() const { return _isInit; }

    DownloadList NeedToDownloadList(BundleGroupType bundleType);
    /// Shows the size. With `confirmOnly` there is no way to say no.
    Routine ConfirmDownload(DownloadList download, std::function<void(bool confirmed)> onConfirm,
                            bool confirmOnly = true);
    /// Behind the screen of that name; then the flow is told that the game is patched, unless that IsOutdated.
    Routine DownloadAssetBundles(std::string uiLoadingName, std::vector<std::string> downloadList);
    /// One after the other. When one doesn't arrive the player is told, and it is fetched again.
    Routine DownloadAssetBundles(std::vector<std::string> downloadList);
    int GetFinishedCount() const { return _processingIndex; }
    /// Another patch has taken this one's place while it was fetched: list and size have to be made anew.
    bool IsOutdated() const { return _isOutdated; }

    void Release(bool releaseDataProvider);

    /// The text of the question; the size is in kilobytes.
    static std::string GetDownloadHintHandler(float downloadSize);

private:
    /// Ends when the player has pressed its button.
    Routine ShowConfirmUI(std::string title, std::string content);
    Routine WaitForAction();
    void OnConfirmAction() { _waitUserAction = false; }
    void OnConfirmDownload();

    void StartSyncProgress(const std::string& uiLoadingName, int totalCount);
    static Routine WaitForLoadingUIFadeOut(std::string uiLoadingName);

    std::shared_ptr<IBundleDataProvider> _dataProvider;
    bool _isInit = false;
    int _processingIndex = 0;
    bool _waitUserAction = false;
    bool _confirmDownload = false;
    bool _isOutdated = false;
};

}  // namespace Tavro::Gameplay::Halvane::Patch
