/*
 * Packs small values as their raw memory and reads them back. Pack and Unpack serve the types
 * directly, except DateTime, which goes through its binary number first. The public constants name
 * these functions in matching pairs for registration.
 */
#pragma once

#include <cstring>
#include <span>

#include "foundation/date_time.h"
#include "foundation/guid.h"
#include "foundation/value.h"
#include "records/binary_stream.h"

namespace Tavro::Gameplay::Common {

/// The general types that parameter dictionaries carry beyond those built in, with the wire codes 0 to 6.
class PayloadPackingSystem {
public:
    /// Makes sure that the types are registered.
    static void TransitionToNewSystem();

private:
    // T must be trivially copyable, as its memory is what travels. The bytes keep the machine's
    // order: on a little-endian one, the uint16_t 258 becomes 2, 1.
    template <class T>
    static Foundation::Bytes Pack(const T& value) {
        Foundation::Bytes bytes(sizeof(T));
        std::memcpy(bytes.data(), &value, sizeof(T));
        return bytes;
    }
    /// Reads from the start; what follows is ignored.
    template <class T>
    static T Unpack(std::span<const uint8_t> bytes) {
        // Guards the copy below, which reads sizeof(T) bytes; thanks to memcpy the span needs no
        // alignment.
        if (bytes.size() < sizeof(T)) throw Payload::DecodeError("A custom value is too short.");
        T value;
        std::memcpy(&value, bytes.data(), sizeof(T));
        return value;
    }

    static Foundation::Bytes PackDateTime(const Foundation::DateTime& time) { return Pack(time.ToBinary()); }
    static Foundation::DateTime UnpackDateTime(std::span<const uint8_t> bytes);

public:
    // These stand after the functions because the initializer of a static member can only name
    // members declared before it.
    static constexpr auto SByteSerialize = &Pack<int8_t>;
    static constexpr auto SByteDeserialize = &Unpack<int8_t>;
    static constexpr auto UShortSerialize = &Pack<uint16_t>;
    static constexpr auto UShortDeserialize = &Unpack<uint16_t>;
    static constexpr auto UIntSerialize = &Pack<uint32_t>;
    static constexpr auto UIntDeserialize = &Unpack<uint32_t>;
    static constexpr auto ULongSerialize = &Pack<uint64_t>;
    static constexpr auto ULongDeserialize = &Unpack<uint64_t>;
    static constexpr auto GuidSerialize = &Pack<Foundation::Guid>;
    static constexpr auto GuidDeserialize = &Unpack<Foundation::Guid>;
    static constexpr auto DateTimeSerialize = &PackDateTime;
    static constexpr auto DateTimeDeserialize = &UnpackDateTime;
    static constexpr auto TimeSpanSerialize = &Pack<Foundation::TimeSpan>;
    static constexpr auto TimeSpanDeserialize = &Unpack<Foundation::TimeSpan>;
};

}  // namespace Tavro::Gameplay::Common
