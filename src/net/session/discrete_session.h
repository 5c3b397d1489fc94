#pragma once

#include <cstdint>
#include <deque>
#include <memory>
#include <optional>

#include "foundation/log.h"
#include "foundation/tracked.h"
#include "net/session/command_handler_table.h"
#include "net/session/session_commands.h"

namespace Tavro::Framework {

TAVRO_ENUM(SessionState, int32_t, Disconnected = 0, Connecting = 1, Reconnecting = 2, Starting = 3, Resuming = 4,
           Connected = 5, Paused = 6, Stopping = 7)

/// A stream of numbered commands that survives its connections: each command is kept until the server acknowledges it,
/// and sent again when the session is taken up over a new connection. Subclasses say how to connect.
///
/// An object lives for one session. It may be released in its own callbacks: whoever pumps it holds it.
class DiscreteSessionServerPeerBase : public IServerPeer, public Foundation::Tracked {
public:
    void AddCommandHandler(uint8_t category, int16_t code, const ServerPeerCommandHandler& handler) override;
    void RemoveCommandHandler(uint8_t category, int16_t code, const ServerPeerCommandHandler& handler) override;
    /// SucceededAsync also for a command that waits until the session is taken up again.
    SendResult SendCommand(uint8_t category, int16_t code, std::optional<Foundation::Params> parameters,
                           bool encrypted) override;

    bool IsConnected() const override { return _sessionState == SessionState::Connected; }

    SessionState State() const { return _sessionState; }
    Foundation::ILogger& Logger() const { return _logger; }
    /// Names the peer below; never a key.
    virtual std::string ToString() const = 0;

    virtual void Dispose();

protected:
    DiscreteSessionServerPeerBase(uint8_t category, DiscreteSessionMode mode, Foundation::ILogger* logger);

    /// Entering Reconnecting tells OnSessionReconnecting first, which may end the session instead.
    void SetState(SessionState state);
    const std::shared_ptr<IServerPeer>& SessionPeer() const { return _serverPeer; }
    /// Once, before anything else. The session handles its own commands there.
    void SetSessionPeer(std::shared_ptr<IServerPeer> peer);

    /// The subclass calls these when the peer below is connected and when it is gone for good.
    void OnConnected();
    void OnDisconnected() { _sessionState = SessionState::Disconnected; }
    void StopSession();

    virtual void OnSessionStarted() = 0;
    virtual void OnSessionReconnecting() = 0;
    virtual void OnSessionResumed() = 0;
    /// False when no connection is under way afterwards.
    virtual bool Reconnect() = 0;
    virtual void DisconnectSessionPeer() = 0;
    virtual void OnUnhandledCommand(uint8_t category, int16_t code, const Foundation::Params& parameters) = 0;

    int64_t PauseTimeout = 0;  // ms
    std::optional<Foundation::Params> ConnectInfo;

private:
    struct Command {
        ExternalCommandCmdHelper Content;
        bool Encrypted;
    };

    void StartSession();
    void ResumeSession();
    void Close();
    /// Both ends agree again: drops what the server has and sends the rest.
    void SendWaitingCommands(int64_t acknowledged);
    void SendPendingStop();
    void AckCommand();
    void DropAcknowledged(int64_t acknowledged);

    void OnStartSessionResponse(IServerPeer&, const Foundation::Params& parameters);
    void OnResumeSessionResponse(IServerPeer&, const Foundation::Params& parameters);
    void OnExternalCommand(IServerPeer&, const Foundation::Params& parameters);
    void OnAcknowledgement(IServerPeer&, const Foundation::Params& parameters);
    void OnStopSession(IServerPeer&, const Foundation::Params& parameters);

    const DiscreteSessionMode _mode;
    std::deque<Command> _waitingAckCommands;  // sent or queued, by number
    CommandHandlerTable _commandHandlerTable;
    std::shared_ptr<IServerPeer> _serverPeer;
    Foundation::ILogger& _logger;
    SessionState _sessionState = SessionState::Disconnected;
    const uint8_t _category;  // of the session's own commands
    uint32_t _ackCommandCounter = 0;
    int64_t _currentOutgoingCommandSN = 0;
    int64_t _lastCommandSNFromServer = 0;
    Foundation::Guid _credentialKey, _sessionKey;  // empty until a start was accepted
    bool _isPendingStopSession = false;
};

}  // namespace Tavro::Framework
