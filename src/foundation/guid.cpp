#include "foundation/guid.h"

#include <algorithm>
#include <random>

namespace Tavro::Foundation {

namespace {

// Where each byte of the written form stands in the wire form.
constexpr std::array<size_t, 16> WrittenOrder{3, 2, 1, 0, 5, 4, 7, 6, 8, 9, 10, 11, 12, 13, 14, 15};

int HexDigit(char c) {
    if (c >= '0' && c <= '9') return c - '0';
    if (c >= 'a' && c <= 'f') return c - 'a' + 10;
    if (c >= 'A' && c <= 'F') return c - 'A' + 10;
    return -1;
}

bool HasDashBefore(size_t byte) { return byte == 4 || byte == 6 || byte == 8 || byte == 10; }

}  // namespace

std::optional<Guid> Guid::FromBytes(std::span<const uint8_t> bytes) {
    Guid guid;
    if (bytes.size() != guid.Bytes.size()) return std::nullopt;
    std::copy(bytes.begin(), bytes.end(), guid.Bytes.begin());
    return guid;
}

std::optional<Guid> Guid::Parse(std::string_view text) {
    if (text.size() != 36) return std::nullopt;
    Guid guid;
    size_t at = 0;
    for (size_t i = 0; i < 16; ++i) {
        if (HasDashBefore(i) && text[at++] != '-') return std::nullopt;
        const int high = HexDigit(text[at++]);
        const int low = HexDigit(text[at++]);
        if (high < 0 || low < 0) return std::nullopt;
        guid.Bytes[WrittenOrder[i]] = static_cast<uint8_t>(high << 4 | low);
    }
    return guid;
}

Guid Guid::NewRandom() {
    std::random_device device;
    Guid guid;
    for (auto& byte : guid.Bytes)
        byte = static_cast<uint8_t>(device());
    guid.Bytes[7] = static_cast<uint8_t>((guid.Bytes[7] & 0x0F) | 0x40);
    guid.Bytes[8] = static_cast<uint8_t>((guid.Bytes[8] & 0x3F) | 0x80);
    return guid;
}

std::string Guid::ToString() const {
    constexpr char digits[] = "0123456789abcdef";
    std::string text;
    text.reserve(36);
    for (size_t i = 0; i < 16; ++i) {
        if (HasDashBefore(i)) text += '-';
        const uint8_t byte = Bytes[WrittenOrder[i]];
        text += digits[byte >> 4];
        text += digits[byte & 15];
    }
    return text;
}

std::string ToText(const Guid& guid) { return guid.ToString(); }

}  // namespace Tavro::Foundation
