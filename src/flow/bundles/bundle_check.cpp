/*
 * Loads bundles in the background and repeats failed attempts without limit, a pause apart.
 * CollectBundleUpdateInfo does the work for both users: the helper passes its DownloadList, the
 * event a fixed name. The event starts its check through OnFinish, once its scene change is done,
 * and then sets the flow's trigger if its state is still current.
 */
#include "flow/bundles/bundle_check.h"

#include "assets/loading/load_manager.h"
#include "flow/machine/game_flow.h"
#include "flow/machine/game_flow_config.h"

namespace Tavro::Gameplay::Core {

using Engine::Routine;
using Framework::LoadSystem::LoadManager;

namespace {

constexpr float SecondsBetweenAttempts = 1;

// The names are taken by value, since the routine goes on after its caller has returned.
Routine CollectBundleUpdateInfo(std::vector<std::string> names) {
    if (GameFlowConfig::Instance().SkipAssetBundle) co_return;
    bool isBundleSystemActive = false;
    const Framework::LoadSystem::ActiveCallback verifySystem = [&](bool isActive) { isBundleSystemActive = isActive; };
    for (;;) {
        co_await LoadManager::RefreshBundleSystem(verifySystem);
        if (isBundleSystemActive) break;
        co_await Engine::Seconds(SecondsBetweenAttempts);
    }

    bool invalidBundle = false;
    // A null bundle means that the load failed.
    const Framework::LoadSystem::BundleCallback verifyBundle = [&](const std::string&, const auto& bundle) {
        invalidBundle = !bundle;
        return Routine();
    };
    for (const std::string& name : names) {
        for (;;) {
            co_await LoadManager::LoadBundleAsync(name, /*includeDependencies=*/false, verifyBundle);
            // Reads the flag and clears it in one go, so the next attempt or bundle doesn't start
            // with an old failure.
            if (!std::exchange(invalidBundle, false)) break;
            co_await Engine::Seconds(SecondsBetweenAttempts);
        }
    }
}

}  // namespace

void BundleCheckHelper::Describe(Engine::Type<BundleCheckHelper>& type) {
    type.Fields(TAVRO_MEMBERS(BundleCheckHelper, DownloadList));
}

Routine BundleCheckHelper::PreloadHandler() { return CollectBundleUpdateInfo(DownloadList); }

void BundleCheckEvent::OnStateEnter(Engine::Animator&, const Engine::AnimatorStateInfo&, int) {
    _isCurrent = true;
    // Set before the scene change begins, so that the handler is in place however soon it ends.
    OnFinish = {this, &BundleCheckEvent::StartCheckBundle};
    ChangeScene();
}

void BundleCheckEvent::StartCheckBundle() { Engine::Game::Current().Routines.Start(CheckBundle(), this); }

Routine BundleCheckEvent::CheckBundle() {
    const std::vector<std::string> names{"scene_0"};
    co_await CollectBundleUpdateInfo(names);
    GoToNextState();
}

// The check goes on when its state is left, but must not end another one.
void BundleCheckEvent::GoToNextState() const {
    if (_isCurrent) GameFlow::Controller()->SetTrigger(GameFlow::IsFinished);
}

Routine Downloader::OnEachLoad(std::string name) {
    return LoadManager::LoadBundleAsync(std::move(name), /*includeDependencies=*/true);
}

}  // namespace Tavro::Gameplay::Core
