/*
 * Carries packets over plain TCP or WebSockets with asynchronous operations whose handlers run
 * only while an event loop is run, from Pump or from a Send that finds a write under way. A
 * connection goes from step to step through Continue: connect, greet, open, then read after read
 * into Received, from where the link's Receive takes the packets. Pending handlers share ownership
 * of their connection, so it can outlive its link. A client's link has a loop of its own, while
 * the links of a server share the acceptor's, which the acceptor's Pump runs for them.
 */
#include "net/realtime/stream_link.h"

#include <array>
#include <boost/asio/connect.hpp>
#include <boost/asio/read.hpp>
#include <boost/asio/write.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/websocket/stream.hpp>
#include <deque>

#include "net/realtime/socket_layer.h"

namespace Tavro::Framework {

using Foundation::Bytes;

namespace {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace websocket = beast::websocket;
using asio::ip::tcp;
using Error = boost::system::error_code;

/// What is going on over one socket. It lives as long as an operation on the socket or its link does.
class StreamConnection : public std::enable_shared_from_this<StreamConnection> {
public:
    virtual ~StreamConnection() = default;

    /// The client's way to an open link, and the server's for a socket that was accepted.
    void Connect(const std::vector<tcp::endpoint>& endpoints) {
        // With no endpoints, or when all of them fail, the error ends the link. The connection
        // must already be held by a shared pointer, or shared_from_this throws.
        asio::async_connect(Socket(), endpoints, [self = shared_from_this()](const Error& error, const tcp::endpoint&) {
            self->Continue(error, &StreamConnection::Greet);
        });
    }
    virtual void Greet() { Open(); }
    virtual void Welcome() { Open(); }

    void Send(std::span<const uint8_t> packet) {
        _outgoing.emplace_back(packet.begin(), packet.end());
        Backlog += packet.size();
        // Only one write may be under way at a time. If others wait already, Written starts this
        // one when its turn comes.
        if (_outgoing.size() == 1) WriteFirst();
    }

    /// What was sent still arrives, unless more than the system's buffers hold waits.
    void Close() {
        // Handlers that complete after this see the phase in Continue and start nothing new on the
        // closed socket.
        _phase = Link::Phase::Ended;
        Error ignored;
        Socket().shutdown(tcp::socket::shutdown_send, ignored);
        // Closing with unread data would make the system throw away what it has still to send.
        std::array<uint8_t, Link::MaxPacketSize> rest;
        // Without blocking, read_some reports an error once nothing is left to read, which ends
        // the loop; the count ends it for a peer that keeps sending.
        Socket().non_blocking(true, ignored);
        for (int count = 0; count < Link::MostEventsPerPump && !ignored; ++count)
            Socket().read_some(asio::buffer(rest), ignored);
        Socket().close(ignored);
    }

    Link::Phase CurrentPhase() const { return _phase; }
    bool IsWriting() const { return !_outgoing.empty(); }
    std::deque<Bytes> Received;
    size_t Backlog = 0;

protected:
    virtual tcp::socket& Socket() = 0;
    virtual void ReadNext() = 0;
    virtual void Write(const Bytes& packet) = 0;

    using Step = void (StreamConnection::*)();

    /// The end of each operation: goes on with the next step, or ends the link.
    void Continue(const Error& error, Step next) {
        if (_phase == Link::Phase::Ended) return;
        if (error) {
            _phase = Link::Phase::Ended;
        } else {
            (this->*next)();
        }
    }
    /// A completion handler that does so.
    auto Then(Step next) {
        // The copy of self keeps the connection, and so the buffers an operation uses, alive until
        // the handler is gone. What else the operation reports, such as a byte count, is dropped.
        return [self = shared_from_this(), next](const Error& error, auto&&...) { self->Continue(error, next); };
    }

    void Open() {
        Error ignored;
        Socket().set_option(tcp::no_delay(true), ignored);
        _phase = Link::Phase::Open;
        ReadNext();
    }
    // The write used the packet's memory in the queue, so it is removed only now. With packets of
    // 10 and 20 bytes queued, Backlog goes from 30 to 20 to 0.
    void Written() {
        Backlog -= _outgoing.front().size();
        _outgoing.pop_front();
        if (!_outgoing.empty()) WriteFirst();
    }

private:
    void WriteFirst() { Write(_outgoing.front()); }

    // A deque, because appending leaves its elements where they are while the write reads the
    // first one.
    std::deque<Bytes> _outgoing;  // the first is being written
    Link::Phase _phase = Link::Phase::Opening;
};

/// Packets on a plain stream, each after its size in two bytes.
class TcpConnection final : public StreamConnection {
public:
    explicit TcpConnection(tcp::socket socket) : _socket(std::move(socket)) {}

private:
    tcp::socket& Socket() override { return _socket; }

    void ReadNext() override {
        asio::async_read(_socket, asio::buffer(_size), Then(static_cast<Step>(&TcpConnection::ReadBody)));
    }
    void ReadBody() {
        // Low byte first: 0x2C 0x01 gives 0x2C + 0x100 = 300. Zero gives an empty packet.
        _packet.resize(_size[0] | _size[1] << 8);
        if (_packet.size() > Link::MaxPacketSize) return Continue(asio::error::message_size, nullptr);
        asio::async_read(_socket, asio::buffer(_packet), Then(static_cast<Step>(&TcpConnection::TakeBody)));
    }
    void TakeBody() {
        Received.push_back(std::move(_packet));
        ReadNext();
    }

    // Both buffers must stay valid until Written: the size is in a member, the packet in the
    // queue. One size member is enough as writes don't overlap.
    void Write(const Bytes& packet) override {
        _outgoingSize = {static_cast<uint8_t>(packet.size()), static_cast<uint8_t>(packet.size() >> 8)};
        const std::array<asio::const_buffer, 2> buffers{asio::buffer(_outgoingSize), asio::buffer(packet)};
        asio::async_write(_socket, buffers, Then(static_cast<Step>(&TcpConnection::Written)));
    }

    tcp::socket _socket;
    std::array<uint8_t, 2> _size{}, _outgoingSize{};
    Bytes _packet;
};

/// Packets as binary messages of a WebSocket.
class WebSocketConnection final : public StreamConnection {
public:
    WebSocketConnection(std::string hostName, std::unique_ptr<SocketLayer> layer)
        : _hostName(std::move(hostName)), _stream(std::move(layer)) {
        _stream.binary(true);
        _stream.read_message_max(Link::MaxPacketSize);
    }

    // Three steps, each started by the success of the one before: the layer's own handshake, the
    // WebSocket's, then Open.
    void Greet() override { GreetLayer(static_cast<Step>(&WebSocketConnection::GreetServer)); }
    void Welcome() override { GreetLayer(static_cast<Step>(&WebSocketConnection::WelcomeClient)); }

private:
    tcp::socket& Socket() override { return _stream.next_layer().next_layer(); }

    void GreetLayer(Step next) { _stream.next_layer().Layer().Greet(Then(next)); }
    void GreetServer() { _stream.async_handshake(_hostName, "/", Then(static_cast<Step>(&WebSocketConnection::Open))); }
    void WelcomeClient() { _stream.async_accept(Then(static_cast<Step>(&WebSocketConnection::Open))); }

    void ReadNext() override {
        _stream.async_read(_incoming, Then(static_cast<Step>(&WebSocketConnection::TakeMessage)));
    }
    void TakeMessage() {
        const auto data = _incoming.cdata();
        const auto* bytes = static_cast<const uint8_t*>(data.data());
        Received.emplace_back(bytes, bytes + data.size());
        // async_read appends to the buffer, so without this the next packet would begin with the
        // bytes of this one.
        _incoming.clear();
        ReadNext();
    }
    void Write(const Bytes& packet) override {
        _stream.async_write(asio::buffer(packet), Then(static_cast<Step>(&WebSocketConnection::Written)));
    }

    const std::string _hostName;
    websocket::stream<LayerStream, false> _stream;  // sealed packets don't get smaller
    beast::flat_buffer _incoming;
};

/// The system's events are taken only in Run, on the thread that calls it.
class EventLoop {
public:
    asio::io_context Context{1};

    void Run() {
        // A context that ran out of work stays stopped, and poll_one would then do nothing.
        Context.restart();
        // The limit returns control to the caller even when events keep coming; what is left waits
        // for the next Run.
        for (int count = 0; count < Link::MostEventsPerPump && Context.poll_one() > 0; ++count) {
        }
    }
};

class StreamLink final : public Link {
public:
    /// The loop of a server's link is run by the acceptor.
    StreamLink(std::shared_ptr<EventLoop> loop, std::shared_ptr<StreamConnection> connection, bool runsLoop)
        : _loop(std::move(loop)), _connection(std::move(connection)), _runsLoop(runsLoop) {}
    ~StreamLink() override { _connection->Close(); }

    void Pump() override {
        if (_runsLoop) _loop->Run();
    }
    Phase CurrentPhase() const override { return _connection->CurrentPhase(); }
    void Send(std::span<const uint8_t> packet) override {
        // What was sent before this in the same frame has mostly left; only the loop knows.
        if (_connection->IsWriting()) _loop->Run();
        // Asked after Run, which may have ended the link. A packet for a link that isn't open is
        // dropped.
        if (_connection->CurrentPhase() == Phase::Open) _connection->Send(packet);
    }
    size_t Backlog() const override { return _connection->Backlog; }
    // Doesn't look at the phase: packets that came before the link ended can still be taken.
    std::optional<Bytes> Receive() override {
        auto& received = _connection->Received;
        if (received.empty()) return std::nullopt;
        Bytes packet = std::move(received.front());
        received.pop_front();
        return packet;
    }
    StatusCode EndReason() const override { return StatusCode::DisconnectByServer; }

private:
    // Declared before _connection and so destroyed after it: a socket must not outlive its
    // context.
    const std::shared_ptr<EventLoop> _loop;
    const std::shared_ptr<StreamConnection> _connection;
    const bool _runsLoop;
};

std::shared_ptr<StreamConnection> MakeClientConnection(asio::io_context& loop, const StreamTarget& target) {
    tcp::socket socket(loop);
    if (target.Kind == Transport::Tcp) return std::make_shared<TcpConnection>(std::move(socket));
    return std::make_shared<WebSocketConnection>(
        target.HostName, target.Kind == Transport::WebSocket
                             ? PlainLayer(std::move(socket))
                             : SecureClientLayer(std::move(socket), target.HostName, target.TrustedCertificates));
}

class StreamAcceptor final : public LinkAcceptor {
public:
    // The calls without an error code throw, so a bad address or a port in use leaves no acceptor
    // behind.
    explicit StreamAcceptor(const StreamService& service)
        : _kind(service.Kind), _loop(std::make_shared<EventLoop>()), _acceptor(_loop->Context) {
        const tcp::endpoint endpoint(asio::ip::make_address(service.Address), service.Port);
        _acceptor.open(endpoint.protocol());
        // Lets a restarted server take its port while old connections linger in the system; it has
        // to be set before bind.
        _acceptor.set_option(tcp::acceptor::reuse_address(true));
        _acceptor.bind(endpoint);
        _acceptor.listen();
        if (_kind == Transport::SecureWebSocket) {
            _context.use_certificate_chain(asio::buffer(service.Certificate));
            _context.use_private_key(asio::buffer(service.CertificateKey), asio::ssl::context::pem);
        }
    }

    void Pump() override {
        AcceptNext();
        _loop->Run();
    }
    std::unique_ptr<Link> Accept() override {
        if (_accepted.empty()) return nullptr;
        auto link = std::move(_accepted.front());
        _accepted.pop_front();
        return link;
    }
    // Asks the socket, as with port 0 the system has chosen one.
    uint16_t Port() const override { return _acceptor.local_endpoint().port(); }

private:
    /// While all places are taken, newcomers wait in the system's queue.
    void AcceptNext() {
        if (_isAccepting) return;
        // A place is free only when the link is gone and no handler holds the connection any more.
        std::erase_if(_connections, [](const auto& connection) { return connection.expired(); });
        if (_connections.size() >= MostStreamConnections) return;
        _isAccepting = true;
        _acceptor.async_accept([this](const Error& error, tcp::socket socket) {
            // This object may be gone: destroying it aborts a waiting accept, and a link that
            // shares the loop can run the handler later. So the check comes before any member is
            // touched.
            if (error == asio::error::operation_aborted) return;
            _isAccepting = false;
            if (error) return;  // without a descriptor left it would fail again at once: the next Pump tries anew
            const auto connection = MakeConnection(std::move(socket));
            connection->Welcome();
            _connections.push_back(connection);
            _accepted.push_back(std::make_unique<StreamLink>(_loop, connection, false));
            AcceptNext();
        });
    }

    std::shared_ptr<StreamConnection> MakeConnection(tcp::socket socket) {
        switch (_kind) {
            case Transport::WebSocket: return std::make_shared<WebSocketConnection>("", PlainLayer(std::move(socket)));
            case Transport::SecureWebSocket:
                return std::make_shared<WebSocketConnection>("", SecureServerLayer(std::move(socket), _context));
            default: return std::make_shared<TcpConnection>(std::move(socket));
        }
    }

    const Transport _kind;
    const std::shared_ptr<EventLoop> _loop;
    asio::ssl::context _context{asio::ssl::context::tls_server};
    tcp::acceptor _acceptor;
    bool _isAccepting = false;
    // Weak, as they only count places; links and handlers own the connections.
    std::vector<std::weak_ptr<StreamConnection>> _connections;
    std::deque<std::unique_ptr<Link>> _accepted;
};

}  // namespace

std::unique_ptr<Link> OpenStreamLink(const StreamTarget& target) {
    std::vector<tcp::endpoint> endpoints;
    for (const auto& address : target.Addresses)
        endpoints.emplace_back(asio::ip::make_address(address), target.Port);
    auto loop = std::make_shared<EventLoop>();
    auto connection = MakeClientConnection(loop->Context, target);
    // Only starts the work: the link returned is still opening, and goes on when it is pumped.
    connection->Connect(endpoints);
    return std::make_unique<StreamLink>(std::move(loop), std::move(connection), true);
}

std::unique_ptr<LinkAcceptor> ListenForStreamLinks(const StreamService& service) {
    return std::make_unique<StreamAcceptor>(service);
}

}  // namespace Tavro::Framework
