#pragma once

#include <memory>
#include <optional>
#include <string>

#include "assets/patch/tutorial_data_provider.h"
#include "flow/patch/patch_helper.h"
#include "flow/states/game_data_loader_helper.h"

namespace Tavro::Gameplay::Halvane::Patch {

/// What the two steps of a patch share: their way back to the start when something fails.
class PatchBaseHelper : public Core::GameDataLoaderHelper {
public:
    static void Describe(Engine::Type<PatchBaseHelper>& type);

protected:
    /// Releases the patch, if there is one, and starts the flow over. A message is logged, and may come with a hint to
    /// the player.
    Engine::Routine OnFailedHandler(std::string stepName, std::string message, std::shared_ptr<PatchHelper> patch);

private:
    /// Ends with either button.
    static Engine::Routine ReloginHintHandler(std::string title, std::string content);

    bool _showReloginHint = false;
};

/// After the tap on the title screen: finds out whether bundles must be downloaded, asks the player, and tells the flow
/// by "SkipBundlePreload" whether the download step is to follow.
class PatchCheckHelper : public PatchBaseHelper {
public:
    Engine::Routine PostloadHandler() override;

    static DownloadList GetListToDownload(PatchHelper& patchHelper, Tutorial::TutorialStep tutorialStatus);

    static void Describe(Engine::Type<PatchCheckHelper>& type);

private:
    Engine::Routine InitSystem(std::shared_ptr<PatchHelper> patchHelper);
    /// The status stays none when it can't be read.
    Engine::Routine QueryTutorialStatus(std::optional<Tutorial::TutorialStep>* status);

    int _retryLimit = 5;  // after the first attempt
};

/// Downloads what the check has found.
class PatchDownloadHelper : public PatchBaseHelper {
public:
    Engine::Routine PostloadHandler() override;

    static void Describe(Engine::Type<PatchDownloadHelper>& type);

private:
    std::string _uiLoadingName;
};

}  // namespace Tavro::Gameplay::Halvane::Patch
