/*
 * Turns accepted links into connections and drives them from Service, which reads, dispatches and
 * removes within a budget. A connection starts as New, becomes Connected by a valid hello, may
 * pass through Leaving while its goodbye travels, and is erased once Ended. Operations count only
 * after the hello and the key exchange, in that order. Disconnect and Drop remove nothing
 * themselves, so callbacks may use them in the middle of a pass.
 */
#include "net/realtime/server_end.h"

#include <algorithm>
#include <stdexcept>

#include "foundation/clock.h"
#include "foundation/error_text.h"
#include "foundation/log.h"
#include "net/realtime/enet_link.h"
#include "net/realtime/messages.h"
#include "net/realtime/packet_channel.h"
#include "net/realtime/stream_link.h"

namespace Tavro::Framework {

using namespace Foundation;

namespace {

constexpr auto LongestFarewell = std::chrono::seconds(5), LongestHandshake = std::chrono::seconds(5);
constexpr size_t MostBacklogOfStranger = 256 * 1024;
/// So much is handled in one Service, of one connection and of all: a flood must not hold up what else the server has
/// to do. A packet counts with its bytes, a share for the work that every one makes, and the time that this one took.
constexpr size_t BudgetOfConnection = 32 * 1024, BudgetOfAll = 256 * 1024, CostOfPacket = 1024, CostOfMs = 8 * 1024;

// Shared with the callbacks, which may hold it after Service has released its channel. The phase
// guards against that: in Ended, neither SendEvent nor Disconnect touches the channel.
class Connection final : public ServerConnection {
public:
    Connection(std::unique_ptr<Link> link, const ServerEndSettings& settings)
        : _channel(std::make_unique<PacketChannel>(
              std::move(link), settings.DisconnectTimeout,
              settings.LargestRequest > 0 ? settings.LargestRequest : PacketChannel::MaxRequestSize)),
          _isAdmitted(settings.AdmissionTimeout == 0) {}

    const std::string& ApplicationName() const override { return _applicationName; }

    // False as well when the encoding yields no message.
    bool SendEvent(uint8_t code, const Params& parameters) override {
        if (_phase != Phase::Connected) return false;
        const auto message = EncodeMessage({MessageKind::Event, code, parameters});
        return message && _channel->SendMessage(*message);
    }

    // Only the first call counts, so its reason stands. The connection stays to let the goodbye
    // arrive; Serve drops it at the latest on the first pass after the farewell's end.
    void Disconnect(StatusCode reason) override {
        if (_phase != Phase::New && _phase != Phase::Connected) return;
        _channel->Send(PacketKind::Goodbye, EncodeStatus(reason));
        _phase = Phase::Leaving;
        _farewellEnd = Clock::Current().Monotonic() + LongestFarewell;
    }

    // Only marks the end. The channel lives until Service erases the connection, since Serve still
    // uses it after a callback has called this.
    void Drop() override { _phase = Phase::Ended; }
    void Admit() override { _isAdmitted = true; }

private:
    friend class ServerEndOverLinks;

    /// Leaving: the goodbye is on its way, and nothing the client says counts any more.
    enum class Phase { New, Connected, Leaving, Ended };

    std::unique_ptr<PacketChannel> _channel;
    bool _isAdmitted;
    // The limits for the handshake and for admission both count from here; no traffic moves it.
    const Clock::Duration _start = Clock::Current().Monotonic();
    Phase _phase = Phase::New;
    // Set by Greet and cleared when the end is reported, so OnDisconnect comes at most once, and
    // only for a client that was greeted.
    bool _isKnown = false;  // to the listener
    Clock::Duration _farewellEnd{};
    std::string _applicationName;
};

class ServerEndOverLinks final : public ServerEnd {
public:
    ServerEndOverLinks(const ServerEndSettings& settings, std::unique_ptr<LinkAcceptor> acceptor)
        : _settings(settings), _acceptor(std::move(acceptor)) {}

    // Asked of the acceptor, as the setting may be 0 while the port in use isn't.
    uint16_t Port() const override { return _acceptor->Port(); }

    void Service() override {
        _acceptor->Pump();
        while (auto link = _acceptor->Accept())
            _connections.push_back(std::make_shared<Connection>(std::move(link), _settings));
        // Whoever found the budget used up is first next time.
        size_t budget = BudgetOfAll, served = 0;
        // If eight connections use up their 32 KiB each, the 256 KiB are gone. The ninth is still
        // pumped and checked against its limits, but none of its packets are taken; `served` stays
        // 8, and the rotation puts the ninth first.
        for (const auto& connection : _connections) {
            served += budget > 0;
            budget -= std::min(budget, Serve(connection, std::min(budget, BudgetOfConnection)));
        }
        std::ranges::rotate(_connections, _connections.begin() + static_cast<ptrdiff_t>(served));
        // Erasing has to wait for the rotation, because `served` is a position in the full list.
        std::erase_if(_connections, [](const auto& connection) {
            const bool hasEnded = connection->_phase == Phase::Ended;
            if (hasEnded) connection->_channel.reset();  // others may keep the connection, but not its link
            return hasEnded;
        });
    }

private:
    using Phase = Connection::Phase;

    /// What it has used of the budget.
    size_t Serve(const std::shared_ptr<Connection>& connection, size_t budget) {
        PacketChannel& channel = *connection->_channel;
        channel.Pump();
        size_t used = 0;
        // Checked before each packet, as handling the last one may have ended the connection. A
        // packet is handled whole, so the last one can exceed the budget; Service caps what it
        // subtracts.
        while (used < budget && (connection->_phase == Phase::New || connection->_phase == Phase::Connected)) {
            const auto packet = channel.Receive();
            if (!packet) break;
            const auto start = Clock::Current().Monotonic();
            try {
                // Whatever Take throws costs this connection only, and the others are still
                // served.
                if (!Take(connection, *packet)) connection->Drop();
            } catch (...) {
                ShareLogger::Instance().Error("A client's message can't be handled: {0}", ErrorText());
                connection->Drop();
            }
            const std::chrono::duration<double, std::milli> time = Clock::Current().Monotonic() - start;
            // A packet of 500 bytes that took 2 ms counts 500 + 1024 + 16384 = 17908. A second one
            // like it is still taken, and at 35816 the connection's turn is over.
            used += packet->Content.size() + CostOfPacket + static_cast<size_t>(time.count() * CostOfMs);
        }
        if (connection->_phase == Phase::Leaving) {
            // What it still says is read, so that its link sees that the goodbye has arrived.
            while (channel.Receive()) {
            }
            if (Clock::Current().Monotonic() > connection->_farewellEnd) connection->Drop();
        }
        if (IsUnwelcome(*connection)) connection->Drop();
        const auto end = used < budget ? channel.End() : std::nullopt;  // what came before the end still counts
        if (end == StatusCode::TimeoutDisconnect) {
            // Does nothing when the connection is already Leaving; then the farewell's limit ends
            // it.
            connection->Disconnect(*end);  // a device that only slept reads it when it wakes
        } else if (end) {
            connection->Drop();
        }
        const bool isOver = connection->_phase == Phase::Leaving || connection->_phase == Phase::Ended;
        // Every way out passes here, so an end that was caused outside Serve is reported on the
        // next pass. Leaving is enough: the listener hears of it before the link is gone.
        if (isOver && std::exchange(connection->_isKnown, false) && OnDisconnect) OnDisconnect(connection);
        return used;
    }

    /// Pings keep a link alive, but not its place; nor does a client that doesn't read.
    bool IsUnwelcome(const Connection& connection) const {
        // With an AdmissionTimeout of 0 the connection starts out admitted, so the second test
        // can't apply and the larger backlog holds from the beginning.
        const auto age = Clock::Current().Monotonic() - connection._start;
        if (!connection._channel->IsSealed() && age > LongestHandshake) return true;
        if (!connection._isAdmitted && age > std::chrono::milliseconds(_settings.AdmissionTimeout)) return true;
        return connection._channel->Backlog() >
               (connection._isAdmitted ? _settings.LargestBacklog : MostBacklogOfStranger);
    }

    /// False for a packet that no client of ours sends.
    bool Take(const std::shared_ptr<Connection>& connection, const PacketChannel::Packet& packet) {
        if (packet.Kind == PacketKind::Goodbye) {
            connection->Drop();
            return true;
        }
        // Each stage takes one kind of packet: a hello, then a key request until the channel is
        // sealed, then messages. False makes Serve drop the connection, so a second hello ends it
        // too.
        if (connection->_phase == Phase::New)
            return packet.Kind == PacketKind::Hello && Greet(connection, packet.Content);
        if (!connection->_channel->IsSealed())
            return packet.Kind == PacketKind::KeyRequest && AnswerKeys(*connection, packet.Content);
        if (packet.Kind != PacketKind::Message) return false;
        const auto message = DecodeMessage(packet.Content);
        // Clients may send operations only; even a well-formed event is refused.
        if (!message || message->Kind != MessageKind::Operation) return false;
        if (OnOperation) OnOperation(connection, message->Code, message->Parameters);
        return true;
    }

    bool Greet(const std::shared_ptr<Connection>& connection, const Bytes& content) {
        auto hello = DecodeHello(content);
        if (!hello) return false;
        if (hello->Version != ProtocolVersion) {
            // True although the client is turned away: false would drop it at once, before it
            // could read the reason.
            connection->Disconnect(StatusCode::DisconnectByServerLogic);
            return true;
        }
        connection->_applicationName = std::move(hello->ApplicationName);
        // Set before OnConnect, so that a listener may disconnect the client right there and
        // OnDisconnect still follows.
        connection->_phase = Phase::Connected;
        connection->_isKnown = true;
        connection->_channel->Send(PacketKind::Welcome);
        if (OnConnect) OnConnect(connection);
        return true;
    }

    bool AnswerKeys(Connection& connection, const Bytes& content) {
        KeyExchange::PublicPart clientPart;
        if (content.size() != clientPart.size()) return false;
        std::ranges::copy(content, clientPart.begin());
        // The hello is encoded anew from what Greet accepted. The client's check succeeds only if
        // this gives the same bytes as its own hello.
        const KeyExchange exchange(EncodeHello({ProtocolVersion, connection._applicationName}));
        auto answer = exchange.Answer(clientPart, _settings.SigningKey);
        if (!answer) return false;
        // Goes out before the channel is sealed: the client needs this answer to work out its
        // keys, so it must be readable without them.
        connection._channel->Send(PacketKind::KeyAnswer, EncodeKeyAnswer({exchange.Part(), answer->first}));
        connection._channel->Seal(std::move(answer->second));
        return true;
    }

    const ServerEndSettings _settings;
    const std::unique_ptr<LinkAcceptor> _acceptor;
    std::vector<std::shared_ptr<Connection>> _connections;
};

}  // namespace

std::unique_ptr<ServerEnd> ServerEnd::Listen(ServerEndSettings settings) {
    auto acceptor = settings.Kind == Transport::Udp
                        ? ListenForEnetLinks(settings.Address, settings.Port, settings.DisconnectTimeout)
                        : ListenForStreamLinks({settings.Kind, settings.Address, settings.Port, settings.Certificate,
                                                settings.CertificateKey});
    return std::make_unique<ServerEndOverLinks>(settings, std::move(acceptor));
}

}  // namespace Tavro::Framework
