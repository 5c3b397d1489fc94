/*
 * Runs a session's handshake, numbering, acknowledgement and resending over a peer whose
 * connection may be replaced. SetSessionPeer comes first, since sending and receiving both go
 * through that peer. OnConnected then starts or resumes the session, and the accepted answer makes
 * it Connected and flushes the queue. Outgoing commands are wrapped as external commands and wait
 * in the queue until an acknowledgement or a resume answer covers their number. Incoming ones are
 * unwrapped, counted for acknowledgement and dispatched to the handler table. The session state
 * decides whether a call sends, queues or refuses.
 */
#include "net/session/discrete_session.h"

#include <limits>

namespace Tavro::Framework {

using namespace Foundation;

namespace {

constexpr uint32_t CommandCountPerAck = 5;

/// Numbers go on below zero after the largest one.
bool IsAcknowledged(int64_t number, int64_t acknowledged) {
    // Without this case the plain comparison below would count each negative number, which comes
    // after the largest one, as acknowledged.
    if (acknowledged == std::numeric_limits<int64_t>::max()) return number >= 0;
    // Positive numbers came before the negative ones: with -5 acknowledged, 7 is covered although
    // it is larger.
    if (acknowledged < 0 && number > 0) return true;
    return number <= acknowledged;
}

}  // namespace

// A null logger is replaced by the default null logger. Only a reference is kept, so a given
// logger must outlive the session.
DiscreteSessionServerPeerBase::DiscreteSessionServerPeerBase(uint8_t category, DiscreteSessionMode mode,
                                                             ILogger* logger)
    : _mode(mode), _logger(logger ? *logger : NullLogger::Default()), _category(category) {}

void DiscreteSessionServerPeerBase::AddCommandHandler(uint8_t category, int16_t code,
                                                      const ServerPeerCommandHandler& handler) {
    _commandHandlerTable.Add(category, code, handler);
}

void DiscreteSessionServerPeerBase::RemoveCommandHandler(uint8_t category, int16_t code,
                                                         const ServerPeerCommandHandler& handler) {
    _commandHandlerTable.Remove(category, code, handler);
}

// Drops unacknowledged commands and handlers, but leaves the state and the peer below as they are.
void DiscreteSessionServerPeerBase::Dispose() {
    _waitingAckCommands.clear();
    _commandHandlerTable.Clear();
}

// Setting Reconnecting again while already in it tells nobody a second time.
void DiscreteSessionServerPeerBase::SetState(SessionState state) {
    if (state == SessionState::Reconnecting && _sessionState != state) {
        // The state is written only after the callback, so a change made inside it can be
        // recognised. If the callback stops the session, Stopping stays and is not overwritten by
        // Reconnecting.
        const SessionState before = _sessionState;
        OnSessionReconnecting();
        if (_sessionState != before) return;  // whoever heard of it has ended the session
    }
    _sessionState = state;
}

void DiscreteSessionServerPeerBase::SetSessionPeer(std::shared_ptr<IServerPeer> peer) {
    using Self = DiscreteSessionServerPeerBase;
    // Must be set before the registrations below, which go through this member.
    _serverPeer = std::move(peer);
    const auto handle = [this](int16_t code, auto handler) {
        _serverPeer->AddCommandHandler(_category, code, {this, handler});
    };
    handle(StartSessionResponseCmdHelper::Code, &Self::OnStartSessionResponse);
    handle(ResumeSessionResponseCmdHelper::Code, &Self::OnResumeSessionResponse);
    handle(AcknowledgementCmdHelper::Code, &Self::OnAcknowledgement);
    handle(ExternalCommandCmdHelper::Code, &Self::OnExternalCommand);
    handle(StopSessionCode, &Self::OnStopSession);
}

// Sends at once when Connected. In the other states that are not refused, the command is queued
// and a connection is asked for.
SendResult DiscreteSessionServerPeerBase::SendCommand(uint8_t category, int16_t code, std::optional<Params> parameters,
                                                      bool encrypted) {
    if (_sessionState == SessionState::Disconnected || _sessionState == SessionState::Stopping)
        return SendResult::Disconnected;
    // The number is used up even if sending fails, so numbers can have gaps but are not given
    // twice.
    const int64_t number = ++_currentOutgoingCommandSN;
    Command command{{number, category, code, std::move(parameters)}, encrypted};

    if (_sessionState == SessionState::Connected) {
        const auto result = _serverPeer->SendCommand(_category, ExternalCommandCmdHelper::Code,
                                                     command.Content.CreatePayload(), encrypted);
        // A failed command is not queued: the caller hears Failed, and a later resume won't send
        // it behind its back.
        if (!IsSuccessful(result)) return SendResult::Failed;
        _waitingAckCommands.push_back(std::move(command));
        return result;
    }

    // Queued before Reconnect, so that whatever Reconnect sets off already finds the command
    // waiting.
    _waitingAckCommands.push_back(std::move(command));
    if (!Reconnect()) {
        // Searched by number, because code run by Reconnect may have changed the queue and this
        // command need not be its last.
        std::erase_if(_waitingAckCommands, [number](const Command& waiting) { return waiting.Content.SN == number; });
        return SendResult::Disconnected;
    }
    SetState(SessionState::Reconnecting);
    return SendResult::SucceededAsync;
}

void DiscreteSessionServerPeerBase::OnConnected() {
    switch (_sessionState) {
        case SessionState::Connecting:
        case SessionState::Starting: return StartSession();
        case SessionState::Reconnecting:
        case SessionState::Resuming:
            // A command that was sent too early can turn the first connection into a reconnection.
            return _sessionKey.IsEmpty() ? StartSession() : ResumeSession();
        default:
            // A connection that comes up in a state not awaiting one, such as Stopping, is
            // dropped; the state stays.
            _logger.Warn("[DiscreteSessionServerPeerBase.OnConnected] Wrong state :{0}", _sessionState);
            DisconnectSessionPeer();
    }
}

void DiscreteSessionServerPeerBase::StartSession() {
    // Written before the send, so that a change made during the send, or by Close after a failed
    // one, is not overwritten.
    _sessionState = SessionState::Starting;
    const StartSessionRequestCmdHelper request{_mode, PauseTimeout, ConnectInfo};
    if (!IsSuccessful(_serverPeer->SendCommand(_category, request.Code, request.CreatePayload(), true))) Close();
}

void DiscreteSessionServerPeerBase::ResumeSession() {
    _sessionState = SessionState::Resuming;
    // Carries the number of the last command received from the server, the counterpart of
    // LastReceived in the answer.
    const ResumeSessionRequestCmdHelper request{_credentialKey, _sessionKey, _lastCommandSNFromServer};
    if (!IsSuccessful(_serverPeer->SendCommand(_category, request.Code, request.CreatePayload(), true))) Close();
}

// Stopping is set before disconnecting, so an OnDisconnected that arrives during the call keeps
// the last word. From here on SendCommand refuses and late handshake answers are ignored.
void DiscreteSessionServerPeerBase::Close() {
    _sessionState = SessionState::Stopping;
    DisconnectSessionPeer();
}

// Doesn't insist on Starting, because a SendCommand during the handshake may have moved the state
// to Reconnecting meanwhile.
void DiscreteSessionServerPeerBase::OnStartSessionResponse(IServerPeer&, const Params& parameters) {
    if (_sessionState == SessionState::Disconnected) return DisconnectSessionPeer();
    if (_sessionState == SessionState::Stopping) return;  // the stop was sent before this answer came
    const auto answer = StartSessionResponseCmdHelper::ParsePayload(parameters);
    if (!answer) {
        _logger.Warn(
            "[DiscreteSessionServerPeerBase.OnStartSessionResponse] Failed to start session, received unknown parameters. Disconnecting");
        OnUnhandledCommand(_category, StartSessionResponseCmdHelper::Code, parameters);
        return Close();
    }
    _credentialKey = answer->CredentialKey;
    _sessionKey = answer->SessionKey;
    if (!answer->IsAccepted) {
        _logger.Warn(
            "[DiscreteSessionServerPeerBase.OnStartSessionResponse] Failed to start session, rejected by GamePlay or some data wrong.");
        return Close();
    }
    _sessionState = SessionState::Connected;
    // Numbers begin at 1, so 0 acknowledges none of them and the whole queue goes out. This
    // happens before OnSessionStarted, so that commands sent from that callback follow the older
    // ones, and a pending stop comes last.
    SendWaitingCommands(0);
    OnSessionStarted();
    SendPendingStop();
}

void DiscreteSessionServerPeerBase::OnResumeSessionResponse(IServerPeer&, const Params& parameters) {
    if (_sessionState == SessionState::Disconnected) return DisconnectSessionPeer();
    if (_sessionState == SessionState::Stopping) return;  // the stop was sent before this answer came
    const auto answer = ResumeSessionResponseCmdHelper::ParsePayload(parameters);
    if (!answer) {
        _logger.Warn(
            "[DiscreteSessionServerPeerBase.OnResumeSessionResponse] Failed to resume session, received unknown parameters. Disconnecting.");
        OnUnhandledCommand(_category, ResumeSessionResponseCmdHelper::Code, parameters);
        return Close();
    }
    if (!answer->IsAccepted) {
        _logger.Warn(
            "[DiscreteSessionServerPeerBase.OnResumeSessionResponse] Failed to resume session, rejected by GamePlay or some data wrong.");
        return Close();
    }
    // Only the session key is renewed; the credential key from the start is used for later resumes
    // too.
    _sessionKey = answer->SessionKey;
    _sessionState = SessionState::Connected;
    // With 4, 5 and 6 waiting and 5 as LastReceived, 4 and 5 are dropped and 6 is sent again under
    // its old number.
    SendWaitingCommands(answer->LastReceived);
    OnSessionResumed();
    SendPendingStop();
}

void DiscreteSessionServerPeerBase::SendWaitingCommands(int64_t acknowledged) {
    DropAcknowledged(acknowledged);
    // Sending doesn't remove a command; it stays queued until its number is acknowledged, and so
    // is there for the next resume.
    for (const Command& command : _waitingAckCommands)
        _serverPeer->SendCommand(_category, ExternalCommandCmdHelper::Code, command.Content.CreatePayload(),
                                 command.Encrypted);
}

void DiscreteSessionServerPeerBase::SendPendingStop() {
    // The flag is cleared before StopSession runs, because StopSession sets it again when its send
    // fails.
    if (std::exchange(_isPendingStopSession, false)) StopSession();
}

void DiscreteSessionServerPeerBase::OnExternalCommand(IServerPeer&, const Params& parameters) {
    auto command = ExternalCommandCmdHelper::ParsePayload(parameters);
    if (!command) return OnUnhandledCommand(_category, ExternalCommandCmdHelper::Code, parameters);
    // Number and acknowledgement are dealt with before the dispatch, since a handler may stop the
    // session.
    _lastCommandSNFromServer = command->SN;
    AckCommand();
    // Moves only the parameters out, so category and code can still be read below. Missing
    // parameters become an empty set.
    const Params content = std::move(command->CommandParams).value_or(Params());
    if (!_commandHandlerTable.Dispatch(*this, command->SubsystemCategory, command->CommandCode, content, _logger))
        OnUnhandledCommand(command->SubsystemCategory, command->CommandCode, content);
}

void DiscreteSessionServerPeerBase::AckCommand() {
    if (_sessionState == SessionState::Disconnected || _sessionState == SessionState::Stopping) return;
    // Acknowledges after the 5th, 10th, 15th command and so on; the one number sent covers those
    // before it. The counter runs on across reconnections.
    if (++_ackCommandCounter % CommandCountPerAck != 0) return;
    const AcknowledgementCmdHelper acknowledgement{_lastCommandSNFromServer};
    _serverPeer->SendCommand(_category, acknowledgement.Code, acknowledgement.CreatePayload(), false);
}

void DiscreteSessionServerPeerBase::OnAcknowledgement(IServerPeer&, const Params& parameters) {
    const auto acknowledgement = AcknowledgementCmdHelper::ParsePayload(parameters);
    if (!acknowledgement) return OnUnhandledCommand(_category, AcknowledgementCmdHelper::Code, parameters);
    DropAcknowledged(acknowledgement->SN);
}

// Stops at the first number not covered, which relies on the queue being in the order in which
// SendCommand gave the numbers.
void DiscreteSessionServerPeerBase::DropAcknowledged(int64_t acknowledged) {
    while (!_waitingAckCommands.empty() && IsAcknowledged(_waitingAckCommands.front().Content.SN, acknowledged))
        _waitingAckCommands.pop_front();
}

void DiscreteSessionServerPeerBase::StopSession() {
    if (IsSuccessful(_serverPeer->SendCommand(_category, StopSessionCode, std::nullopt, false))) {
        _sessionState = SessionState::Stopping;
        return;
    }
    switch (_sessionState) {
        case SessionState::Connected:
        case SessionState::Reconnecting:
        case SessionState::Resuming:
            // The server must hear of it, so it waits for the connection; nobody is told of a reconnection.
            if (_sessionState == SessionState::Connected) _sessionState = SessionState::Reconnecting;
            // Set before Reconnect, so that a session taken up again during the call already finds
            // the stop pending.
            _isPendingStopSession = true;
            Reconnect();
            return;
        // Without an established session, as in Connecting or Starting, a stop that can't be sent
        // simply ends it locally.
        default: _sessionState = SessionState::Disconnected; DisconnectSessionPeer();
    }
}

void DiscreteSessionServerPeerBase::OnStopSession(IServerPeer&, const Params&) { Close(); }

}  // namespace Tavro::Framework
