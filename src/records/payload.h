#pragma once

#include <algorithm>
#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>

#include "foundation/collection_extension.h"
#include "foundation/date_time.h"
#include "foundation/log.h"
#include "foundation/type_name.h"
#include "foundation/value.h"
#include "records/record_codec.h"

/// The parameter dictionaries of commands, declared by what they hold. Each declaration gives the function that makes
/// the dictionary and the one that reads it, so client and servers share it.
namespace Tavro::Gameplay::Payload {

/// A text as a template argument.
template <size_t N>
struct FixedText {
    char Characters[N];

    consteval FixedText(const char (&text)[N]) { std::copy_n(text, N, Characters); }
    constexpr operator std::string_view() const { return {Characters, N - 1}; }
};

/// A value as it stands in a dictionary: an enumeration as its number, a time in its binary form, records as bytes.
template <class Wire, class T>
Wire ToWire(const T& value) {
    if constexpr (std::is_same_v<Wire, T>) {
        return value;
    } else if constexpr (std::is_same_v<Wire, Foundation::Bytes>) {
        return PayloadSerializer::Serialize(value);
    } else if constexpr (std::is_same_v<T, Foundation::DateTime>) {
        return value.ToBinary();
    } else {
        return static_cast<Wire>(value);
    }
}

template <class Wire, class T>
void FromWire(const Wire& wire, T& value) {
    if constexpr (std::is_same_v<Wire, T>) {
        value = wire;
    } else if constexpr (std::is_same_v<Wire, Foundation::Bytes>) {
        PayloadSerializer::Deserialize(wire, value);
    } else if constexpr (std::is_same_v<T, Foundation::DateTime>) {
        value = TimeFromBinary(wire);
    } else {
        value = static_cast<T>(wire);
    }
}

template <class Wire, class T>
bool ReadEntry(const Foundation::Params& payload, uint8_t key, T& value) {
    Wire wire;
    if (!Foundation::TryGetAndCastValue(payload, key, wire)) return false;
    FromWire(wire, value);
    return true;
}

// --- Dictionaries with fixed keys, of which other commands may use others ---

/// The value at a key. Its complaint is logged as an error when it can't be read.
template <uint8_t K, class T, FixedText Complaint = "", class W = T>
struct At {
    using Type = T;
    using Wire = W;
    static constexpr uint8_t Key = K;

    static bool Read(const Foundation::Params& payload, T& value) {
        if (ReadEntry<W>(payload, K, value)) return true;
        if constexpr (sizeof(Complaint.Characters) > 1) Foundation::ShareLogger::Instance().Error(Complaint);
        return false;
    }
};

template <class... E>
struct KeyedPayload {
    static Foundation::Params Create(const typename E::Type&... values) {
        return {{E::Key, ToWire<typename E::Wire>(values)}...};
    }

    /// Stops at the first value that is missing or of another type: the ones before it are read, the others empty.
    static bool Parse(const Foundation::Params& payload, typename E::Type&... values) {
        ((values = {}), ...);
        return (E::Read(payload, values) && ...);
    }
};

/// An answer that only says how a request went.
template <class Ack>
struct AckPayload {
    static Foundation::Params Create(Ack ack) { return {{0, static_cast<int16_t>(ack)}}; }

    static Ack Parse(const Foundation::Params& payload) {
        Ack ack;
        return ReadEntry<int16_t>(payload, 0, ack) ? ack : Ack::ParseRespError;
    }
};

// --- Dictionaries that hold exactly the listed values, at the keys from 0 on ---

template <class T, FixedText Text, class W = T>
struct Entry {
    using Type = T;
    using Wire = W;
    static constexpr std::string_view Name = Text;
};

/// `helper` names the reader in the log; `complaint` stands there before the name of the entry that can't be read.
template <class... E>
bool ParseExactly(const Foundation::Params& payload, std::string_view helper, std::string_view complaint,
                  typename E::Type&... values) {
    ((values = {}), ...);
    auto& log = Foundation::ShareLogger::Instance();
    if (payload.size() != sizeof...(E)) {
        log.Warn("[{0}.ParsePayload] The payload is null or error count.", helper);
        return false;
    }
    uint8_t key = 0;
    const auto read = [&]<class One>(One*, typename One::Type& value) {
        if (ReadEntry<typename One::Wire>(payload, key++, value)) return true;
        log.Warn("[{0}.ParsePayload]{1}{2}.", helper, complaint, One::Name);
        return false;
    };
    return (read(static_cast<E*>(nullptr), values) && ...);
}

template <FixedText Helper, FixedText Complaint, class... E>
struct ExactPayload {
    static Foundation::Params CreatePayload(const typename E::Type&... values) {
        Foundation::Params payload;
        uint8_t key = 0;
        (payload.Set(key++, ToWire<typename E::Wire>(values)), ...);
        return payload;
    }

    static bool ParsePayload(const Foundation::Params& payload, typename E::Type&... values) {
        return ParseExactly<E...>(payload, Helper, Complaint, values...);
    }
};

// --- Dictionaries that hold one record ---

/// The name under which the payload of a record stands in logs. Requests, answers and events of the services whose
/// records tell their own command have another ending than the others.
template <Record R>
const std::string& PayloadHelperName() {
    static const std::string name = [] {
        if constexpr (requires { R::PayloadHelper; }) {
            return std::string(R::PayloadHelper);
        } else if constexpr (requires(R record) { record.OpCode; }) {
            return Foundation::ShortTypeName<R>() + "PayloadCoderPayloadHelper";
        } else {
            return Foundation::ShortTypeName<R>() + "PayloadPayloadHelper";
        }
    }();
    return name;
}

template <Record R>
struct RecordPayload {
    static Foundation::Params CreatePayload(const std::optional<R>& record) {
        return {{0, PayloadSerializer::Serialize(record)}};
    }

    /// True when the dictionary holds the bytes of a record, which may have been sent as absent. Throws a DecodeError
    /// when the bytes are broken: the session that called the handler logs it and drops the command.
    static bool ParsePayload(const Foundation::Params& payload, std::optional<R>& record) {
        return ParseExactly<Entry<std::optional<R>, "OwnInfoData", Foundation::Bytes>>(payload, PayloadHelperName<R>(),
                                                                                       "  Failed to try get ", record);
    }
};

}  // namespace Tavro::Gameplay::Payload
