#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>

namespace Tavro::Framework {

/// By which a client knows its servers: 32 bytes, written as hex digits in the configuration.
struct ServerPublicKey {
    std::array<uint8_t, 32> Bytes{};

    static std::optional<ServerPublicKey> Parse(std::string_view hex);
    std::string ToString() const;

    /// Whether the owner of the secret half signed exactly this. Nobody owns a key that was never set.
    bool Verify(std::span<const uint8_t> message, std::span<const uint8_t, 64> signature) const;
};

/// With which a server signs what it says about itself (Ed25519).
class ServerSigningKey {
public:
    /// A new random key.
    ServerSigningKey();
    explicit ServerSigningKey(const std::array<uint8_t, 32>& secret) : _secret(secret) {}

    ServerPublicKey PublicKey() const;
    std::array<uint8_t, 64> Sign(std::span<const uint8_t> message) const;

private:
    std::array<uint8_t, 32> _secret{};
};

/// A certificate for one host name or address, signed by itself, with its key; both PEM. For servers of one machine.
struct SelfSignedCertificate {
    std::string Certificate, Key;
    static SelfSignedCertificate Make(std::string_view host);
};

}  // namespace Tavro::Framework
