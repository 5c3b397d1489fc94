/*
 * Turns single commands into operations of a real-time client, and the client's events back into
 * commands. Outgoing commands are packed by BaseProtocolHelper and sent only while connected.
 * Update pumps the client, which calls back into the On methods: events go through the handler
 * table and, if nobody takes them, to the owner, while status changes are reduced to connected and
 * disconnected. The owner hears of a connection only after the attempt at encryption has succeeded
 * or failed.
 */
#include "net/session/c2s_server_peer.h"

#include <atomic>
#include <stdexcept>

#include "foundation/collection_extension.h"

namespace Tavro::Framework {

using namespace Foundation;

namespace {

constexpr int32_t DefaultDisconnectTimeout = 30000;
constexpr int32_t ResendAllowance = 10;

// The counter is shared by all peers and atomic, so names stay distinct even when peers are made
// on several threads.
std::string NextName() {
    static std::atomic<int> count = 0;
    return "C2SServerPeer:" + std::to_string(++count);
}

std::string_view Scheme(Transport transport) {
    switch (transport) {
        case Transport::WebSocket: return "ws://";
        case Transport::SecureWebSocket: return "wss://";
        default: return "";
    }
}

}  // namespace

// Moves the parameters out, so the helper is used up. Absent parameters still take entry 1, as
// null, because ParsePayload insists on two entries: code 7 without parameters travels as {0: 7,
// 1: null}.
Params BaseProtocolHelper::CreatePayload() && {
    return {{0, Code}, {1, Parameters ? Value(std::move(*Parameters)) : Value()}};
}

std::optional<BaseProtocolHelper> BaseProtocolHelper::ParsePayload(const Params& payload) {
    BaseProtocolHelper command;
    if (payload.size() != 2 || !TryGetAndCastValue(payload, 0, command.Code)) return std::nullopt;
    const Value* parameters = payload.Find(1);
    if (!parameters) return std::nullopt;
    if (const Params* present = parameters->Get<Params>()) {
        // Copied, not moved: OnEvent still passes the original payload on when no handler takes
        // the command.
        command.Parameters = *present;
    } else if (!parameters->IsNull()) {
        // Null means a command without parameters; a value of another type means that this is no
        // command at all.
        return std::nullopt;
    }
    return command;
}

// The client is made last, in the order of the fields, because it receives this peer as its
// listener: the callbacks, logger and handler table must exist before it can report. It is also
// destroyed before them.
C2SServerPeer::C2SServerPeer(Transport protocolType, Callbacks callbacks, ILogger* logger, int32_t disconnectTimeout,
                             const ClientFactory& clientFactory)
    : _toStringCache(NextName()),
      _protocolType(protocolType),
      _callbacks(std::move(callbacks)),
      _logger(logger ? *logger : NullLogger::Default()),
      _corvanPeer((clientFactory ? clientFactory : DefaultClientFactory())(this, protocolType)) {
    _corvanPeer->SetDisconnectTimeout(disconnectTimeout > 0 ? disconnectTimeout : DefaultDisconnectTimeout);
    _corvanPeer->SetResendAllowance(ResendAllowance);
}

bool C2SServerPeer::Connect(std::string_view serverAddress, std::string_view applicationName) {
    std::string address(serverAddress);
    const auto scheme = Scheme(_protocolType);
    // The scheme is added only if the address doesn't contain it yet.
    if (address.find(scheme) == std::string::npos) address.insert(0, scheme);
    return _corvanPeer->Connect(address, applicationName);
}

bool C2SServerPeer::Update() {
    // Tests the state before pumping, so the call during which the connection ends still returns
    // true and the next one returns false.
    if (PeerState() == ClientState::Disconnected) return false;
    _corvanPeer->Service();
    return true;
}

void C2SServerPeer::Disconnect() { _corvanPeer->Disconnect(); }

void C2SServerPeer::ForceDisconnect() {
    // A client that is already disconnecting is left to finish through Update.
    if (PeerState() == ClientState::Disconnecting || PeerState() == ClientState::Disconnected) return;
    _corvanPeer->Disconnect();
    // One more pump gives the client a chance to carry out the disconnect and report it.
    _corvanPeer->Service();
}

SendResult C2SServerPeer::SendCommand(uint8_t category, int16_t code, std::optional<Params> parameters,
                                      bool encrypted) {
    if (PeerState() != ClientState::Connected) return SendResult::Disconnected;
    // A command meant to be encrypted is refused rather than sent in the clear.
    if (encrypted && !_corvanPeer->IsEncryptionAvailable()) return SendResult::EncryptionNotSupported;
    const auto payload = BaseProtocolHelper{code, std::move(parameters)}.CreatePayload();
    const bool accepted = _corvanPeer->SendOperation(category, payload, encrypted);
    // SucceededAsync means only that the client accepted the command, not that the server received
    // it.
    return accepted ? SendResult::SucceededAsync : SendResult::Failed;
}

void C2SServerPeer::AddCommandHandler(uint8_t category, int16_t code, const ServerPeerCommandHandler& handler) {
    if (!handler) return _logger.Warn("[C2SServerPeer.AddCommandHandler] Invalid handler.");
    _commandHandlerTable.Add(category, code, handler);
}

void C2SServerPeer::RemoveCommandHandler(uint8_t category, int16_t code, const ServerPeerCommandHandler& handler) {
    if (!handler) return _logger.Warn("[C2SServerPeer.RemoveCommandHandler] Invalid handler.");
    _commandHandlerTable.Remove(category, code, handler);
}

void C2SServerPeer::OnDebug(LogLevel level, std::string_view message) {
    // The client's errors are logged as warnings, and messages at level Off are dropped.
    if (level == LogLevel::Error) level = LogLevel::Warn;
    if (level != LogLevel::Off) _logger.Log(level, "[C2SServerPeer.DebugReturn] {0}", message);
}

void C2SServerPeer::OnStatusChanged(StatusCode status) {
    switch (status) {
        case StatusCode::Connect:
            // If the encryption gets under way, the owner isn't told yet: EncryptionEstablished or
            // EncryptionFailedToEstablish does that later. If it can't start, no such status is
            // awaited, so the connection is reported at once and used without it.
            if (_corvanPeer->StartEncryption()) return;
            _logger.Warn("[C2SServerPeer.OnStatusChanged] Failed to initialize the encryption.");
            return _callbacks.Connected.Notify(*this);
        case StatusCode::EncryptionFailedToEstablish:
            _logger.Warn("[C2SServerPeer.OnStatusChanged] Failed to establish the encryption.");
            return _callbacks.Connected.Notify(*this);
        case StatusCode::EncryptionEstablished: return _callbacks.Connected.Notify(*this);
        case StatusCode::ExceptionOnConnect:
        case StatusCode::Disconnect:
        case StatusCode::TimeoutDisconnect:
        case StatusCode::DisconnectByServer:
        case StatusCode::DisconnectByServerUserLimit:
        case StatusCode::DisconnectByServerLogic: return _callbacks.Disconnected.Notify(*this, status);
        default: return;  // a link that is really lost ends in one of the above
    }
}

void C2SServerPeer::OnEvent(uint8_t code, const Params& parameters) {
    // The event's code is the command's category. Handlers get empty parameters where the command
    // had none.
    auto command = BaseProtocolHelper::ParsePayload(parameters);
    const bool handled =
        command && _commandHandlerTable.Dispatch(*this, code, command->Code,
                                                 std::move(command->Parameters).value_or(Params()), _logger);
    if (!handled) _callbacks.UnhandledEvent.Notify(*this, code, parameters);
}

void C2SServerPeer::OnOperationResponse(uint8_t code, const Params& parameters) {
    // Responses don't pass through the handler table: they go straight to the owner.
    _callbacks.UnhandledResponse.Notify(*this, code, parameters);
}

}  // namespace Tavro::Framework
