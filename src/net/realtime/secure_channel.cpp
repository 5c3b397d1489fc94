/*
 * Agrees on keys between client and server and seals packets with them. Each end makes a
 * KeyExchange from the same hello bytes; the server calls Answer with the client's part, and the
 * client calls Finish with the server's part and signature. Both derive two keys from the shared
 * secret, one for each direction, and wrap them in PacketCiphers. Packet numbers aren't sent but
 * counted at each end, so packets must be opened in the order in which they were sealed.
 */
#include "net/realtime/secure_channel.h"

#include <openssl/kdf.h>

#include <cstring>
#include <string_view>

#include "foundation/digest.h"
#include "net/realtime/openssl_handle.h"

namespace Tavro::Framework {

using Foundation::Bytes;

namespace {

using Key = std::array<uint8_t, 32>;

/// What the server signs, and what the keys are bound to.
Bytes Transcript(const KeyExchange::PublicPart& clientPart, const KeyExchange::PublicPart& serverPart,
                 const Bytes& hello) {
    // The 24 bytes of purpose and the two parts have fixed sizes, so the hello can follow without
    // a length and the whole still reads in one way.
    constexpr std::string_view purpose = "real-time key exchange 2";
    Bytes transcript(purpose.begin(), purpose.end());
    transcript.insert(transcript.end(), clientPart.begin(), clientPart.end());
    transcript.insert(transcript.end(), serverPart.begin(), serverPart.end());
    transcript.insert(transcript.end(), hello.begin(), hello.end());
    return transcript;
}

// HKDF with SHA-256: the transcript is the salt and the direction the info. Ends whose transcripts
// differ in a single byte get different keys, and their packets don't open.
Key DeriveKey(const Key& secret, const Bytes& transcript, std::string_view direction) {
    const KeyContext context(EVP_PKEY_CTX_new_id(EVP_PKEY_HKDF, nullptr));
    Key key;
    size_t size = key.size();
    Require(context && EVP_PKEY_derive_init(context.get()) == 1 &&
            EVP_PKEY_CTX_set_hkdf_md(context.get(), EVP_sha256()) == 1 &&
            EVP_PKEY_CTX_set1_hkdf_salt(context.get(), transcript.data(), static_cast<int>(transcript.size())) == 1 &&
            EVP_PKEY_CTX_set1_hkdf_key(context.get(), secret.data(), static_cast<int>(secret.size())) == 1 &&
            EVP_PKEY_CTX_add1_hkdf_info(context.get(), reinterpret_cast<const unsigned char*>(direction.data()),
                                        static_cast<int>(direction.size())) == 1 &&
            EVP_PKEY_derive(context.get(), key.data(), &size) == 1);
    return key;
}

}  // namespace

struct PacketCipher::State {
    CipherContext Context{EVP_CIPHER_CTX_new()};
    uint64_t Number = 0;

    /// The nonce of the next packet: its number.
    std::array<uint8_t, 12> NextNonce() {
        // The number fills the first 8 bytes in the machine's order and the last 4 stay zero: on a
        // little-endian machine, number 1 gives a 1 and eleven zeros.
        std::array<uint8_t, 12> nonce{};
        std::memcpy(nonce.data(), &Number, sizeof(Number));
        // A nonce must not come twice under one key, so the number moves on even if the packet
        // then fails.
        ++Number;
        return nonce;
    }
};

// Sets the cipher and the key once; later calls pass null for both and change only nonce and
// direction. As Seal and Open share one counter, an object serves one direction.
PacketCipher::PacketCipher(const std::array<uint8_t, 32>& key) : _state(std::make_unique<State>()) {
    Require(_state->Context &&
            EVP_CipherInit_ex(_state->Context.get(), EVP_chacha20_poly1305(), nullptr, key.data(), nullptr, 1) == 1);
}

PacketCipher::PacketCipher(PacketCipher&&) noexcept = default;
PacketCipher& PacketCipher::operator=(PacketCipher&&) noexcept = default;
PacketCipher::~PacketCipher() = default;

Bytes PacketCipher::Seal(std::span<const uint8_t> packet) {
    auto* context = _state->Context.get();
    Bytes sealed(packet.size() + Overhead);
    int size = 0, rest = 0;
    // The tag exists only after the final step, and it goes behind the content: 5 bytes in make 5
    // + Overhead out.
    Require(EVP_CipherInit_ex(context, nullptr, nullptr, nullptr, _state->NextNonce().data(), 1) == 1 &&
            EVP_CipherUpdate(context, sealed.data(), &size, packet.data(), static_cast<int>(packet.size())) == 1 &&
            EVP_CipherFinal_ex(context, sealed.data() + size, &rest) == 1 &&
            EVP_CIPHER_CTX_ctrl(context, EVP_CTRL_AEAD_GET_TAG, Overhead, sealed.data() + packet.size()) == 1);
    return sealed;
}

std::optional<Bytes> PacketCipher::Open(std::span<const uint8_t> sealed) {
    if (sealed.size() < Overhead) return std::nullopt;
    auto* context = _state->Context.get();
    const auto content = sealed.first(sealed.size() - Overhead);
    std::array<uint8_t, Overhead> tag;
    std::memcpy(tag.data(), sealed.data() + content.size(), Overhead);
    Bytes packet(content.size());
    int size = 0, rest = 0;
    Require(EVP_CipherInit_ex(context, nullptr, nullptr, nullptr, _state->NextNonce().data(), 0) == 1 &&
            EVP_CIPHER_CTX_ctrl(context, EVP_CTRL_AEAD_SET_TAG, Overhead, tag.data()) == 1);
    const bool isGenuine =
        EVP_CipherUpdate(context, packet.data(), &size, content.data(), static_cast<int>(content.size())) == 1 &&
        EVP_CipherFinal_ex(context, packet.data() + size, &rest) == 1;
    // The update writes bytes before the final step checks the tag, so they are dropped when that
    // fails. It also fails after a lost, repeated or reordered packet, as the numbers no longer
    // match.
    if (!isGenuine) return std::nullopt;
    return packet;
}

struct KeyExchange::Secret {
    KeyHandle Own;

    /// None for a part that is no sound public key.
    std::optional<Key> Agree(const PublicPart& other) const {
        const KeyHandle peer(EVP_PKEY_new_raw_public_key(EVP_PKEY_X25519, nullptr, other.data(), other.size()));
        const KeyContext context(EVP_PKEY_CTX_new(Own.get(), nullptr));
        Key secret;
        size_t size = secret.size();
        // A failure here can come from the other end's bytes, so it gives none where Require would
        // throw.
        const bool agreed = peer && context && EVP_PKEY_derive_init(context.get()) == 1 &&
                            EVP_PKEY_derive_set_peer(context.get(), peer.get()) == 1 &&
                            EVP_PKEY_derive(context.get(), secret.data(), &size) == 1;
        return agreed ? std::optional(secret) : std::nullopt;
    }
};

KeyExchange::KeyExchange(Bytes hello) : _secret(std::make_unique<Secret>()), _hello(std::move(hello)) {
    _secret->Own.reset(EVP_PKEY_Q_keygen(nullptr, nullptr, "X25519"));
    size_t size = _part.size();
    Require(_secret->Own && EVP_PKEY_get_raw_public_key(_secret->Own.get(), _part.data(), &size) == 1);
}

KeyExchange::~KeyExchange() = default;

std::optional<std::pair<KeyExchange::Signature, ChannelCiphers>> KeyExchange::Answer(
    const PublicPart& clientPart, const ServerSigningKey& key) const {
    const auto secret = _secret->Agree(clientPart);
    if (!secret) return std::nullopt;
    const Bytes transcript = Transcript(clientPart, _part, _hello);
    // The server's outgoing key is the client's incoming one, so Finish names the directions in
    // the opposite order.
    return std::pair(key.Sign(transcript), ChannelCiphers{PacketCipher(DeriveKey(*secret, transcript, "to client")),
                                                          PacketCipher(DeriveKey(*secret, transcript, "to server"))});
}

std::optional<ChannelCiphers> KeyExchange::Finish(const PublicPart& serverPart, const Signature& signature,
                                                  const ServerPublicKey& key) const {
    const Bytes transcript = Transcript(_part, serverPart, _hello);
    // Checked before the server's part is used. The signature covers this client's own part, so an
    // answer to another exchange fails here.
    if (!key.Verify(transcript, signature)) return std::nullopt;
    const auto secret = _secret->Agree(serverPart);
    if (!secret) return std::nullopt;
    return ChannelCiphers{PacketCipher(DeriveKey(*secret, transcript, "to server")),
                          PacketCipher(DeriveKey(*secret, transcript, "to client"))};
}

}  // namespace Tavro::Framework
