#pragma once

#include <string>
#include <vector>

#include "flow/states/game_data_loader_helper.h"
#include "flow/states/load_multi_scene_event.h"
#include "records/web_config.h"

namespace Tavro::Gameplay::Core {

/// Makes one attempt to fetch the remote configuration; a failure is logged.
Engine::Routine FetchWebConfig();

/// Fetches the remote configuration, again and again until it comes, checks that this version is still served, and
/// hands addresses and switches to the configuration assets.
class WebConfigConnectHelper : public GameDataLoaderHelper {
public:
    Engine::Routine PostloadHandler() override;

    /// Opens the dialog with one button; the step waits from now on.
    void ShowConfirmUI(std::string title, std::string content, Foundation::Handler<void()> onConfirm);
    void OnConfirmSelected() { _isWaitingSelection = false; }
    static void UpdateConfig();

    static void Describe(Engine::Type<WebConfigConnectHelper>&) {}

private:
    Engine::Routine Tell(std::string title, std::string content);
    Engine::Routine CheckStatus(WebConfig::LoadStatus status);

    bool _isWaitingSelection = false;
};

/// The same as a state of its own, in an older form that only logs what goes wrong.
class ConnectWebConfigEvent : public LoadMultiSceneEvent {
public:
    void OnStateEnter(Engine::Animator&, const Engine::AnimatorStateInfo&, int) override;
    /// Whether other scenes are open than these.
    static bool NeedToChangeScene(const std::vector<std::string>& sceneNames);

    static void Describe(Engine::Type<ConnectWebConfigEvent>& type) { type.Inherit<LoadMultiSceneEvent>(); }

private:
    static Engine::Routine VerifyServer();
};

/// Hides its object, when that is created, unless a switch of the remote configuration has this value.
template <bool (WebConfig::*Switch)() const, bool Shown>
class WebConfigSwitchMonitor : public Engine::Component {
public:
    template <class Monitor>
    static void Describe(Engine::Type<Monitor>&) {}

private:
    void OnCreate() override;
};

/// For what only developers should see.
class WebConfigMonitor : public WebConfigSwitchMonitor<&WebConfig::IsReleaseVersion, false> {};
class IsButtonAccountLoginEnableMonitor : public WebConfigSwitchMonitor<&WebConfig::IsButtonAccountLoginEnable, true> {
};
class IsButtonCleanEnableMonitor : public WebConfigSwitchMonitor<&WebConfig::IsButtonCleanEnable, true> {};

}  // namespace Tavro::Gameplay::Core
