#pragma once

#include <functional>

#include "ui/loading/ui_loading_screen.h"

namespace Tavro::Gameplay::Halvane::Patch {

/// The screen of a patch's download. It knows nothing of bundles: it is told where to read progress and count.
class IUIPatchDownloading {
public:
    virtual ~IUIPatchDownloading() = default;

    /// Fades in. False, and nothing changes, while it follows a progress.
    virtual bool Init(std::function<float()> progressHandler, std::function<void()> onProgressEnd) = 0;
    /// Forgets all that it was told; its scene stays.
    virtual void Release() = 0;
    virtual void SetCountInfo(std::function<int()> countHandler, int totalCount) = 0;
    /// Its times, and StartScyncProgress.
    virtual Core::UI::IUILoading& Loading() = 0;
};

/// Unlike other loading screens it stays in its scene, and goes with the next scene change.
class UIPatchDownloading : public Core::UI::UILoadingScreen, public IUIPatchDownloading {
public:
    bool Init(std::function<float()> progressHandler, std::function<void()> onProgressEnd) override;
    void Release() override;
    void SetCountInfo(std::function<int()> countHandler, int totalCount) override;
    Core::UI::IUILoading& Loading() override { return *this; }
    void StartScyncProgress() override;
    void UnloadSceneAsync() override { UIScene::UnloadSceneAsync(); }

    static void Describe(Engine::Type<UIPatchDownloading>& type);

private:
    void OnCreate() override { UIScene::OnCreate(); }
    /// Shows the count, too.
    float Progress() const override;
    Engine::Routine SyncProgress() override;

    Engine::Ref<Engine::Text> _dlRemainText, _dlTotalText;

    Engine::Routine _progressingRoutine;
    std::function<float()> _progressHandler;
    std::function<void()> _onProgressEndHandler;
    std::function<int()> _countHandler;
};

}  // namespace Tavro::Gameplay::Halvane::Patch
