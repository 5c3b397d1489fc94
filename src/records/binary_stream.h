#pragma once

#include <cstdint>
#include <cstring>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>

#include "foundation/date_time.h"
#include "foundation/guid.h"
#include "foundation/value.h"

namespace Tavro::Gameplay::Payload {

/// Received bytes that don't hold what they should.
class DecodeError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

template <class T>
concept WireNumber = std::is_same_v<T, uint8_t> || std::is_same_v<T, int16_t> || std::is_same_v<T, int32_t> ||
    std::is_same_v<T, int64_t> || std::is_same_v<T, float>;

/// Appends values to a buffer, little-endian.
class BinaryWriter {
public:
    template <WireNumber T>
    void Write(T number) {
        const auto* bytes = reinterpret_cast<const uint8_t*>(&number);
        _bytes.insert(_bytes.end(), bytes, bytes + sizeof(T));
    }
    void Write(bool flag) { _bytes.push_back(flag); }
    /// The length in bytes, seven bits a byte, and the text.
    void Write(std::string_view text);
    /// The count of ticks; the kind does not travel.
    void Write(const Foundation::DateTime& time) { Write(time.Ticks()); }
    void Write(const Foundation::Guid& guid);
    /// The bytes as they are.
    void WriteBytes(std::span<const uint8_t> bytes) { _bytes.insert(_bytes.end(), bytes.begin(), bytes.end()); }

    void Reserve(size_t size) { _bytes.reserve(size); }
    Foundation::Bytes Take() { return std::move(_bytes); }

private:
    Foundation::Bytes _bytes;
};

/// Reads what a BinaryWriter wrote. Every read throws a DecodeError where the data ends too early or is broken.
class BinaryReader {
public:
    explicit BinaryReader(std::span<const uint8_t> bytes) : _rest(bytes) {}

    template <WireNumber T>
    void Read(T& number) {
        std::memcpy(&number, Take(sizeof(T)).data(), sizeof(T));
    }
    /// Any byte but 0 is true.
    void Read(bool& flag) { flag = Take(1)[0] != 0; }
    /// A broken UTF-8 sequence reads as U+FFFD.
    void Read(std::string& text);
    void Read(Foundation::DateTime& time);
    void Read(Foundation::Guid& guid);
    /// The count of an array, never more than the bytes that are left.
    size_t ReadCount();
    /// The next bytes as they are, seen where they lie.
    std::span<const uint8_t> ReadBytes(size_t size) { return Take(size); }

    size_t Remaining() const { return _rest.size(); }

private:
    std::span<const uint8_t> Take(size_t size) {
        if (size > _rest.size()) throw DecodeError("The data ends before its value.");
        const auto taken = _rest.first(size);
        _rest = _rest.subspan(size);
        return taken;
    }

    std::span<const uint8_t> _rest;
};

/// A time from the 64-bit form of DateTime::ToBinary; a DecodeError when there is no such time.
Foundation::DateTime TimeFromBinary(int64_t binary);

}  // namespace Tavro::Gameplay::Payload
