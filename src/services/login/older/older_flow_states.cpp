/*
 * Carries the older login through the states of an animator-driven flow: load the login screen,
 * make sure that the account has a player, enter the game, and hand over to the game's own flow. A
 * state begins its work in OnStateEnter, and those that wait for a server go on in a callback; the
 * way forward is a trigger set on the flow's controller. PlayerInfoManager does the entering for
 * EnterGameEvent and leaves the ids in the data store. The helpers are made anew on each entry and
 * dropped on success, so no answer state is carried from one visit to the next.
 */
#include "services/login/older/older_flow_states.h"

#include "engine/animation/animator.h"
#include "engine/device/device.h"
#include "flow/config/project_config.h"
#include "flow/machine/game_flow.h"
#include "foundation/log.h"
#include "framework/data_keys.h"
#include "framework/input_constraint.h"
#include "framework/load_ui_scene_helper.h"
#include "framework/singleton.h"
#include "services/login/game_server_connection.h"
#include "services/login/login_utility.h"
#include "services/login/older/login_controller.h"
#include "services/login/older/older_login_screen.h"
#include "ui/popup/pop_up_manager.h"

namespace Tavro::Gameplay::Core::PlayerInfo {

using DataDepositorySystem::DataDepositoryCenter;
using Foundation::ShareLogger;
namespace DataKeys = DataDepositorySystem::DataKeys;

PlayerInfoManager::PlayerInfoManager() : _agent(Login::GameServerConnection::GameServicePeer()) {
    _agent.OnEnterGameResponseCallback.Add(this, &PlayerInfoManager::OnEnterGame);
}

// The deadline runs from before the request is sent. A missing device ID is reported through
// OnEnterGame as ReqParseError with zero ids, so the deadline is stopped, the message shown and
// the caller notified just as for a refusal by the server.
void PlayerInfoManager::EnterGame(Foundation::Handler<void(bool)> callback) {
    _callback = std::move(callback);
    _deadline.Start();
    if (const auto device = DataDepositoryCenter::TryGetData(DataKeys::ThirdPartyDeviceID))
        return _agent.SendEnterGameRequest(Login::LoginUtility::GetPlatform(), *device);
    ShareLogger::Instance().Error("Device ID is missing.");
    OnEnterGame(Common::EnterGameRespCmdHelper::EnterGameResult::ReqParseError, 0, 0);
}

void PlayerInfoManager::OnEnterGame(Common::EnterGameRespCmdHelper::EnterGameResult result, int64_t memberId,
                                    int64_t playerId) {
    ShareLogger::Instance().Debug("[CharacterCreateHelper.OnEnterGame] Get:{0}, {1}, {2}", result, memberId, playerId);
    _deadline.Stop();
    const bool isSuccess = result == decltype(result)::Success;
    if (isSuccess) {
        // The ids are stored before the callback runs, because the callback moves the flow on and
        // whatever follows should find them in place.
        DataDepositoryCenter::SetData(DataKeys::PlayerMemberID, memberId);
        DataDepositoryCenter::SetData(DataKeys::PlayerPlayerID, playerId);
        Login::AccountServiceLogin::SaveEntered(memberId, playerId);
    } else {
        // Has to open before the callback is notified: EnterGameEvent reacts to a failure by
        // waiting until no message is open, and would otherwise find none and log in again at
        // once.
        UI::PopUpManager::ShowMessageBox("EnterGameError",
                                         Foundation::Format("ErrorCode:{0}", static_cast<int>(result)));
    }
    _callback.Notify(isSuccess);
}

}  // namespace Tavro::Gameplay::Core::PlayerInfo

namespace Tavro::Gameplay::GameFlows::StateEvent {

using Core::GameFlow;
using Core::InputConstrainSystem::InputConstraint;
using Foundation::ShareLogger;

void LoginEvent::OnStateEnter(Engine::Animator& machine, const Engine::AnimatorStateInfo& state, int layer) {
    ShareLogger::Instance().Debug("[LoginEvent.OnStateEnter]");
    // Set before the base class starts loading, so that the handler is in place whenever the
    // loading ends.
    OnFinish = {this, &LoginEvent::OnLoadingFinished};
    LoadMultiSceneEvent::OnStateEnter(machine, state, layer);
}

void LoginEvent::OnLoadingFinished() {
    // The screen is looked up only now because it lives in the scenes that have just been loaded.
    // Its buttons are optional, so each is tested before use.
    const auto* screen = Engine::Game::Current().Scenes.FindFirst<Core::Login::UI::UILogin>();
    if (!screen) return;
    // Without a network the controller only tells so, and nobody would lift the lock.
    const auto lock = [] {
        if (Engine::Device::Current().Profile().Network != Engine::NetworkReach::None) InputConstraint::Lock();
    };
    if (screen->EnterButton) screen->EnterButton->OnClickCallBack.Add(lock);
    if (!screen->AccountLoginButton) return;
    screen->AccountLoginButton->SetIsVisible(Core::ProjectConfig::Instance().ManualLoginUI);
    screen->AccountLoginButton->OnClickCallBack.Add(lock);
}

void LoginEvent::OnStateExit(Engine::Animator&, const Engine::AnimatorStateInfo&, int) {
    ShareLogger::Instance().Debug("[LoginEvent.OnStateExit]");
    // Gives back the lock that a click on one of the buttons took. It is called on leaving the
    // state without asking whether there was a click.
    InputConstraint::Unlock();
}

// A failure sets no trigger, so the flow stays in this state.
void LoginEvent::OnFinishLoginHandler(bool connectionSuceeded) {
    if (!connectionSuceeded) return ShareLogger::Instance().Error("GameServer connection failed.");
    ShareLogger::Instance().Debug("[LobbyEvent.OnFinishLoginHandler] connectionSuceeded, SetTrigger");
    GameFlow::Controller()->SetTrigger(GameFlow::IsFinished);
}

void PlayerCreateEvent::OnStateEnter(Engine::Animator& machine, const Engine::AnimatorStateInfo& state, int layer) {
    _creator = std::make_shared<Core::PlayerCreate::PlayerCreator>();
    // The base class's OnStateEnter, which loads the creation scenes, is put off until the server
    // has answered, so an account that has a player goes on without loading them. The answer may
    // come after this method has returned, so the lambda holds the animator by Ref and keeps its
    // own copy of the state info.
    _creator->GetHavePlayer(
        {this, [this, flow = Engine::Ref<Engine::Animator>(&machine), state, layer](bool hasPlayer) {
             if (hasPlayer) return Finish();
             OnFinish = {this, &PlayerCreateEvent::OnSceneLoaded};
             GameDataLoadEvent::OnStateEnter(*flow, state, layer);
         }});
}

void PlayerCreateEvent::OnSceneLoaded() {
    using Core::PlayerCreate::IUIPlayerCreate;
    // The screen is asked of the first entry in LoadScenes, so the creation scene must stay first
    // in that list.
    Core::LoadUISceneSystem::LoadUISceneHelper::GetUISceneInstance<IUIPlayerCreate>(
        LoadScenes.at(0), {this, [this](IUIPlayerCreate* screen) {
                               _creator->StartPlayerCreate(screen, {this, &PlayerCreateEvent::Finish});
                           }});
}

// Serves both ways out: straight after the question when a player exists, or after a successful
// creation.
void PlayerCreateEvent::Finish() {
    _creator.reset();
    GameFlow::Controller()->SetTrigger(GameFlow::IsFinished);
}

void EnterGameEvent::OnStateEnter(Engine::Animator&, const Engine::AnimatorStateInfo&, int) {
    _manager = std::make_shared<Core::PlayerInfo::PlayerInfoManager>();
    _manager->EnterGame({this, &EnterGameEvent::OnEnterGame});
}

/// The screen behind the message can't enter the game: another login there would only end this state.
Engine::Routine EnterGameEvent::ReloginWhenRead() {
    // Checks once a frame until the message is closed, so the player can read the error code
    // before the new login begins.
    while (Core::UI::PopUpManager::IsOpening())
        co_await Engine::NextFrame();
    GameModel::LoginSystem::GameServerConnection::Instance()->Relogin();
}

void EnterGameEvent::OnEnterGame(bool isSuccess) {
    if (!isSuccess) {
        ShareLogger::Instance().Error("EnterGameEvent.OnEnterGame: EnterGame Fail...");
        // The routine is static and run by the singleton host, so it needs neither this state nor
        // its manager. No trigger is set on this path: the relogin is what leads out of the state.
        Framework::SingletonHost::StartRoutine(ReloginWhenRead());
        return;
    }
    _manager.reset();
    GameFlow::Controller()->SetTrigger(GameFlow::IsFinished);
}

// Lets the flow's content choose the trigger; the member's default is IsFinished.
void ReturnToGameFlowEvent::Describe(Engine::Type<ReturnToGameFlowEvent>& type) {
    type.Fields(TAVRO_MEMBERS(ReturnToGameFlowEvent, _trigger));
}

void ReturnToGameFlowEvent::OnStateEnter(Engine::Animator& machine, const Engine::AnimatorStateInfo&, int) {
    machine.Object().Destroy();
    Framework::Keeper::GetInstance("GameFlow")->Get<GameFlow>()->TakeOver();
    GameFlow::Controller()->SetTrigger(_trigger);
}

}  // namespace Tavro::Gameplay::GameFlows::StateEvent
