#include "foundation/digest.h"

#include <openssl/evp.h>

#include <stdexcept>

namespace Tavro::Foundation {

namespace {

template <size_t Size>
std::array<uint8_t, Size> Digest(const EVP_MD* kind, std::span<const uint8_t> data) {
    std::array<uint8_t, Size> digest{};
    unsigned length = 0;
    if (EVP_Digest(data.data(), data.size(), digest.data(), &length, kind, nullptr) != 1 || length != Size) {
        throw std::runtime_error("The digest could not be computed.");
    }
    return digest;
}

}  // namespace

std::array<uint8_t, 20> Sha1(std::span<const uint8_t> data) { return Digest<20>(EVP_sha1(), data); }
std::array<uint8_t, 16> Md5(std::span<const uint8_t> data) { return Digest<16>(EVP_md5(), data); }
std::array<uint8_t, 32> Sha256(std::span<const uint8_t> data) { return Digest<32>(EVP_sha256(), data); }

std::string Hex(std::span<const uint8_t> data) {
    constexpr char digits[] = "0123456789abcdef";
    std::string text;
    text.reserve(2 * data.size());
    for (const uint8_t byte : data) {
        text += digits[byte >> 4];
        text += digits[byte & 15];
    }
    return text;
}

}  // namespace Tavro::Foundation
