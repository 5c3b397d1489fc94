/*
 * Runs a single login: a session is opened with account and token, the server's answer is decoded
 * into the hand-off record, and the session is stopped again. The constructor hooks two events of
 * the base agent: the answer goes on to OnFinishedLoginEvent, the end of the session to the
 * handler given to Start.
 */
#include "net/session/login_service_agent.h"

#include "foundation/error_text.h"
#include "foundation/format.h"
#include "foundation/text.h"
#include "records/login_payloads.h"

namespace Tavro::Gameplay::Core::LoginSystem {

using namespace Foundation;
using Framework::StatusCode;

namespace {

constexpr const char* ServerName = "Login";
constexpr int32_t ServerTimeout = 10000;

// A character outside the basic plane, such as an emoji, counts as 2.
int32_t CountCharacters(const std::string& text) { return static_cast<int32_t>(ToUtf16(text).size()); }

std::optional<LoginFinishedParam> Decode(const Bytes& token) {
    try {
        return Payload::PayloadSerializer::Deserialize<LoginFinishedParam>(token);
    } catch (const Payload::DecodeError&) {
        ShareLogger::Instance().Warn("The login server's hand-off record can't be read: {0}", ErrorText());
        return std::nullopt;
    }
}

}  // namespace

// The counts are declared ahead of their texts and so are initialised first; with the members
// reordered, a count would be taken from a string already moved away.
LoginFinishedParam::LoginFinishedParam(std::string serverAddress, std::string serverName, const Guid& authKey,
                                       std::string memberId)
    : ServerAddressLength(CountCharacters(serverAddress)),
      ServerAddress(std::move(serverAddress)),
      ServerNameLength(CountCharacters(serverName)),
      ServerName(std::move(serverName)),
      AuthKey(authKey),
      MemberIdLength(CountCharacters(memberId)),
      MemberId(std::move(memberId)) {}

std::string ToText(const LoginFinishedParam& param) {
    return Format("ServerAddress: {0}, ServerName: {1}, MemberId: {2}", param.ServerAddress, param.ServerName,
                  param.MemberId);
}

LoginServiceAgent::LoginServiceAgent(const std::string& host, uint16_t port, ConnectionMode connectionMode,
                                     Framework::ClientFactory clients)
    : ServiceAgent(ServerName, connectionMode, std::move(clients)),
      _serverAddress(Format("{0}:{1}", host, port)),
      _mode(connectionMode) {
    OnStopped.Add(this, &LoginServiceAgent::OnLoginStopped);
    OnAuthed.Add(this, &LoginServiceAgent::OnLoginAuthed);
}

void LoginServiceAgent::Start(bool isTestLogin, const std::string& account, const std::string& token,
                              Handler<void(StatusCode)> onStopped) {
    // After false, writing `_onStopped` would replace the handler of a newer session or touch a
    // destroyed object.
    if (!Detach()) return;  // the old session's end goes to its own handler
    _onStopped = std::move(onStopped);
    const auto type = isTestLogin ? AuthenticateType::TestLogin : AuthenticateType::AccountService;
    ServiceAgent::Start(_serverAddress,
                        LoginParamsPayloadHelper::CreatePayload(type, account, token, static_cast<int32_t>(_mode)),
                        std::nullopt, ServerTimeout);
}

// The field is emptied before the handler runs, so the handler hears of one end only and may
// itself call Start, whose new handler then stays in place.
void LoginServiceAgent::OnLoginStopped(StatusCode reason) { std::exchange(_onStopped, nullptr).Notify(reason); }

void LoginServiceAgent::OnLoginAuthed(int32_t result, const Bytes& token) {
    const auto param = token.empty() ? std::nullopt : Decode(token);
    // Stop can raise events in which this agent is destroyed; `self` is then false, and the event
    // below, a member, must not be touched.
    const Ref<LoginServiceAgent> self(this);
    Stop();
    if (self) OnFinishedLoginEvent(result, param);
}

}  // namespace Tavro::Gameplay::Core::LoginSystem
