#include "services/login/pipeline/server_states.h"

#include "engine/core/game.h"
#include "flow/config/service_configs.h"
#include "framework/debug_logger.h"
#include "services/login/game_server_connection.h"
#include "services/login/login_codes.h"
#include "services/login/login_utility.h"

namespace Tavro::GameModel::LoginSystem {

using Framework::DebugLogger;
using Gameplay::Common::Gender;
using Gameplay::Core::LoginSystem::AuthCallbackResp;
using CreateResult = Gameplay::Common::CreatePlayerRespCmdHelper::Result;
using Gameplay::Common::EnterGameRespCmdHelper::EnterGameResult;

void LoginServiceState::Begin() {
    const auto& config = Gameplay::Core::LoginServiceConfig::Instance();
    _isStopUpdate = false;
    _agent = std::make_shared<Gameplay::Core::LoginSystem::LoginServiceAgent>(config.Ip, config.Port(),
                                                                              config.ConnectionMode());
    _agent->OnFinishedLoginEvent.Add(this, &LoginServiceState::OnFinishedLoginEvent);
    WaitForServer();
    _agent->Start(_info.Login.IsTestLogin, _info.Account.Account, _info.Account.Token,
                  {this, &LoginServiceState::OnStopSession});
}

void LoginServiceState::OnUpdate(float seconds) {
    if (const auto agent = _agent) agent->Update();
    StateBase::OnUpdate(seconds);
}

void LoginServiceState::OnExit() {
    _isStopUpdate = true;
    if (const auto agent = std::exchange(_agent, nullptr)) agent->Dispose();
}

void LoginServiceState::OnStopSession(Framework::StatusCode status) {
    if (std::exchange(_isStopUpdate, true)) return;
    DebugLogger::LogError("[LoginServiceState.OnStopSession] IsStopUpdate: {0}, StatusCode: {1}({2})", false, status,
                          static_cast<int32_t>(status));
    Fail(MessageTitle::Login, LoginMessages::Instance().GetMessageContent(status));
}

void LoginServiceState::OnFinishedLoginEvent(int32_t status, const std::optional<LoginFinishedParam>& param) {
    _isStopUpdate = true;
    if (status == 0 && !param) status = static_cast<int32_t>(AuthCallbackResp::LoginServerParseFailed);
    if (status == 0) {
        _info.SetParam(param);
        return Finish(true);
    }
    DebugLogger::LogError("[LoginServiceState.OnFinishedLoginEvent] status: {0}({1}), account: {2}",
                          AuthCallbackResp{status}, status, MaskedAccount(_info.Account.Account));
    Fail(MessageTitle::Login, LoginMessages::Instance().GetMessageContent(status));
}

void GameServiceState::Begin() {
    WaitForServer();
    if (!_info.Param()) return DebugLogger::LogError("[GameServiceState.OnEnter] LoginFinishedParam is null.");
    auto& connection = *GameServerConnection::Instance();
    connection.DestroyAgent();  // the session of an earlier attempt: its end is no disconnection
    _agent = std::make_unique<Gameplay::Core::LoginSystem::GameAuthAgent>(
        connection.GameServicePeer(), Foundation::Handler<void(int32_t)>(this, &GameServiceState::OnFinished));
    connection.GameServiceAgent().OnStarted.Add(this, &GameServiceState::OnStart);
    connection.GameServiceAgent().Start(_info.Param()->ServerAddress, std::nullopt, std::nullopt);
}

void GameServiceState::OnStart(const std::shared_ptr<Framework::IServerPeer>&) {
    if (_agent) _agent->SendRequest(_info.Param()->AuthKey);
}

void GameServiceState::OnFinished(int32_t status) {
    if (status == 0) return Finish(true);
    DebugLogger::LogError("[GameServiceState.OnFinished] AuthResult: {0}({1})", AuthCallbackResp{status}, status);
    Fail(MessageTitle::Login, LoginMessages::Instance().GetMessageContent(status));
}

void PlayerCreateState::Begin() {
    _agent = std::make_unique<Gameplay::Core::PlayerAccount::PlayerCreateAgent>(
        GameServerConnection::Instance()->GameServicePeer());
    WaitForServer();
    _agent->SendGetHavePlayerInfoRequest({this, &PlayerCreateState::OnGetHavePlayerInfo});
}

void PlayerCreateState::OnGetHavePlayerInfo(bool isHavePlayer) {
    StopWaiting();
    if (!OnHavePlayerInfo || OnHavePlayerInfo.IsGone()) return ContinueCreatePlayer(isHavePlayer, true);
    OnHavePlayerInfo(isHavePlayer, {this, &PlayerCreateState::ContinueCreatePlayer});
}

void PlayerCreateState::ContinueCreatePlayer(bool isHavePlayer, bool isContinue) {
    if (!isContinue || isHavePlayer) return Finish(isContinue);
    if (_info.IsSkipCreatePlayer && !_info.Param()) {
        DebugLogger::LogError("[PlayerCreateState.SendCreatePlayerRequest] LoginFinishedParam is null.");
        OnCreatePlayerResponse(CreateResult::NoMemberID, 0, "");
    } else if (_info.IsSkipCreatePlayer) {
        SendCreatePlayerRequest(Foundation::Format("Player{0}", _info.Param()->MemberId),
                                Engine::Game::Current().Random.Range(0, 2) == 0 ? Gender::Male : Gender::Female);
    } else if (OnCreatePlayer.IsEmpty()) {
        DebugLogger::LogError("[PlayerCreateState.SendCreatePlayerRequest] No add event OnCreatePlayer.");
        OnCreatePlayerResponse(CreateResult::ServerCreatePlayerFailed, 0, "");
    } else {
        OnCreatePlayer({this, &PlayerCreateState::SendCreatePlayerRequest});
    }
}

void PlayerCreateState::SendCreatePlayerRequest(const std::string& name, Gender gender) {
    if (!_agent) return;
    WaitForServer();
    _agent->SendCreatePlayerRequest(name, gender, {this, &PlayerCreateState::OnCreatePlayerResponse});
}

void PlayerCreateState::OnCreatePlayerResponse(CreateResult result, int64_t playerUid, const std::string& name) {
    const bool wasAnswerLost = result == CreateResult::AlreadyHasPlayer;
    if (result == CreateResult::Success || wasAnswerLost) return Finish(true);
    DebugLogger::LogError("[PlayerCreateState.OnCreatePlayerResponse] result: {0}({1}), playerUid: {2}, name: {3}",
                          result, static_cast<int32_t>(result), playerUid, name);
    Fail(MessageTitle::CreatePlayer, LoginMessages::Instance().GetMessageContent(result));
}

void EnterGameState::Begin() {
    _agent = std::make_unique<Gameplay::Core::PlayerInfo::EnterGameAgent>(
        GameServerConnection::Instance()->GameServicePeer());
    _agent->OnEnterGameResponseCallback.Add(this, &EnterGameState::OnEnterGame);
    WaitForServer();
    _agent->SendEnterGameRequest(Gameplay::Core::Login::LoginUtility::GetPlatform(), "");
}

void EnterGameState::OnEnterGame(EnterGameResult result, int64_t memberId, int64_t playerId) {
    if (result == EnterGameResult::Success) {
        _info.Player = {memberId, playerId};
        _info.SaveRecord();
        return Finish(true);
    }
    DebugLogger::LogError("[EnterGameState.OnEnterGame] EnterGameResult: {0}({1}), memberId: {2}, playerId: {3}",
                          result, static_cast<int32_t>(result), memberId, playerId);
    Fail(MessageTitle::Login, LoginMessages::Instance().GetMessageContent(result));
}

}  // namespace Tavro::GameModel::LoginSystem
