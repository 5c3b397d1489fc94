/*
 * Connects a client to a server and carries the connection on from one Service call to the next.
 * Connect starts a host lookup and Disconnect sets a state; Service does the rest: it opens the
 * link, says hello, reads packets and reports to the listener. A connection goes through
 * Connecting, InitializingApplication and Connected, and StartEncryption then asks for keys.
 * Whatever ends it passes through End, which clears the connection's state before its final
 * report.
 */
#include "net/realtime/realtime_client.h"

#include <algorithm>
#include <optional>

#include "foundation/clock.h"
#include "foundation/error_text.h"
#include "foundation/format.h"
#include "foundation/text.h"
#include "net/realtime/enet_link.h"
#include "net/realtime/host_lookup.h"
#include "net/realtime/messages.h"
#include "net/realtime/packet_channel.h"
#include "net/realtime/stream_link.h"

namespace Tavro::Framework {

using namespace Foundation;

namespace {

struct HostAndPort {
    std::string Host;
    uint16_t Port = 0;
};

/// Reads "host:port" and "[::1]:port", with or without a scheme before and a path behind.
std::optional<HostAndPort> ParseAddress(std::string_view address) {
    if (const auto scheme = address.find("://"); scheme != std::string_view::npos) address.remove_prefix(scheme + 3);
    address = address.substr(0, address.find('/'));
    // The last colon, because an IPv6 host has colons of its own.
    const auto colon = address.rfind(':');
    int32_t port = 0;
    if (colon == std::string_view::npos || !ParseNumber(address.substr(colon + 1), port) || port < 1 || port > 65535)
        return std::nullopt;
    auto host = address.substr(0, colon);
    if (host.starts_with('[') && host.ends_with(']')) host = host.substr(1, host.size() - 2);
    if (host.empty()) return std::nullopt;
    return HostAndPort{std::string(host), static_cast<uint16_t>(port)};
}

class RealtimeClient final : public IRealtimeClient, public std::enable_shared_from_this<RealtimeClient> {
public:
    RealtimeClient(Ref<IRealtimeListener> listener, Transport transport, std::shared_ptr<const ServerTrust> trust)
        : _listener(listener), _transport(transport), _trust(std::move(trust)) {}

    void SetDisconnectTimeout(int32_t milliseconds) override { _timeout = milliseconds; }
    void SetResendAllowance(int32_t count) override { _resendAllowance = count; }
    ClientState State() const override { return _state; }

    bool Connect(std::string_view address, std::string_view applicationName) override {
        if (_state != ClientState::Disconnected) return false;
        auto target = ParseAddress(address);
        if (!target) {
            Report(LogLevel::Error, Format("Not an address to connect to: {0}", address));
            return false;
        }
        _target = std::move(*target);
        _applicationName = applicationName;
        _lookup.emplace(_target.Host, _transport == Transport::Udp);
        // Lookup, link, hello and keys share this one limit: with the default of 30000 ms they
        // have 20000.
        _attemptEnd = Clock::Current().Monotonic() + std::chrono::milliseconds(_timeout) * 2 / 3;
        _state = ClientState::Connecting;
        return true;
    }

    void Disconnect() override {
        // Only marks the end, so a listener may call this in the middle of a report; the next
        // Service says goodbye and reports.
        if (_state != ClientState::Disconnected) _state = ClientState::Disconnecting;
    }

    bool StartEncryption() override {
        // The exchange stays until End, so a second request on the same connection is refused,
        // even after a failed answer.
        if (_state != ClientState::Connected || _exchange) return false;
        _exchange = std::make_unique<KeyExchange>(EncodeHello({ProtocolVersion, _applicationName}));
        // The request must go out before Hold, which would keep it back too and leave the server
        // with nothing to answer.
        _channel->Send(PacketKind::KeyRequest, _exchange->Part());
        _channel->Hold();
        return true;
    }
    bool IsEncryptionAvailable() const override { return _channel && _channel->IsSealed(); }

    bool SendOperation(uint8_t code, const Params& parameters, bool encrypt) override {
        // Between StartEncryption and the key answer, an operation without `encrypt` is taken and
        // waits in the channel; one with it is refused without a report.
        if (_state != ClientState::Connected || (encrypt && !IsEncryptionAvailable())) return false;
        const auto message = EncodeMessage({MessageKind::Operation, code, parameters});
        if (message && message->size() <= PacketChannel::MaxRequestSize && _channel->SendMessage(*message)) return true;
        Report(LogLevel::Error, Format("Operation {0} holds what can't be sent.", code));
        return false;
    }

    /// Any call of the listener may service, disconnect, connect or release this client: nothing is kept across one.
    void Service() override {
        // Keeps this object alive when the listener lets go of the last other reference.
        const auto self = shared_from_this();
        if (_state == ClientState::Disconnecting) return SayGoodbye();
        if (_lookup) OpenLink();
        if (_channel) _channel->Pump();
        if (_state == ClientState::Connecting && _channel && _channel->IsOpen()) SayHello();
        // Reads the state and the channel anew each time, as Take may have ended the connection or
        // the listener begun another. The local copy keeps the channel alive when End drops it
        // during Take.
        while (const auto channel = _state == ClientState::Disconnecting ? nullptr : _channel) {
            const auto packet = channel->Receive();
            if (!packet) break;
            Take(*packet);
        }
        if (_state == ClientState::Disconnected || _state == ClientState::Disconnecting) return;
        // Asked once the queue is empty, so that packets which came before the link ended are
        // still delivered.
        if (const auto end = _channel ? _channel->End() : std::nullopt) return End(*end);
        // Counts for a connected client as well: one that has no keys by then is ended.
        if (!IsEncryptionAvailable() && Clock::Current().Monotonic() > _attemptEnd) End(StatusCode::TimeoutDisconnect);
    }

private:
    void Report(LogLevel level, const std::string& message) {
        if (_listener) _listener->OnDebug(level, message);
    }
    void Report(StatusCode status) {
        if (_listener) _listener->OnStatusChanged(status);
    }

    void OpenLink() {
        const auto addresses = _lookup->Result();
        if (!addresses) return;
        _lookup.reset();
        try {
            if (addresses->empty()) throw std::runtime_error("There is no host " + _target.Host);
            const int32_t timeout = std::max(_timeout, 1);
            auto link =
                _transport == Transport::Udp
                    ? OpenEnetLink(addresses->front(), _target.Port, timeout, _resendAllowance)
                    : OpenStreamLink({_transport, *addresses, _target.Port, _target.Host, _trust->TrustedCertificates});
            _channel = std::make_shared<PacketChannel>(std::move(link), timeout);
        } catch (const std::exception&) {
            Report(LogLevel::Error, ErrorText());
            End(StatusCode::ExceptionOnConnect);
        }
    }

    void SayHello() {
        _state = ClientState::InitializingApplication;
        _channel->Send(PacketKind::Hello, EncodeHello({ProtocolVersion, _applicationName}));
    }

    void SayGoodbye() {
        if (_channel) {
            // The goodbye gets past Hold, and the one Pump after it is its chance to leave, since
            // End drops the channel.
            _channel->Send(PacketKind::Goodbye, EncodeStatus(StatusCode::Disconnect));
            _channel->Pump();
        }
        End(StatusCode::Disconnect);
    }

    /// The one report that ends a connection.
    void End(StatusCode status) {
        const bool neverStood = _state == ClientState::Connecting || _state == ClientState::InitializingApplication;
        // Before the welcome, any reason but a time-out counts as a failed connect:
        // ExceptionOnReceive becomes ExceptionOnConnect here and skips the next step.
        if (neverStood && status != StatusCode::TimeoutDisconnect) status = StatusCode::ExceptionOnConnect;
        if (status == StatusCode::ExceptionOnReceive) {
            Report(LogLevel::Error, "The server sent a packet that can't be read or isn't its own.");
            status = StatusCode::Disconnect;
        }
        // All is cleared before the report, because the listener may call Connect from it;
        // clearing afterwards would wipe out the new attempt.
        _channel.reset();
        _lookup.reset();
        _exchange.reset();
        _state = ClientState::Disconnected;
        Report(status);
    }

    void Take(const PacketChannel::Packet& packet) {
        // A return means that the packet is dealt with. Each break leads to the End below, as for
        // a second Welcome or a key answer that nobody asked for.
        switch (packet.Kind) {
            case PacketKind::Welcome:
                if (_state != ClientState::InitializingApplication) break;
                _state = ClientState::Connected;
                return Report(StatusCode::Connect);
            case PacketKind::KeyAnswer:
                if (!_exchange || IsEncryptionAvailable()) break;
                return TakeKeyAnswer(packet.Content);
            case PacketKind::Message:
                if (const auto message = DecodeMessage(packet.Content)) return Dispatch(*message);
                // It is sealed, so it is the server's own: a new connection would only bring it again.
                return Report(LogLevel::Error, "The server sent a message that can't be read. It is dropped.");
            case PacketKind::Goodbye: return End(DecodeStatus(packet.Content).value_or(StatusCode::DisconnectByServer));
            default: break;
        }
        End(StatusCode::ExceptionOnReceive);
    }

    void TakeKeyAnswer(const Bytes& content) {
        const auto answer = DecodeKeyAnswer(content);
        auto ciphers = answer ? _exchange->Finish(answer->Part, answer->Signature, _trust->ServerKey) : std::nullopt;
        // The connection stays up with its packets still held; if nothing ends it sooner, Service
        // does so at _attemptEnd.
        if (!ciphers) {
            Report(LogLevel::Error, "The server doesn't own the key that it is known by.");
            return Report(StatusCode::EncryptionFailedToEstablish);
        }
        // Sealing comes first: it sends the operations that waited, and the listener can then send
        // encrypted ones from the report.
        _channel->Seal(std::move(*ciphers));
        Report(StatusCode::EncryptionEstablished);
    }

    void Dispatch(const Message& message) {
        if (!_listener) return;
        if (message.Kind == MessageKind::Event) {
            _listener->OnEvent(message.Code, message.Parameters);
        } else {
            _listener->OnOperationResponse(message.Code, message.Parameters);
        }
    }

    const Ref<IRealtimeListener> _listener;
    const Transport _transport;
    const std::shared_ptr<const ServerTrust> _trust;
    int32_t _timeout = 30000, _resendAllowance = 10;
    ClientState _state = ClientState::Disconnected;
    HostAndPort _target;
    std::string _applicationName;
    std::optional<HostLookup> _lookup;
    Clock::Duration _attemptEnd{};  // by when there must be keys
    std::shared_ptr<PacketChannel> _channel;
    std::unique_ptr<KeyExchange> _exchange;
};

}  // namespace

ClientFactory RealtimeClients(ServerTrust trust) {
    return [trust = std::make_shared<const ServerTrust>(std::move(trust))](Ref<IRealtimeListener> listener,
                                                                           Transport transport) {
        // Service calls shared_from_this, which needs a shared owner, so clients are made this
        // way. They share one trust.
        return std::make_shared<RealtimeClient>(listener, transport, trust);
    };
}

}  // namespace Tavro::Framework
