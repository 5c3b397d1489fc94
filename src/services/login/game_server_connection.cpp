#include "services/login/game_server_connection.h"

#include "flow/config/service_configs.h"
#include "flow/config/web_config_loader.h"
#include "flow/config/web_config_steps.h"
#include "flow/machine/game_flow.h"
#include "flow/machine/game_flow_config.h"
#include "foundation/log.h"
#include "framework/data_keys.h"
#include "framework/debug_logger.h"
#include "framework/script_localization.h"
#include "services/agents/migration_agent.h"
#include "services/console/command_router.h"
#include "services/login/member/member_screens.h"
#include "services/login/pipeline/player_login.h"
#include "services/request_guard.h"
#include "ui/dialog/ask.h"

namespace Tavro::GameModel::LoginSystem {

using Foundation::ShareLogger;
using Framework::DebugLogger;
using Gameplay::Core::GameFlow;
using Gameplay::Core::DataDepositorySystem::DataDepositoryCenter;
namespace DataKeys = Gameplay::Core::DataDepositorySystem::DataKeys;

void GameServerConnection::OnCreate() {
    Singleton::OnCreate();
    if (!IsInstance()) return;
    IGameServerConnection::Instance = this;
    IPlayerNotice::Instance = this;
}

void GameServerConnection::OnUpdate() {
    if (const auto agent = _agent) agent->Update();  // whoever it calls may drop it
}

void GameServerConnection::OnDestroy() {
    const bool isInstance = IsInstance();
    Singleton::OnDestroy();
    if (isInstance) PlayerLogin::DestroyLogin();
    DestroyAgent();
}

Gameplay::Core::ServiceSystem::GameServiceAgent& GameServerConnection::GameServiceAgent() {
    if (_agent) return *_agent;
    _agent = std::make_shared<Gameplay::Core::ServiceSystem::GameServiceAgent>(
        "", Gameplay::Core::LoginServiceConfig::Instance().ConnectionMode());
    _agent->OnStarted.Add(this, &GameServerConnection::OnSessionStarted);
    _agent->OnStopped.Add(this, &GameServerConnection::OnSessionStopped);
    _agent->OnAuthed.Add([](int32_t result, const Foundation::Bytes&) {
        ShareLogger::Instance().Debug("[GameServerConnection.OnSessionAuthed] result: {0}", result);
    });
    _agent->OnReconnecting.Add([] { ShareLogger::Instance().Debug("[GameServerConnection.OnSessionReconnecting]"); });
    _agent->OnResumned.Add([] { ShareLogger::Instance().Debug("[GameServerConnection.OnSessionResumed]"); });
    return *_agent;
}

void GameServerConnection::DestroyAgent() {
    const auto agent = std::exchange(_agent, nullptr);
    if (!agent) return;
    agent->OnStarted.Clear();
    agent->OnStopped.Clear();
    agent->Dispose();
}

void GameServerConnection::OnSessionStarted(const std::shared_ptr<Framework::IServerPeer>& session) {
    ShareLogger::Instance().Debug("[GameServerConnection.OnSessionStarted]");
    if (!std::exchange(_isMigrating, false)) OnForgetPlayer()();
    _isRelogin = false;
    StopTelling();
    SetPurpose(ReloginFor::Restarting);
    GameServicePeer()->SetPeer(session);
    Gameplay::Halvane::HVSimpleCmdAgent::Init();
    Gameplay::Halvane::HVMigrationAgent::Init();
}

void GameServerConnection::OnSessionStopped(Framework::StatusCode reason) {
    ShareLogger::Instance().Debug("[GameServerConnection.OnSessionStopped] reasonCode: {0} : {1}", reason,
                                  static_cast<int32_t>(reason));
    const bool isQuitting = Engine::Game::Current().IsQuitting();
    if (isQuitting || _isRelogin) {
        return ShareLogger::Instance().Debug(
            "[GameServerConnection.OnSessionStopped] ApplicationIsQuitting: {0}, IsRelogin: {1}", isQuitting,
            _isRelogin);
    }
    const auto request = DataDepositoryCenter::TryGetData(DataKeys::MigrationData, /*remove=*/true);
    if (!request || request->empty()) return ShowDisconnectMessages();
    DestroyAgent();
    MigrationConnect(*request);
}

void GameServerConnection::MigrationConnect(const Foundation::Params& request) {
    std::string name, address;
    Foundation::Guid authKey;
    if (!Gameplay::Core::Application::MigrationCmdHelper::Parse(request, name, address, authKey))
        return ShowDisconnectMessages();
    DebugLogger::Log("[GameServerConnection.MigrationConnect] serverAddress = <color=red>{0}</color>", address);
    _isMigrating = true;
    PlayerLogin& login = PlayerLogin::Instance();
    login.Info.SetParam(LoginFinishedParam(address, name, authKey, std::to_string(login.Info.Player.MemberId)));
    Framework::SingletonHost::StartRoutine(
        login.StartStatesProcess({this, &GameServerConnection::OnMigrationFinish},
                                 {LoginStep::GameService, LoginStep::PlayerCreate, LoginStep::EnterGame}));
}

void GameServerConnection::OnMigrationFinish(bool isSuccess, IState* state) {
    DebugLogger::Log("[GameServerConnection.OnMigrationFinish] isSuccess = <color=red>{0}</color>", isSuccess);
    DebugLogger::Log("[GameServerConnection.OnMigrationFinish] state = <color=red>{0}</color>", state->Name());
    if (!isSuccess) SelfDisconnect();
}

void GameServerConnection::SelfDisconnect() {
    DestroyAgent();
    ShowDisconnectMessages();
}

void GameServerConnection::ShowDisconnectMessages(ReloginFor next) {
    StopTelling();
    _telling = StartRoutine(TellWhyItEnded(next));
}

void GameServerConnection::StopTelling() { StopRoutine(std::exchange(_telling, {})); }

Engine::Routine GameServerConnection::TellWhyItEnded(ReloginFor next) {
    namespace Terms = Framework::ScriptLocalization;
    using Gameplay::Core::WebConfigLoader;
    std::string reason = Terms::Error_Login::GameServerConnectionFailed;
    // Who hasn't entered the game yet isn't saved, and would find themselves in the old account.
    if (next == ReloginFor::Resuming && PlayerLogin::Instance().Info.IsAnotherSaved()) next = ReloginFor::Restarting;
    co_await Gameplay::Core::FetchWebConfig();
    const bool isFetched = WebConfigLoader::LoadStatus() == WebConfigLoader::StatusCode::Ready;
    if (const auto& notice = WebConfigLoader::Instance().MaintainMsg; isFetched && !notice.value_or("").empty()) {
        reason = *notice;
        // Signing in at once would only bring the notice again.
        if (next == ReloginFor::Resuming) next = ReloginFor::Restarting;
    }
    const auto onRead = [this, next] {
        if (_telling) Relogin(next);  // or the player has signed in again meanwhile
    };
    // A scene that is just coming takes the notice away, and without it nothing would ever go on.
    for (;;) {
        Gameplay::Core::UI::ShowNotice(Terms::UI_Popup::Prompt, reason, {this, onRead},
                                       next == ReloginFor::Resuming ? Terms::Get("UI/Login/Again") : "");
        do {
            co_await Engine::Seconds(1);
        } while (Engine::Game::Current().Scenes.Find(Gameplay::Core::LoadUISceneSystem::UIName::UI_PopupConfirm));
    }
}

void GameServerConnection::Show(const std::string& title, const std::string& content,
                                std::function<void()> onConfirmed) {
    Gameplay::Core::UI::ShowNotice(title, content, std::move(onConfirmed));
}

void GameServerConnection::Relogin(ReloginFor purpose) {
    StopTelling();
    _isRelogin = true;
    _isMigrating = false;
    SetPurpose(purpose);
    // Without the member platform the login offers the saved account, and signs nobody in unasked.
    if (purpose == ReloginFor::Switching && Gameplay::Core::GameFlowConfig::Instance().UesVarsk)
        Brakk::UI::MelkoLoginUIManager::ForgetLoginMethod();
    Gameplay::Halvane::HVSendReqHelper::Clear();
    PlayerLogin::DestroyLogin();
    OnReLogin()();
    if (auto* flow = GameFlow::Controller()) flow->SetTrigger(GameFlow::Relogin);
}

void GameServerConnection::SetPurpose(ReloginFor purpose) {
    if (std::exchange(_reloginPurpose, purpose) == purpose) return;
    if (auto* flow = GameFlow::Controller()) flow->SetBool(GameFlow::Resumes, purpose != ReloginFor::Restarting);
}

}  // namespace Tavro::GameModel::LoginSystem
