#pragma once

#include <cstdint>
#include <deque>
#include <memory>
#include <optional>
#include <span>

#include "foundation/clock.h"
#include "foundation/value.h"
#include "net/realtime/link.h"
#include "net/realtime/secure_channel.h"

namespace Tavro::Framework {

/// Raised whenever the bytes of any packet change; a server refuses other versions.
constexpr uint8_t ProtocolVersion = 2;

/// The first byte of each packet.
enum class PacketKind : uint8_t {
    Hello,        // client: version, application name
    Welcome,      // server
    KeyRequest,   // client: its part of the key exchange
    KeyAnswer,    // server: its part and signature; everything after it, in both directions, is sealed
    MessagePart,  // of a message that goes on in the next packet
    Message,      // whole, or its last part
    Ping,
    Goodbye,  // a 16-bit status; nothing follows
};

/// What both ends of a connection do alike over any link: packets with a kind, messages of any size in parts, keys, and
/// a watch on the other end's silence. Messages travel only sealed: whoever is on the way could read others, and send
/// them.
class PacketChannel {
public:
    static constexpr size_t MaxMessageSize = 64 * 1024 * 1024;
    /// Of a client's messages. They are short, and a server reads them before it knows whose they are: small values
    /// take many times their size once they are read.
    static constexpr size_t MaxRequestSize = 1024 * 1024;

    struct Packet {
        PacketKind Kind;
        Foundation::Bytes Content;
    };

    /// The time-out is in milliseconds. A message longer than `maxIncoming` breaks the connection.
    PacketChannel(std::unique_ptr<Link> link, int32_t timeout, size_t maxIncoming = MaxMessageSize);

    void Send(PacketKind kind, std::span<const uint8_t> content = {});
    /// False for a message that is too large, and as long as nobody has asked for keys.
    bool SendMessage(std::span<const uint8_t> message);

    /// Nothing but a goodbye goes out until Seal: the other end may seal as soon as it has the packets sent so far.
    void Hold() { _isHeld = true; }
    /// Seals all packets from here on, and takes only sealed ones.
    void Seal(ChannelCiphers ciphers);

    void Pump();
    /// The next packet; messages come whole.
    std::optional<Packet> Receive();

    /// The bytes that wait to go out, and those that have come and wait to be received.
    size_t Backlog() const { return _link->Backlog() + _receivedSize; }
    bool IsSealed() const { return _ciphers.has_value(); }
    bool IsOpen() const { return _link->CurrentPhase() == Link::Phase::Open; }
    /// Why no more packets will come, once those that came are read.
    std::optional<StatusCode> End() const;

private:
    std::optional<Foundation::Bytes> Unseal(const Foundation::Bytes& packet);

    const std::unique_ptr<Link> _link;
    const Foundation::Clock::Duration _timeout;
    const size_t _maxIncoming;
    Foundation::Clock::Duration _lastSent, _lastReceived;
    std::optional<ChannelCiphers> _ciphers;
    bool _isHeld = false, _isBroken = false;
    std::deque<Packet> _held;
    std::deque<Foundation::Bytes> _received;
    size_t _receivedSize = 0;
    Foundation::Bytes _message;  // its parts so far
};

}  // namespace Tavro::Framework
