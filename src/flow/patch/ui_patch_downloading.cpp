/*
 * Drives the download screen from handlers that are given to it. Init stores the progress and end
 * handlers, SetCountInfo adds the count, and StartScyncProgress runs the routine that follows
 * them. Release stops that routine and makes the screen ready for another Init.
 */
#include "flow/patch/ui_patch_downloading.h"

#include "engine/canvas/text.h"
#include "engine/core/type_registry.h"
#include "ui/loading/ui_progress_bar.h"

namespace Tavro::Gameplay::Halvane::Patch {

bool UIPatchDownloading::Init(std::function<float()> progressHandler, std::function<void()> onProgressEnd) {
    if (_progressingRoutine) return false;
    _progressHandler = std::move(progressHandler);
    _onProgressEndHandler = std::move(onProgressEnd);
    if (auto* bar = ProgressBar()) {
        bar->Reset();
        bar->SetValue(0);
    }
    if (FadeInTime() > 0) FadeIn();
    return true;
}

void UIPatchDownloading::SetCountInfo(std::function<int()> countHandler, int totalCount) {
    _countHandler = std::move(countHandler);
    if (_dlTotalText) _dlTotalText->SetContent(std::to_string(totalCount));
}

void UIPatchDownloading::StartScyncProgress() {
    if (_progressingRoutine) return;
    // Kept in a member, as it marks the screen as busy and lets Release stop the routine.
    _progressingRoutine = SyncProgress();
    StartRoutine(_progressingRoutine);
}

float UIPatchDownloading::Progress() const {
    // The count has no update of its own; it is refreshed whenever the progress is read.
    if (_dlRemainText && _countHandler) _dlRemainText->SetContent(std::to_string(_countHandler()));
    return _progressHandler();
}

Engine::Routine UIPatchDownloading::SyncProgress() {
    // Progress calls the handler unchecked, so the base routine must not begin before there is
    // one.
    while (!_progressHandler)
        co_await Engine::NextFrame();
    co_await UILoadingScreen::SyncProgress();
    // Moved out before the call, because the handler may call Release, which would otherwise
    // destroy the function while it runs.
    if (const auto onEnd = std::exchange(_onProgressEndHandler, nullptr)) onEnd();
}

void UIPatchDownloading::Release() {
    StopRoutine(std::exchange(_progressingRoutine, {}));
    _progressHandler = nullptr;
    _onProgressEndHandler = nullptr;
    _countHandler = nullptr;
}

void UIPatchDownloading::Describe(Engine::Type<UIPatchDownloading>& type) {
    type.Inherit<UILoadingScreen>();
    type.Fields(TAVRO_MEMBERS(UIPatchDownloading, _dlRemainText, _dlTotalText));
}

}  // namespace Tavro::Gameplay::Halvane::Patch
