/*
 * Attacks the transport layer over UDP, TCP and WebSocket, each with a Place that holds a real
 * server, a listener that poses as a server, and an honest client. A round picks one place and one
 * attack: raw bytes at the server's port, or damaged packets to a server or a client once keys are
 * agreed. Then every honest client must still get an answer. All waiting goes through Until, which
 * moves the shared clock and pumps every place, so both ends of a connection advance on this one
 * thread.
 */
#include "fuzz/network/packet_target.h"

#include <arpa/inet.h>
#include <enet/enet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <cstring>
#include <thread>

#include "foundation/format.h"
#include "net/realtime/enet_link.h"
#include "net/realtime/messages.h"
#include "net/realtime/realtime_client.h"
#include "net/realtime/server_end.h"
#include "net/realtime/stream_link.h"

namespace Tavro::Fuzz {

using namespace Foundation;
using namespace Framework;

namespace {

constexpr int32_t Timeout = 15000;
constexpr auto Here = "127.0.0.1";

struct Listener final : IRealtimeListener, Tracked {
    int Events = 0, Ends = 0;

    void OnDebug(LogLevel, std::string_view) override {}
    void OnStatusChanged(StatusCode status) override {
        // Any status but these three counts as an end, so errors and timeouts are counted with
        // plain disconnects.
        const bool isEnd = status != StatusCode::Connect && status != StatusCode::EncryptionEstablished &&
                           status != StatusCode::EncryptionFailedToEstablish;
        if (isEnd) ++Ends;
    }
    void OnEvent(uint8_t, const Params&) override { ++Events; }
    void OnOperationResponse(uint8_t, const Params&) override {}
};

/// A datagram that asks for a link, damaged, but with a right checksum.
Bytes LinkRequest(Mutator& mutator) {
    ENetProtocolConnect request{};
    request.header.command = ENET_PROTOCOL_COMMAND_CONNECT | int{ENET_PROTOCOL_COMMAND_FLAG_ACKNOWLEDGE};
    request.header.channelID = 0xFF;
    request.mtu = htonl(1400);
    request.windowSize = htonl(65536);
    request.channelCount = htonl(1);
    const auto* bytes = reinterpret_cast<const uint8_t*>(&request);
    // Only the command is damaged. The header and checksum around it stay sound, so ENet goes on
    // to parse the command instead of dropping the datagram at once.
    const Bytes body = mutator.Mutate({bytes, bytes + sizeof(request)});

    Bytes datagram{0x8F, 0xFF, 0, 0};  // from nobody known, at time 0
    const size_t checksumAt = datagram.size();
    // The new bytes are zero, and must be so while the checksum is taken: ENet computes it with
    // zero in this field for a sender it doesn't know yet.
    datagram.resize(checksumAt + sizeof(enet_uint32));
    datagram.insert(datagram.end(), body.begin(), body.end());
    const ENetBuffer whole{datagram.data(), datagram.size()};
    const enet_uint32 checksum = enet_crc32(&whole, 1);
    std::memcpy(datagram.data() + checksumAt, &checksum, sizeof(checksum));
    return datagram;
}

Bytes WebSocketRequest(Mutator& mutator) {
    constexpr std::string_view request =
        "GET / HTTP/1.1\r\nHost: a\r\nUpgrade: websocket\r\nConnection: upgrade\r\n"
        "Sec-WebSocket-Key: dGhlIHNhbXBsZSBub25jZQ==\r\nSec-WebSocket-Version: 13\r\n\r\n\x82\xfe\xff\xff";
    // The bytes after the blank line travel with the handshake, so the server may hold frame data
    // before it has answered the request.
    return mutator.Mutate({request.begin(), request.end()});
}

}  // namespace

/// For one transport: a server with an honest client, and a port where this program plays the server.
struct PacketTarget::Place {
    Place(Transport kind, const ServerSigningKey& key)
        : Kind(kind),
          Server(ServerEnd::Listen({.Kind = kind, .SigningKey = key})),
          FalseServer(kind == Transport::Udp ? ListenForEnetLinks(Here, 0, Timeout)
                                             : ListenForStreamLinks({.Kind = kind, .Address = Here})),
          Honest(NewClient(key, HonestListener)) {
        // Echoes each operation as an event; CheckHonestClients waits for exactly this.
        Server->OnOperation = [](const auto& connection, uint8_t code, const Params& parameters) {
            connection->SendEvent(code, parameters);
        };
    }

    std::shared_ptr<IRealtimeClient> NewClient(const ServerSigningKey& key, Listener& listener) const {
        return RealtimeClients({key.PublicKey(), ""})(&listener, Kind);
    }
    std::unique_ptr<Link> OpenLink() const {
        return Kind == Transport::Udp ? OpenEnetLink(Here, Server->Port(), Timeout, 10)
                                      : OpenStreamLink({Kind, {Here}, Server->Port(), Here});
    }

    const Transport Kind;
    const std::unique_ptr<ServerEnd> Server;
    const std::unique_ptr<LinkAcceptor> FalseServer;
    // Must stand before Honest, whose client is built with this listener's address: members are
    // made in this order and destroyed in reverse.
    Listener HonestListener;
    const std::shared_ptr<IRealtimeClient> Honest;
};

PacketTarget::PacketTarget(ManualClock& clock) : _clock(clock) {
    for (const auto kind : {Transport::Udp, Transport::Tcp, Transport::WebSocket})
        _places.push_back(std::make_unique<Place>(kind, _signingKey));
}

// Defined here, where Place is a complete type that its owners can destroy.
PacketTarget::~PacketTarget() = default;

std::string PacketTarget::Summary() const {
    return Format("Packets: {0} against servers and {1} against clients after keys were agreed, {2} raw",
                  _serverAttacks, _clientAttacks, _portAttacks);
}

void PacketTarget::Round(Mutator& mutator) {
    Place& place = *_places[mutator.Below(_places.size())];
    switch (mutator.Below(3)) {
        case 0: AttackPort(place, mutator); break;
        case 1: AttackClient(place, mutator); break;
        default: AttackServer(place, mutator);
    }
    CheckHonestClients();
}

void PacketTarget::Pump() {
    for (const auto& place : _places) {
        place->Server->Service();
        place->FalseServer->Pump();
        // An honest client that is not connected yet, or has lost its connection, is left alone
        // here.
        if (place->Honest->State() != ClientState::Disconnected) place->Honest->Service();
    }
}

template <class Step, class Test>
bool PacketTarget::Until(Step step, Test test) {
    // Tests before each step, so a condition that already holds costs no time. Otherwise it gives
    // up after 5000 steps, which is five seconds of the clock and, with the sleeps, nearly as long
    // in real time.
    for (int count = 0; count < 5000; ++count) {
        if (test()) return true;
        _clock.Advance(std::chrono::milliseconds(1));
        Pump();
        step();
        // The clock must not run away from the system's own handling of packets.
        if (count > 50) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return false;
}

void PacketTarget::SendDamaged(PacketChannel& channel, Mutator& mutator) const {
    for (uint32_t count = 1 + mutator.Below(8); count > 0; --count) {
        const Bytes packet = mutator.Mutate(_packets[mutator.Below(_packets.size())]);
        // The first byte is the kind and the rest the content, so damage to the first byte can
        // produce kinds that don't exist. An empty packet has no kind to send.
        if (!packet.empty()) channel.Send(static_cast<PacketKind>(packet.front()), std::span(packet).subspan(1));
    }
}

// Plays an honest client up to the agreed keys and only then misbehaves. The server must take the
// link and answer the key request each time, which also proves that it survived earlier rounds.
void PacketTarget::AttackServer(Place& place, Mutator& mutator) {
    PacketChannel channel(place.OpenLink(), Timeout);
    const auto step = [&] { channel.Pump(); };
    if (!Until(step, [&] { return channel.IsOpen(); })) throw Failure("A server takes no links any more.");
    const KeyExchange exchange(EncodeHello({ProtocolVersion, "Game"}));
    channel.Send(PacketKind::Hello, EncodeHello({ProtocolVersion, "Game"}));
    channel.Send(PacketKind::KeyRequest, exchange.Part());
    std::optional<PacketChannel::Packet> answer;
    // Packets of other kinds are taken and dropped on the way. The result needs no test here:
    // without an answer there are no keys, and that throws below.
    Until(step, [&] { return (answer = channel.Receive()) && answer->Kind == PacketKind::KeyAnswer; });
    const auto keys = answer ? DecodeKeyAnswer(answer->Content) : std::nullopt;
    auto ciphers = keys ? exchange.Finish(keys->Part, keys->Signature, _signingKey.PublicKey()) : std::nullopt;
    if (!ciphers) throw Failure("A server gives no keys any more.");
    // From here on packets are sealed with the agreed ciphers, so the damage lies inside sound
    // encryption and reaches the code behind it.
    channel.Seal(std::move(*ciphers));

    SendDamaged(channel, mutator);
    // Gives the server a few turns to read the damage before the channel goes away with this call.
    for (int count = 0; count < 5; ++count) {
        step();
        Pump();
    }
    ++_serverAttacks;
}

// Plays the server for a fresh client: it accepts the link, welcomes the client, answers its key
// request, and then sends damage under the agreed keys.
void PacketTarget::AttackClient(Place& place, Mutator& mutator) {
    Listener heard;
    const auto client = place.NewClient(_signingKey, heard);
    const auto service = [&] {
        if (client->State() != ClientState::Disconnected) client->Service();
    };
    client->Connect(Format("{0}:{1}", Here, place.FalseServer->Port()), "Game");
    std::unique_ptr<Link> link;
    if (!Until(service, [&] { return (link = place.FalseServer->Accept()) != nullptr; }))
        throw Failure("A client doesn't come.");

    PacketChannel channel(std::move(link), Timeout);
    const auto step = [&] {
        channel.Pump();
        service();
    };
    std::optional<PacketChannel::Packet> packet;
    // The client's first packet is only waited for, not examined; it must be taken out so that the
    // next Receive can give the key request.
    Until(step, [&] { return (packet = channel.Receive()).has_value(); });
    channel.Send(PacketKind::Welcome);
    Until(step, [&] { return client->State() == ClientState::Connected; });
    client->StartEncryption();
    Until(step, [&] { return (packet = channel.Receive()).has_value(); });
    KeyExchange::PublicPart part;
    // The part has a fixed size, so the length must be checked before the copy below.
    if (!packet || packet->Content.size() != part.size()) throw Failure("A client asks for no keys.");
    std::ranges::copy(packet->Content, part.begin());
    // Needs the same hello as the client's, so the name must match the one given to Connect above.
    const KeyExchange exchange(EncodeHello({ProtocolVersion, "Game"}));
    auto answer = exchange.Answer(part, _signingKey);
    channel.Send(PacketKind::KeyAnswer, EncodeKeyAnswer({exchange.Part(), answer->first}));
    // Comes after the answer is sent, because the client can't open sealed packets until it has
    // read that answer.
    channel.Seal(std::move(answer->second));

    SendDamaged(channel, mutator);
    for (int count = 0; count < 5; ++count)
        step();
    client->Disconnect();
    service();
    // Damage may have ended the connection already. Then Ends is 1 and Disconnect must not add
    // another; otherwise Disconnect itself must bring it from 0 to 1.
    if (client->State() != ClientState::Disconnected || heard.Ends != 1)
        throw Failure("A client's connection didn't end exactly once.");
    ++_clientAttacks;
}

void PacketTarget::AttackPort(Place& place, Mutator& mutator) {
    const bool isUdp = place.Kind == Transport::Udp;
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(place.Server->Port());
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    // A plain system socket, so the bytes reach the port without a link or packet layer to put
    // them in order. The TCP server gets the WebSocket request too.
    const int socket = ::socket(AF_INET, isUdp ? SOCK_DGRAM : SOCK_STREAM, 0);
    if (connect(socket, reinterpret_cast<const sockaddr*>(&address), sizeof(address)) == 0) {
        const Bytes data = isUdp ? LinkRequest(mutator) : WebSocketRequest(mutator);
        // MSG_NOSIGNAL keeps a connection closed by the server from killing the program with
        // SIGPIPE. Only attacks that sent something are counted, as damage can leave a request
        // empty.
        if (send(socket, data.data(), data.size(), MSG_NOSIGNAL) > 0) ++_portAttacks;
        for (int count = 0; count < 3; ++count)
            Pump();
    }
    close(socket);
}

void PacketTarget::CheckHonestClients() {
    for (const auto& place : _places) {
        auto& client = *place->Honest;
        // Connects only a client that has never lost its connection. One that has stays
        // disconnected, hears no more events, and so fails the last check below.
        if (client.State() == ClientState::Disconnected && place->HonestListener.Ends == 0)
            client.Connect(Format("{0}:{1}", Here, place->Server->Port()), "Honest");
        const auto nothing = [] {};
        Until(nothing, [&] { return client.State() == ClientState::Connected; });
        client.StartEncryption();
        Until(nothing, [&] { return client.IsEncryptionAvailable(); });
        // Noted before sending, so that only an event that arrives afterwards counts as the
        // answer.
        const int heard = place->HonestListener.Events;
        client.SendOperation(1, {{0, true}}, true);
        if (!Until(nothing, [&] { return place->HonestListener.Events > heard; }))
            throw Failure("An honest client gets no answer.");
    }
}

}  // namespace Tavro::Fuzz
