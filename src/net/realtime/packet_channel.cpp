/*
 * Carries packets over a link: puts a kind byte before the content, seals the whole once there are
 * ciphers, and splits and rejoins messages. Pump moves arrived packets into a queue and Receive
 * opens them one by one, so the owner must keep calling both. After Hold, packets wait in a second
 * queue until Seal sends them. A packet that doesn't fit breaks the channel for good, and End then
 * says so.
 */
#include "net/realtime/packet_channel.h"

namespace Tavro::Framework {

using namespace Foundation;

namespace {

// Leaves room for the kind byte and the seal, so a full part makes a packet of exactly
// MaxPacketSize.
constexpr size_t PartSize = Link::MaxPacketSize - 1 - PacketCipher::Overhead;
constexpr size_t CostOfKeeping = 64;  // of a packet, beside its bytes
constexpr int PingsWithinTimeout = 5;

}  // namespace

PacketChannel::PacketChannel(std::unique_ptr<Link> link, int32_t timeout, size_t maxIncoming)
    : _link(std::move(link)),
      _timeout(std::chrono::milliseconds(timeout)),
      _maxIncoming(maxIncoming),
      _lastSent(Clock::Current().Monotonic()),
      _lastReceived(_lastSent) {}

void PacketChannel::Send(PacketKind kind, std::span<const uint8_t> content) {
    if (_isHeld && kind != PacketKind::Goodbye) {
        // A ping has no content to deliver later, so it is dropped instead of kept.
        if (kind != PacketKind::Ping) _held.push_back({kind, Bytes(content.begin(), content.end())});
        return;
    }
    if (!IsOpen()) return;
    Bytes packet;
    packet.reserve(1 + content.size());
    packet.push_back(static_cast<uint8_t>(kind));
    packet.insert(packet.end(), content.begin(), content.end());
    _link->Send(_ciphers ? _ciphers->Outgoing.Seal(packet) : packet);
    _lastSent = Clock::Current().Monotonic();
}

bool PacketChannel::SendMessage(std::span<const uint8_t> message) {
    if (message.size() > MaxMessageSize || !(IsSealed() || _isHeld)) return false;
    // With 2 * PartSize + 5 bytes, two parts go out and then a Message of 5; exactly PartSize
    // bytes go as one Message.
    for (; message.size() > PartSize; message = message.subspan(PartSize))
        Send(PacketKind::MessagePart, message.first(PartSize));
    Send(PacketKind::Message, message);
    return true;
}

void PacketChannel::Seal(ChannelCiphers ciphers) {
    // Both are set before the loop, or Send would put the packets back into the queue or send them
    // unsealed.
    _ciphers = std::move(ciphers);
    _isHeld = false;
    for (const auto& [kind, content] : std::exchange(_held, {}))
        Send(kind, content);
}

void PacketChannel::Pump() {
    const auto now = Clock::Current().Monotonic();
    if (now - _lastSent > _timeout / PingsWithinTimeout) Send(PacketKind::Ping);
    _link->Pump();
    while (auto packet = _link->Receive()) {
        _receivedSize += packet->size() + CostOfKeeping;
        _received.push_back(std::move(*packet));
        _lastReceived = now;
    }
}

std::optional<Bytes> PacketChannel::Unseal(const Bytes& packet) {
    return _ciphers ? _ciphers->Incoming.Open(packet) : packet;
}

std::optional<PacketChannel::Packet> PacketChannel::Receive() {
    while (!_received.empty() && !_isBroken) {
        // Opened only now: a key answer taken from this queue may lead to Seal before the next
        // packet, which can be sealed already.
        auto content = Unseal(_received.front());
        _receivedSize -= _received.front().size() + CostOfKeeping;
        _received.pop_front();
        // The test for empty content comes before the kind byte is subtracted, which could
        // otherwise wrap around.
        if (!content || content->empty() || _message.size() + content->size() - 1 > _maxIncoming) {
            _isBroken = true;
            break;
        }
        const auto kind = static_cast<PacketKind>(content->front());
        content->erase(content->begin());
        if (kind == PacketKind::Ping) continue;
        if (kind != PacketKind::MessagePart && kind != PacketKind::Message) return Packet{kind, std::move(*content)};
        if (!IsSealed()) {
            _isBroken = true;
            break;
        }
        if (_message.empty()) {
            _message = std::move(*content);
        } else {
            _message.insert(_message.end(), content->begin(), content->end());
        }
        if (kind == PacketKind::Message) return Packet{kind, std::exchange(_message, {})};
    }
    return std::nullopt;
}

std::optional<StatusCode> PacketChannel::End() const {
    if (_isBroken) return StatusCode::ExceptionOnReceive;
    if (_link->CurrentPhase() == Link::Phase::Ended) return _link->EndReason();
    if (Clock::Current().Monotonic() - _lastReceived > _timeout) return StatusCode::TimeoutDisconnect;
    return std::nullopt;
}

}  // namespace Tavro::Framework
