#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <span>

#include "foundation/value.h"
#include "net/realtime/server_key.h"

namespace Tavro::Framework {

/// Seals the packets of one direction, or opens them. Each packet has its number, which both ends count: one that is
/// changed, left out, repeated or out of order can't be opened.
class PacketCipher {
public:
    static constexpr size_t Overhead = 16;

    explicit PacketCipher(const std::array<uint8_t, 32>& key);
    PacketCipher(PacketCipher&&) noexcept;
    PacketCipher& operator=(PacketCipher&&) noexcept;
    ~PacketCipher();

    Foundation::Bytes Seal(std::span<const uint8_t> packet);
    std::optional<Foundation::Bytes> Open(std::span<const uint8_t> sealed);

private:
    struct State;
    std::unique_ptr<State> _state;
};

struct ChannelCiphers {
    PacketCipher Outgoing, Incoming;
};

/// One end's part in agreeing on keys that nobody who listens can know. The server signs both parts and the client's
/// hello, so that a client who knows its public key knows whom it talks to, and about which application.
class KeyExchange {
public:
    using PublicPart = std::array<uint8_t, 32>;
    using Signature = std::array<uint8_t, 64>;

    explicit KeyExchange(Foundation::Bytes hello);
    ~KeyExchange();

    const PublicPart& Part() const { return _part; }

    /// The server's answer to a client's part: its signature and the keys; none for a part that gives no safe keys.
    std::optional<std::pair<Signature, ChannelCiphers>> Answer(const PublicPart& clientPart,
                                                               const ServerSigningKey& key) const;
    /// The keys for the client, unless another than the owner of the key has answered.
    std::optional<ChannelCiphers> Finish(const PublicPart& serverPart, const Signature& signature,
                                         const ServerPublicKey& key) const;

private:
    struct Secret;
    std::unique_ptr<Secret> _secret;
    Foundation::Bytes _hello;
    PublicPart _part{};
};

}  // namespace Tavro::Framework
