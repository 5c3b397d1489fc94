#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "foundation/guid.h"
#include "net/session/service_agent.h"
#include "records/record_codec.h"

namespace Tavro::Gameplay::Core::LoginSystem {

/// Where the login server sends a player, and the key that opens that game server once. The counts are in UTF-16 units;
/// nobody compares them with the texts.
struct LoginFinishedParam {
    LoginFinishedParam() = default;
    LoginFinishedParam(std::string serverAddress, std::string serverName, const Foundation::Guid& authKey,
                       std::string memberId);

    int32_t ServerAddressLength = 0;
    std::string ServerAddress;  // host:port
    int32_t ServerNameLength = 0;
    std::string ServerName;
    Foundation::Guid AuthKey;
    int32_t MemberIdLength = 0;
    std::string MemberId;

    TAVRO_FIELDS(ServerAddressLength, ServerAddress, ServerNameLength, ServerName, AuthKey, MemberIdLength, MemberId)
};
/// Without the key.
std::string ToText(const LoginFinishedParam& param);

/// The short session in which a player logs in: shows account and token, takes the hand-off record, and ends.
class LoginServiceAgent : public ServiceSystem::ServiceAgent {
public:
    LoginServiceAgent(const std::string& host, uint16_t port, ConnectionMode connectionMode,
                      Framework::ClientFactory clients = nullptr);

    /// `onStopped` hears of the end of this session, whatever ended it.
    void Start(bool isTestLogin, const std::string& account, const std::string& token,
               Foundation::Handler<void(Framework::StatusCode)> onStopped);

    /// The server's verdict; without a record when it sent none that can be read.
    Foundation::Event<int32_t, const std::optional<LoginFinishedParam>&> OnFinishedLoginEvent;

private:
    void OnLoginStopped(Framework::StatusCode reason);
    void OnLoginAuthed(int32_t result, const Foundation::Bytes& token);

    const std::string _serverAddress;
    const ConnectionMode _mode;
    Foundation::Handler<void(Framework::StatusCode)> _onStopped;
};

}  // namespace Tavro::Gameplay::Core::LoginSystem
