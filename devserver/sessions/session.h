#pragma once

#include <bitset>
#include <cstdint>
#include <deque>
#include <memory>
#include <optional>
#include <string>

#include "foundation/value.h"
#include "net/realtime/server_end.h"
#include "net/session/session_commands.h"
#include "records/connection_mode.h"
#include "records/subsystem_category.h"

namespace Tavro::DevServer {

using Gameplay::SubsystemCategory;

/// A client's stream of numbered commands, seen from the server. It outlives its connections: what a client has not
/// acknowledged is sent again when it comes back.
class Session : public std::enable_shared_from_this<Session> {
public:
    using Connection = std::shared_ptr<Framework::ServerConnection>;

    Session(Connection connection, Gameplay::ConnectionMode mode, int64_t pauseTimeout);

    /// What the client named when it connected: the server that it wants to talk to.
    const std::string Application;
    const Gameplay::ConnectionMode Mode;
    const Foundation::Guid CredentialKey = Foundation::Guid::NewRandom();
    /// A new one for each connection.
    Foundation::Guid SessionKey = Foundation::Guid::NewRandom();
    /// The one that the client showed last: the link may have broken before it heard of the newer one.
    Foundation::Guid ShownKey = SessionKey;
    /// How long the session waits for its client to come back, in ms.
    const int64_t PauseTimeout;

    /// Whose session this is, once the client has shown the key of its login; 0 before.
    int64_t MemberId() const { return _memberId; }
    void SignIn(int64_t memberId);
    /// 0 until the member has a player.
    int64_t PlayerId = 0;

    /// A client makes its agents when it first needs them; until it has spoken in a category, nobody listens there.
    bool HasSpoken(SubsystemCategory category) const { return _spoken[static_cast<uint8_t>(category)]; }
    void OnSpoken(uint8_t category) { _spoken.set(category); }

    /// For faults: what is sent meanwhile is cut short.
    bool IsDistorting = false;
    bool HasEnded = false;

    void Send(SubsystemCategory category, int16_t code, std::optional<Foundation::Params> parameters = std::nullopt);
    /// Sends a command of the session itself, which is neither numbered nor kept.
    void SendControl(int16_t code, const std::optional<Foundation::Params>& parameters = std::nullopt);

    /// The number of the client's last command that was taken; what comes with a lower one is a repeat.
    int64_t LastReceived() const { return _lastReceived; }
    void OnReceived(int64_t number);
    void OnAcknowledged(int64_t number);

    /// The client has come back with one of the two keys.
    void Resume(Connection connection, const Framework::ResumeSessionRequestCmdHelper& request);

    /// The client was told to move to a new session: what is sent from now on waits for that one.
    void BeginMigration() { _lastBeforeMigration = _lastSent; }
    bool IsMigrating() const { return _lastBeforeMigration.has_value(); }
    /// Sends what has waited in the session from which the client comes.
    void TakeOver(Session& former);

    /// None while the client is away.
    const Connection& Link() const { return _connection; }
    void OnLinkLost() { _connection = nullptr; }

    /// So much waits, or a command could not be sent, that the client can't be following: the session must end.
    bool IsOverrun() const { return _isOverrun; }
    /// Half of that: what the client didn't ask for is better left out.
    bool IsFarBehind() const;

private:
    struct Waiting {
        Framework::ExternalCommandCmdHelper Command;
        size_t Size;
    };

    bool IsHeldBack(const Waiting& waiting) const {
        return IsMigrating() && waiting.Command.SN > *_lastBeforeMigration;
    }

    Connection _connection;
    int64_t _memberId = 0;
    std::bitset<256> _spoken;
    int64_t _lastSent = 0;
    int64_t _lastReceived = 0;
    std::optional<int64_t> _lastBeforeMigration;
    std::deque<Waiting> _waiting;  // for the client's acknowledgement
    size_t _waitingSize = 0;
    bool _isOverrun = false;
};

}  // namespace Tavro::DevServer
