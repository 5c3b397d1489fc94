/*
 * Wraps the steps of entering a game server, authentication, player lookup or creation, and
 * entering, as agents on a game service peer. Each constructor registers handlers for the
 * PeerManager answers it expects, and each send method builds the matching request. When an answer
 * arrives, its handler parses it and passes the result on through a stored handler or a public
 * event. The agents keep no record of which step comes next; that order is up to their user.
 */
#include "net/session/entry_agents.h"

#include "foundation/log.h"
#include "records/subsystem_category.h"

namespace Tavro::Gameplay::Core {

using namespace Common;
using namespace Foundation;
using Framework::IServerPeer;

namespace {
constexpr const char* MainVersion = "Dev.0.0.0";
constexpr const char* SubVersion = "0.0.0";
}  // namespace

namespace LoginSystem {

GameAuthAgent::GameAuthAgent(std::shared_ptr<GameServicePeer> gameServicePeer, Handler<void(int32_t)> onFinished)
    : GameServicePeerAgent(std::move(gameServicePeer), SubsystemCategory::PeerManager),
      _onFinished(std::move(onFinished)) {
    Initialize({{AuthenticateRespCmdHelper::Code, {this, &GameAuthAgent::OnAuthenticateResponse}}});
}

void GameAuthAgent::SendRequest(const Guid& authKey) {
    SendCommand(AuthenticateReqCmdHelper::Code, AuthenticateReqCmdHelper::CreatePayload(authKey));
}

// Reduces the answer to three codes: 0 for Success, Refused for any other readable result, and
// Unreadable when parsing fails. A SessionKeyNotMatch, for example, is reported as 43020001, so
// the exact reason doesn't reach the caller.
void GameAuthAgent::OnAuthenticateResponse(IServerPeer&, const Params& parameters) {
    using AuthenticateRespCmdHelper::AuthResult;
    AuthResult result;
    if (!AuthenticateRespCmdHelper::ParsePayload(parameters, result)) {
        ShareLogger::Instance().Error("[GameAuthAgent.OnAuthenticateResponse] Parse Failed");
        return _onFinished.Notify(Unreadable);
    }
    _onFinished.Notify(result == AuthResult::Success ? 0 : Refused);
}

}  // namespace LoginSystem

namespace PlayerAccount {

PlayerCreateAgent::PlayerCreateAgent(std::shared_ptr<GameServicePeer> gameServicePeer)
    : GameServicePeerAgent(std::move(gameServicePeer), SubsystemCategory::PeerManager) {
    Initialize({{GetMyPlayerInfoRespCmdHelper::Code, {this, &PlayerCreateAgent::OnGetMyPlayerInfoResponse}},
                {CreatePlayerRespCmdHelper::Code, {this, &PlayerCreateAgent::OnCreatePlayerResponse}}});
}

void PlayerCreateAgent::SendGetHavePlayerInfoRequest(HasPlayerCallback callback) {
    // Stored before sending, so the answer can't arrive ahead of it. A second request replaces the
    // callback of an unanswered first one, which is then not called.
    _onGetMyPlayerInfoResponseCallback = std::move(callback);
    SendCommand(GetMyPlayerInfoReqCmdHelper::Code, Params());
}

void PlayerCreateAgent::SendCreatePlayerRequest(const std::string& name, Gender gender, CreatePlayerCallback callback) {
    _onCreatePlayerResponseCallback = std::move(callback);
    // The two zeros fill initialId and suffixId, which the payload must contain.
    SendCommand(CreatePlayerReqCmdHelper::Code, CreatePlayerReqCmdHelper::CreatePayload(name, gender, 0, 0));
}

void PlayerCreateAgent::OnGetMyPlayerInfoResponse(IServerPeer&, const Params& parameters) {
    bool hasPlayer = false;
    if (!GetMyPlayerInfoRespCmdHelper::ParsePayload(parameters, hasPlayer))
        return ShareLogger::Instance().Error("[GameServerAgent.OnGetMyPlayerInfoResponse] parse failed");
    // The member is emptied before the call, so the callback may send the same request again
    // without its new callback being wiped afterwards.
    std::exchange(_onGetMyPlayerInfoResponseCallback, nullptr).Notify(hasPlayer);
}

void PlayerCreateAgent::OnCreatePlayerResponse(IServerPeer&, const Params& parameters) {
    CreatePlayerRespCmdHelper::Result result;
    int64_t playerId = 0;
    std::string name;
    if (!CreatePlayerRespCmdHelper::ParsePayload(parameters, result, playerId, name))
        return ShareLogger::Instance().Error("[GameServerAgent.OnCreatePlayerResponse] parse failed");
    // Taken out first for the same reason as above. Refusals such as NameUsed also come through
    // here, with playerId 0 and an empty name.
    std::exchange(_onCreatePlayerResponseCallback, nullptr).Notify(result, playerId, name);
}

}  // namespace PlayerAccount

namespace PlayerInfo {

EnterGameAgent::EnterGameAgent(std::shared_ptr<GameServicePeer> gameServicePeer)
    : GameServicePeerAgent(std::move(gameServicePeer), SubsystemCategory::PeerManager) {
    Initialize({{EnterGameRespCmdHelper::Code, {this, &EnterGameAgent::OnEnterGameResponse}},
                {MigrationRequestCode, {this, &EnterGameAgent::OnMigrationRequest}}});
}

void EnterGameAgent::SendEnterGameRequest(Platform platform, const std::string& deviceId) {
    SendCommand(EnterGameReqCmdHelper::Code,
                EnterGameReqCmdHelper::CreatePayload(platform, MainVersion, SubVersion, deviceId));
}

void EnterGameAgent::OnEnterGameResponse(IServerPeer&, const Params& parameters) {
    EnterGameRespCmdHelper::EnterGameResult result;
    int64_t memberId = 0, playerId = 0;
    // The return value can be ignored: on failure the parser itself sets ParseError and both ids
    // to 0, so subscribers hear of an unreadable answer through the same event.
    EnterGameRespCmdHelper::ParsePayload(parameters, result, memberId, playerId);
    OnEnterGameResponseCallback(result, memberId, playerId);
}

void EnterGameAgent::OnMigrationRequest(IServerPeer&, const Params& parameters) {
    ShareLogger::Instance().Info("[EnterGameAgent.OnMigrationRequest] data validity is {0}", !parameters.empty());
    // A subscriber may destroy this agent during the event, so the reference is checked before the
    // agent is used again.
    const Ref<EnterGameAgent> self(this);
    OnMigrationRequestCallback(parameters);
    // Sent only after the subscribers have run, and also when the parameters were empty, since
    // emptiness is merely logged.
    if (self) SendCommand(MigrationAcknowledgementCode, std::nullopt);
}

}  // namespace PlayerInfo

}  // namespace Tavro::Gameplay::Core
