/*
 * Takes the game flow through a patch in two steps. The check prepares a PatchHelper, reads the
 * tutorial status and works out the list; if there is something to fetch, it leaves the helper and
 * the names in DataDepositoryCenter, where the download step picks them up. Flow flags tell the
 * state machine which way to go. Failures in either step end in OnFailedHandler, which releases
 * the patch and triggers a relogin.
 */
#include "flow/patch/patch_steps.h"

#include "assets/factories/async_resource_factory.h"
#include "assets/frame_waits.h"
#include "assets/loading/asset_manager.h"
#include "flow/machine/game_flow.h"
#include "flow/machine/game_flow_config.h"
#include "flow/tables/calendar_checker.h"
#include "framework/data_depository_center.h"
#include "framework/script_localization.h"
#include "tables/battle_data.h"
#include "ui/dialog/ask.h"

namespace Tavro::Gameplay::Halvane::Patch {

using Core::DataDepositorySystem::DataDepositoryCenter;
using Core::DataDepositorySystem::DataKey;
using Engine::Routine;
using Tutorial::TutorialStep;

namespace {

// What the check hands to the download.
constexpr DataKey<std::vector<std::string>> DownloadListKey{"CachedListToDownload"};
// The type's name serves as the key, so both steps reach the same entry.
DataKey<std::shared_ptr<PatchHelper>> PatchHelperKey() { return {Foundation::TypeName<PatchHelper>()}; }

/// A patch may come after a relogin, when its tables and pictures have long been read.
void ForgetWhatWasRead() {
    AttributeData::ForgetGameData();
    CalendarChecker::Checker() = {};
    AsyncResourceFactory::ClearAssetPool(ResourcePoolType::Scene);
    AsyncResourceFactory::ClearAssetPool(ResourcePoolType::Application);
    Framework::AssetManager::ClearLevelPool();
}

}  // namespace

Routine PatchBaseHelper::OnFailedHandler(std::string stepName, std::string message,
                                         std::shared_ptr<PatchHelper> patch) {
    // Callers pass an empty message when the download wasn't confirmed or the patch is outdated.
    // Neither is logged or explained to the player; the flow just starts over.
    if (!message.empty()) {
        Framework::DebugLogger::LogError("[{0}.OnFailedHandler] {1}", stepName, message);
        if (_showReloginHint) {
            co_await ReloginHintHandler(Framework::ScriptLocalization::Error_Loading::ServerError,
                                        Framework::ScriptLocalization::Get("HV2/UI/Messages/Maintain"));
        }
    }
    // There is no patch when the download step found none in the depository.
    if (patch) patch->Release(/*releaseDataProvider=*/true);
    SetSkipOtherHelpersOnce();
    Core::GameFlow::Controller()->SetTrigger(Core::GameFlow::Relogin);
}

Routine PatchBaseHelper::ReloginHintHandler(std::string title, std::string content) {
    // The button handlers outlive this call, which returns as soon as the dialog is requested, so
    // the answer can't be a local variable.
    const auto isAnswered = std::make_shared<bool>(false);
    const auto answer = [isAnswered] { *isAnswered = true; };
    Core::UI::Ask(std::move(title), std::move(content), answer, answer);
    return Framework::WaitUntil([isAnswered] { return *isAnswered; });
}

void PatchBaseHelper::Describe(Engine::Type<PatchBaseHelper>& type) {
    type.Fields(TAVRO_MEMBERS(PatchBaseHelper, _showReloginHint));
}

Routine PatchCheckHelper::PostloadHandler() {
    // Holds back everything below, dialogs included, until the flow reports that the animation has
    // finished.
    co_await Framework::WaitUntil([] { return GameFlow::Controller()->GetBool(GameFlow::IsPatchCheckingAnimFinish); });
    // Without bundles no PatchHelper is made, and the download step is told to stay out.
    if (Core::GameFlowConfig::Instance().SkipAssetBundle) {
        Core::GameFlow::Controller()->SetBool(Core::GameFlow::SkipBundlePreload, true);
        co_return;
    }

    const std::string step = "PatchCheckHelper";
    const auto patch = std::make_shared<PatchHelper>();
    co_await InitSystem(patch);
    if (!patch->IsInitialized()) {
        co_await OnFailedHandler(step, "Failed to initilize PatchHelper.", patch);
        co_return;
    }
    // None stands for a status that couldn't be read, which keeps it apart from every real step.
    std::optional<TutorialStep> tutorialStatus;
    co_await QueryTutorialStatus(&tutorialStatus);
    if (!tutorialStatus) {
        co_await OnFailedHandler(step, "Failed to get tutorial status.", patch);
        co_return;
    }

    const DownloadList download = GetListToDownload(*patch, *tutorialStatus);
    if (download) {
        bool isConfirmed = false;
        // confirmOnly keeps its default of true, so this is a notice with a single button. The
        // captured local stays valid, as this routine is suspended until the answer is in.
        co_await patch->ConfirmDownload(download, [&](bool confirmed) { isConfirmed = confirmed; });
        if (!isConfirmed) {
            co_await OnFailedHandler(step, "", patch);
            co_return;
        }
        // Handed over without a release: the download needs the provider, and the depository's
        // pointer keeps the helper alive after this routine ends.
        DataDepositoryCenter::SetData(PatchHelperKey(), patch);
        DataDepositoryCenter::SetData(DownloadListKey, download.Names);
    } else {
        patch->Release(/*releaseDataProvider=*/true);
        GameFlow::Controller()->SetBool(GameFlow::IsPatched, true);
    }
    // Set after the data is stored, so the download step finds its input once the flow moves on.
    Core::GameFlow::Controller()->SetBool(Core::GameFlow::SkipBundlePreload, !download);
}

Routine PatchCheckHelper::InitSystem(std::shared_ptr<PatchHelper> patchHelper) {
    const auto provider = std::make_shared<BundleDataProvider>();
    // The limit counts repeats, so 5 allows six attempts, and 0 still allows one. Each failed Init
    // shows a notice and waits for its button, so the player sets the pace.
    int retries = _retryLimit;
    do {
        co_await patchHelper->Init(provider, nullptr);
    } while (!patchHelper->IsInitialized() && retries-- > 0);
}

Routine PatchCheckHelper::QueryTutorialStatus(std::optional<TutorialStep>* status) {
    Tutorial::TutorialDataProvider provider;
    int retries = _retryLimit;
    do {
        // A failure leaves the status untouched, and that is what the loop tests. Unlike in
        // InitSystem, nothing is shown between attempts.
        co_await provider.QueryStepStatus([status](bool success, TutorialStep step) {
            if (success) *status = step;
        });
    } while (!*status && retries-- > 0);
}

DownloadList PatchCheckHelper::GetListToDownload(PatchHelper& patchHelper, TutorialStep tutorialStatus) {
    // Base is part of either request. Any status other than Finish asks for Tutorial in place of
    // Common.
    const auto further = tutorialStatus == TutorialStep::Finish ? BundleGroupType::Common : BundleGroupType::Tutorial;
    return patchHelper.NeedToDownloadList(BundleGroupType::Base | further);
}

void PatchCheckHelper::Describe(Engine::Type<PatchCheckHelper>& type) {
    type.Inherit<PatchBaseHelper>();
    type.Fields(TAVRO_MEMBERS(PatchCheckHelper, _retryLimit));
}

Routine PatchDownloadHelper::PostloadHandler() {
    const std::string step = "PatchDownloadHelper";
    // Taken out of the depository, so that a later run can't pick up a helper that has been
    // released.
    const auto patch = DataDepositoryCenter::GetData(PatchHelperKey(), /*remove=*/true);
    if (!patch) {
        co_await OnFailedHandler(step, "Failed to get PatchHelper.", nullptr);
        co_return;
    }
    const auto names = DataDepositoryCenter::GetData(DownloadListKey, /*remove=*/true);
    // The check stores a list only when there is something to download, so an empty one means that
    // the handover failed.
    if (names.empty()) {
        co_await OnFailedHandler(step, "Failed to get the download list.", patch);
        co_return;
    }
    co_await patch->DownloadAssetBundles(_uiLoadingName, names);
    // Done before the outdated check, because some bundles may have arrived even when the download
    // broke off.
    ForgetWhatWasRead();
    if (patch->IsOutdated()) {
        // The relogin leads back to the check, which makes a new helper and a new list.
        co_await OnFailedHandler(step, "", patch);
        co_return;
    }
    patch->Release(/*releaseDataProvider=*/true);
}

void PatchDownloadHelper::Describe(Engine::Type<PatchDownloadHelper>& type) {
    type.Inherit<PatchBaseHelper>();
    type.Fields(TAVRO_MEMBERS(PatchDownloadHelper, _uiLoadingName));
}

}  // namespace Tavro::Gameplay::Halvane::Patch
