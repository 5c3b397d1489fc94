#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>

namespace Tavro::Foundation {

std::array<uint8_t, 20> Sha1(std::span<const uint8_t> data);
std::array<uint8_t, 16> Md5(std::span<const uint8_t> data);
std::array<uint8_t, 32> Sha256(std::span<const uint8_t> data);

/// Two lower-case hex digits a byte.
std::string Hex(std::span<const uint8_t> data);

inline std::span<const uint8_t> AsBytes(std::string_view text) {
    return {reinterpret_cast<const uint8_t*>(text.data()), text.size()};
}

/// The 32-bit number by which a name is looked up: parameters of animation machines, states, bundles, shader values.
constexpr int32_t NameId(std::string_view name) {
    uint32_t hash = 2166136261u;
    for (const char c : name)
        hash = (hash ^ static_cast<uint8_t>(c)) * 16777619u;
    return static_cast<int32_t>(hash);
}

}  // namespace Tavro::Foundation
