#include "net/realtime/enet_link.h"

#include <enet/enet.h>
#include <enet/time.h>

#include <algorithm>
#include <cerrno>
#include <cstddef>
#include <cstring>
#include <deque>
#include <span>
#include <stdexcept>
#include <system_error>
#include <utility>

#include "foundation/clock.h"

namespace Tavro::Framework {

using Foundation::Bytes;
using Foundation::Clock;

namespace {

constexpr size_t MostServerPeers = 1024;
constexpr int32_t ServerResendAllowance = 10;
constexpr int64_t ConnectRetryInterval = 3000;
constexpr int64_t LongestStep = 200, LongestCatchUp = 60'000;
constexpr enet_uint32 ShortestResendLimit = 200;

ENetAddress ToEnet(const std::string& address, uint16_t port) {
    ENetAddress result{ENET_HOST_ANY, port};
    if (enet_address_set_host_ip(&result, address.c_str()) != 0)
        throw std::runtime_error("Not an IPv4 address: " + address);
    return result;
}

/// What one end of a link knows of it; ENet's peer points here.
struct PeerState {
    Link::Phase Phase = Link::Phase::Opening;
    std::deque<Bytes> Received;
    size_t Backlog = 0;
};

// A server that has started anew, or has given a link up, knows nothing of it. ENet drops its datagrams without a word,
// which the client couldn't tell from a tunnel. So the server sends them back, with a mark in the first byte that ENet
// keeps for compressed ones; there are no others here.
constexpr enet_uint8 ReturnMark = ENET_PROTOCOL_HEADER_FLAG_COMPRESSED >> 8;

/// What a server does with a datagram before ENet sees it. Like ENet's, it says whether the datagram has been handled.
int ReturnUnlessKnown(ENetHost* host, ENetEvent*) {
    const std::span data(host->receivedData, host->receivedDataLength);
    if (data.size() < 2 || data[0] & ReturnMark) return 0;
    const size_t index = (data[0] << 8 | data[1]) & ENET_PROTOCOL_MAXIMUM_PEER_ID;
    if (index == ENET_PROTOCOL_MAXIMUM_PEER_ID) return 0;  // it asks for a link
    const ENetAddress& sender = host->receivedAddress;
    if (index < host->peerCount) {
        const ENetPeer& peer = host->peers[index];
        const bool isInUse = peer.state != ENET_PEER_STATE_DISCONNECTED && peer.state != ENET_PEER_STATE_ZOMBIE;
        if (isInUse && peer.address.host == sender.host && peer.address.port == sender.port) return 0;
    }
    data[0] |= ReturnMark;
    const ENetBuffer buffer{data.data(), data.size()};
    enet_socket_send(host->socket, &sender, &buffer, 1);
    return 1;
}

/// What a client does: a datagram that came back ends its link. The checksum holds the link's own number, so nobody can
/// make one up who isn't on the way, and could as well cut the line.
int EndIfReturned(ENetHost* host, ENetEvent*) {
    const std::span data(host->receivedData, host->receivedDataLength);
    if (data.empty() || !(data[0] & ReturnMark)) return 0;
    const ENetPeer& peer = host->peers[0];
    if (host->receivedAddress.host != peer.address.host || host->receivedAddress.port != peer.address.port) return 1;
    data[0] &= ~ReturnMark;
    const bool hasTime = data[0] & ENET_PROTOCOL_HEADER_FLAG_SENT_TIME >> 8;
    const size_t place = hasTime ? sizeof(ENetProtocolHeader) : offsetof(ENetProtocolHeader, sentTime);
    enet_uint32 checksum = 0;
    if (data.size() < place + sizeof(checksum)) return 1;
    std::memcpy(&checksum, &data[place], sizeof(checksum));
    std::memcpy(&data[place], &peer.connectID, sizeof(checksum));
    const ENetBuffer buffer{data.data(), data.size()};
    auto* state = static_cast<PeerState*>(peer.data);
    if (state && state->Phase == Link::Phase::Open && enet_crc32(&buffer, 1) == checksum)
        state->Phase = Link::Phase::Ended;
    return 1;
}

/// One socket with its peers: a server's for many, or a client's for one.
class Host {
public:
    Host(const ENetAddress* address, size_t peers) {
        [[maybe_unused]] static const int initialized = enet_initialize();
        _host = enet_host_create(address, peers, 1, 0, 0);
        if (!_host) throw std::system_error(errno, std::generic_category(), "UDP socket");
        _host->checksum = enet_crc32;
        _host->maximumPacketSize = Link::MaxPacketSize;
        _host->intercept = address ? &ReturnUnlessKnown : &EndIfReturned;
    }
    ~Host() { enet_host_destroy(_host); }
    Host(const Host&) = delete;

    ENetHost* Get() const { return _host; }

    /// ENet times by the system's wall clock. Here it follows ours instead, so that a correction of the device's time
    /// ends no link; and in short steps, so that after a pause the answers that wait in the socket are read before
    /// anything counts as lost.
    template <class TakeNewPeer>
    void Pump(TakeNewPeer takeNewPeer) {
        const int64_t now = Clock::Current().Milliseconds();
        _time = std::max(_time, now - LongestCatchUp);
        int events = 0;
        do {
            _time = std::min(now, _time + LongestStep);
            const auto time = static_cast<enet_uint32>(_time);
            for (ENetPeer& peer : std::span(_host->peers, _host->peerCount))
                LimitResendWaits(peer, time);
            enet_time_set(time);  // from here on ENet's time runs, and may not get ahead of ours
            ENetEvent event;
            for (; events < Link::MostEventsPerPump && enet_host_service(_host, &event, 0) > 0; ++events)
                Take(event, takeNewPeer);
        } while (_time < now && events < Link::MostEventsPerPump);
    }

    /// Sends what waits without reading anything.
    void Flush() {
        enet_time_set(static_cast<enet_uint32>(_time));
        enet_host_flush(_host);
    }

private:
    /// ENet waits twice as long before each resend, without a limit. As packets arrive in order, one that a poor link
    /// loses a few times would hold up all that follow for many seconds. ENet has no setting for that, so this changes
    /// fields that its header asks to leave alone. The longer the other end has acknowledged nothing, the longer a wait
    /// may be: who has gone isn't flooded. When not even a ping is answered, a few small packets are tried more often,
    /// to notice soon that the line is back; many would choke it, if it is the other end that stands still.
    static void LimitResendWaits(ENetPeer& peer, enet_uint32 time) {
        constexpr enet_uint32 fewPackets = 4;
        const enet_uint32 silence = ENET_TIME_DIFFERENCE(time, peer.lastReceiveTime);
        const enet_uint32 longestAnswer = peer.roundTripTime + 4 * peer.roundTripTimeVariance;
        const bool isHasty =
            silence > longestAnswer + ENET_PEER_PING_INTERVAL && peer.reliableDataInTransit <= fewPackets * peer.mtu;
        const enet_uint32 longest = isHasty ? std::max(silence / 8, ShortestResendLimit)
                                            : std::max({longestAnswer, silence / 4, ShortestResendLimit});
        const auto end = enet_list_end(&peer.sentReliableCommands);
        for (auto at = enet_list_begin(&peer.sentReliableCommands); at != end; at = enet_list_next(at)) {
            auto& command = *reinterpret_cast<ENetOutgoingCommand*>(at);
            command.roundTripTimeout = std::min(command.roundTripTimeout, longest);
            const enet_uint32 due = command.sentTime + command.roundTripTimeout;
            if (ENET_TIME_LESS(due, peer.nextTimeout)) peer.nextTimeout = due;
        }
    }

    template <class TakeNewPeer>
    static void Take(ENetEvent& event, TakeNewPeer takeNewPeer) {
        if (event.type == ENET_EVENT_TYPE_CONNECT && !event.peer->data) takeNewPeer(event.peer);
        auto* state = static_cast<PeerState*>(event.peer->data);
        switch (event.type) {
            case ENET_EVENT_TYPE_CONNECT: state->Phase = Link::Phase::Open; break;
            case ENET_EVENT_TYPE_DISCONNECT:
                if (state) state->Phase = Link::Phase::Ended;
                event.peer->data = nullptr;
                break;
            case ENET_EVENT_TYPE_RECEIVE:
                if (state)
                    state->Received.emplace_back(event.packet->data, event.packet->data + event.packet->dataLength);
                enet_packet_destroy(event.packet);
                break;
            default: break;
        }
    }

    ENetHost* _host;
    int64_t _time = Clock::Current().Milliseconds();
};

void SetTimeout(ENetPeer* peer, int32_t timeout, int32_t resendAllowance) {
    // ENet measures the allowance by how often a packet's wait has doubled, or in later releases by how often it was
    // sent. With limited waits that is soon: it must not end a link before its time.
    const auto limit = enet_uint32{1} << std::clamp(resendAllowance, 0, 30);
    enet_peer_timeout(peer, limit, static_cast<enet_uint32>(timeout), static_cast<enet_uint32>(timeout));
}

class EnetLink : public Link {
public:
    EnetLink(std::shared_ptr<Host> host, ENetPeer* peer) : _host(std::move(host)), _peer(peer) {
        _peer->data = &_state;
    }
    ~EnetLink() override { Release(); }

    void Pump() override {}
    Phase CurrentPhase() const override { return _state.Phase; }
    void Send(std::span<const uint8_t> packet) override {
        ENetPacket* copy = enet_packet_create(packet.data(), packet.size(), ENET_PACKET_FLAG_RELIABLE);
        if (!copy) return;
        // ENet frees it once it is acknowledged, and at the latest when the peer is reset.
        _state.Backlog += packet.size();
        copy->userData = &_state;
        copy->freeCallback = [](ENetPacket* sent) {
            static_cast<PeerState*>(sent->userData)->Backlog -= sent->dataLength;
        };
        if (enet_peer_send(_peer, 0, copy) != 0) enet_packet_destroy(copy);
        // A command should not wait for the next frame. After a full packet more of the same message follows.
        if (packet.size() < MaxPacketSize) _host->Flush();
    }
    size_t Backlog() const override { return _state.Backlog; }
    std::optional<Bytes> Receive() override {
        if (_state.Received.empty()) return std::nullopt;
        Bytes packet = std::move(_state.Received.front());
        _state.Received.pop_front();
        return packet;
    }
    StatusCode EndReason() const override { return StatusCode::TimeoutDisconnect; }

protected:
    void Release() {
        if (_peer->data != &_state) return;  // it has ended, and may belong to another link
        _peer->data = nullptr;
        enet_peer_reset(_peer);
    }

    const std::shared_ptr<Host> _host;
    PeerState _state;
    ENetPeer* _peer;
};

/// How a client opens its link.
struct ConnectRequest {
    ENetAddress Server;
    int32_t Timeout, ResendAllowance;

    ENetPeer* Send(const Host& host) const {
        ENetPeer* peer = enet_host_connect(host.Get(), &Server, 1, 0);
        if (!peer) throw std::runtime_error("ENet has no peer left.");
        SetTimeout(peer, Timeout, ResendAllowance);
        return peer;
    }
};

/// A client's link, with a socket of its own.
class EnetClientLink final : public EnetLink {
public:
    EnetClientLink(std::shared_ptr<Host> host, const ConnectRequest& request)
        : EnetLink(host, request.Send(*host)), _request(request) {}

    void Pump() override {
        // ENet waits ever longer before it asks again; a server that comes back should not have to wait for that.
        const int64_t now = Clock::Current().Milliseconds();
        if (_state.Phase == Phase::Opening && now - _lastTry > ConnectRetryInterval) {
            Release();
            _peer = _request.Send(*_host);
            _peer->data = &_state;
            _lastTry = now;
        }
        _host->Pump([](ENetPeer*) {});
    }

private:
    const ConnectRequest _request;
    int64_t _lastTry = Clock::Current().Milliseconds();
};

class EnetAcceptor final : public LinkAcceptor {
public:
    EnetAcceptor(const ENetAddress& address, int32_t timeout)
        : _host(std::make_shared<Host>(&address, MostServerPeers)), _timeout(timeout) {}

    void Pump() override {
        _host->Pump([this](ENetPeer* peer) {
            SetTimeout(peer, _timeout, ServerResendAllowance);
            _accepted.push_back(std::make_unique<EnetLink>(_host, peer));
        });
    }
    std::unique_ptr<Link> Accept() override {
        if (_accepted.empty()) return nullptr;
        auto link = std::move(_accepted.front());
        _accepted.pop_front();
        return link;
    }
    uint16_t Port() const override { return _host->Get()->address.port; }

private:
    const std::shared_ptr<Host> _host;
    const int32_t _timeout;
    std::deque<std::unique_ptr<Link>> _accepted;
};

}  // namespace

std::unique_ptr<Link> OpenEnetLink(const std::string& address, uint16_t port, int32_t timeout,
                                   int32_t resendAllowance) {
    return std::make_unique<EnetClientLink>(std::make_shared<Host>(nullptr, 1),
                                            ConnectRequest{ToEnet(address, port), timeout, resendAllowance});
}

std::unique_ptr<LinkAcceptor> ListenForEnetLinks(const std::string& address, uint16_t port, int32_t timeout) {
    return std::make_unique<EnetAcceptor>(ToEnet(address, port), timeout);
}

}  // namespace Tavro::Framework
