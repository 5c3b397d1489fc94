/*
 * Signs in an account by name and tells the client where to go next. The answer holds the address
 * for the session's connection mode and a new key, which the game server's Authenticate takes back
 * to find the player; a request that can't be read gets a code and no such data.
 */
#include "devserver/commands.h"
#include "devserver/server.h"
#include "net/session/login_service_agent.h"
#include "records/login_payloads.h"

namespace Tavro::DevServer {

using namespace Foundation;
using namespace Gameplay::Core::LoginSystem;
using Gameplay::Core::ServiceSystem::AuthCmdPayloadHelper;

namespace {

constexpr int32_t UnreadableLogin = 1;

/// Everybody who can reach this server may be anybody: accounts have no passwords here.
void Login(Server& server, Session& session, const Params& parameters) {
    AuthenticateType type{};
    std::string name, token;
    int32_t mode = 0;
    // An empty name counts as unreadable, so no account is looked up under it.
    if (!LoginParamsPayloadHelper::ParsePayload(parameters, type, name, token, mode) || name.empty()) {
        session.Send(SubsystemCategory::PeerManager, AuthCmdPayloadHelper::Command,
                     AuthCmdPayloadHelper::CreatePayload(UnreadableLogin, {}));
        return;
    }
    const auto account = server.Players.Login(name);
    const LoginFinishedParam param(server.AddressOf(session.Mode), "Local", server.Players.IssueKey(account),
                                   std::to_string(account->MemberId));
    // Code 0 tells success, and the second part holds the serialized way to the game server.
    session.Send(SubsystemCategory::PeerManager, AuthCmdPayloadHelper::Command,
                 AuthCmdPayloadHelper::CreatePayload(0, Gameplay::Payload::PayloadSerializer::Serialize(param)));
}

}  // namespace

void AddLoginCommands(CommandTable& commands) {
    // A refusal has the same shape as the answer for an unreadable login: a code and empty data.
    commands.Add(SubsystemCategory::PeerManager, 0,
                 {Login, AuthCmdPayloadHelper::Command,
                  [](int32_t code, const Params&) { return AuthCmdPayloadHelper::CreatePayload(code, {}); }});
}

}  // namespace Tavro::DevServer
