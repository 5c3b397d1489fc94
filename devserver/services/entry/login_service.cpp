/*
 * Checks a client's login and, if it holds, answers with the game server's address and a fresh key
 * from EntryService. Tokens are judged at once; a test login's password is checked by Passwords,
 * whose callback sends the answer later. Both ways end in HandOver.
 */
#include "devserver/services/entry/login_service.h"

#include "devserver/services/entry/entry_service.h"
#include "devserver/store/accounts.h"
#include "devserver/store/passwords.h"
#include "net/session/login_service_agent.h"
#include "records/login_payloads.h"

namespace Tavro::DevServer {

using namespace Gameplay::Core::LoginSystem;
using Gameplay::Core::ServiceSystem::AuthCmdPayloadHelper;

namespace {

enum class LoginResult : int32_t {
    Unreadable = 41010001,
    UnknownToken = 42020001,
    WrongTestPassword = 62010002,
    NoTestLogins = 62010003,
    Closed = 80000001,  // as when all servers are full
    UnknownError = 99999999
};

// The unused second parameter lets this serve as the service's ack writer, and its default lets
// LogIn call it directly.
Params LoginRefusal(int32_t result, const Params& = {}) { return AuthCmdPayloadHelper::CreatePayload(result, {}); }

}  // namespace

LoginService::LoginService(World& world, EntryService& entry, Passwords& passwords)
    : GameService(world, SubsystemCategory::PeerManager,
                  {.Write = LoginRefusal,
                   .Unreadable = static_cast<int32_t>(LoginResult::Unreadable),
                   .Failed = static_cast<int32_t>(LoginResult::UnknownError)}),
      _entry(entry),
      _passwords(passwords) {
    On(AuthCmdPayloadHelper::RequestCode, AuthCmdPayloadHelper::Command, &LoginService::LogIn).NeedsPlayer = false;
}

Answer LoginService::LogIn(const Request& request) {
    AuthenticateType type{};
    std::string name, token;
    int32_t mode = 0;
    Request::Require(LoginParamsPayloadHelper::ParsePayload(request.Parameters, type, name, token, mode));

    if (_world.Settings.IsClosed()) return LoginResult::Closed;
    const Accounts accounts(_world.Store);
    if (type != AuthenticateType::TestLogin) {
        const auto account = accounts.ByName(name);
        // An unknown account and a bad token get the same answer, so the client can't tell which
        // it was.
        if (!account || !accounts.IsTokenValid(*account, TokenKind::Login, token)) return LoginResult::UnknownToken;
        return HandOver(request.From, account->Id);
    }

    // Stands before the lookup, so a release never reaches a password check.
    if (_world.Settings.IsRelease()) return LoginResult::NoTestLogins;
    // Here the name is an email address. An unknown one goes on with a blank account, so its
    // answer also comes through the callback.
    const Account member = accounts.ByEmail(name).value_or(Account());
    // The request may be gone when the callback runs, so it holds the session by shared pointer
    // and the member's id by value. The key is issued only there, so its life starts after the
    // check.
    _passwords.Check(
        token, member.Password, [this, id = member.Id, session = request.From.shared_from_this()](bool isRight) {
            session->Send(
                Category, AuthCmdPayloadHelper::Command,
                isRight ? HandOver(*session, id) : LoginRefusal(static_cast<int32_t>(LoginResult::WrongTestPassword)));
        });
    // Any other return would send an answer now, besides the one from the callback.
    return Answer::Later();
}

// Each call voids the member's earlier key, so only the latest login can go on to the game server.
Params LoginService::HandOver(const Session& session, int64_t memberId) {
    const LoginFinishedParam way(_entry.AddressFor(session), ServerName, _entry.IssueKey(memberId),
                                 std::to_string(memberId));
    return AuthCmdPayloadHelper::CreatePayload(0, Gameplay::Payload::PayloadSerializer::Serialize(way));
}

}  // namespace Tavro::DevServer
