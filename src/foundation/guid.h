#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>

namespace Tavro::Foundation {

/// A globally unique identifier, kept in its 16-byte wire form: the first three groups little-endian, the rest in
/// order.
struct Guid {
    std::array<uint8_t, 16> Bytes{};

    /// None unless exactly 16 bytes are given.
    static std::optional<Guid> FromBytes(std::span<const uint8_t> bytes);
    /// Reads "00010203-0405-0607-0809-0a0b0c0d0e0f".
    static std::optional<Guid> Parse(std::string_view text);
    static Guid NewRandom();

    std::string ToString() const;
    bool IsEmpty() const { return *this == Guid{}; }

    friend auto operator<=>(const Guid&, const Guid&) = default;
};

std::string ToText(const Guid& guid);

}  // namespace Tavro::Foundation
