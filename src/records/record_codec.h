#pragma once

#include <optional>
#include <span>
#include <string_view>
#include <type_traits>
#include <utility>

#include "records/binary_stream.h"
#include "records/wire_array.h"

namespace Tavro::Gameplay::Payload {

/// Names all members of a record, in their order on the wire. That is all a record has to say: the codec does the rest,
/// in both directions. A member that is missing here doesn't compile, since it would be lost without a word.
#define TAVRO_FIELDS(...)                                                                  \
    void HasNoOtherMembers() const { [[maybe_unused]] const auto& [__VA_ARGS__] = *this; } \
    TAVRO_SOME_FIELDS(__VA_ARGS__)

/// The same for a record that keeps other members to itself, or is derived from another: it also names that as its
/// Base, whose fields follow.
#define TAVRO_SOME_FIELDS(...)                                   \
    static constexpr std::string_view FieldNames = #__VA_ARGS__; \
    void WithFields(auto&& use) { use(__VA_ARGS__); }            \
    void WithFields(auto&& use) const { use(__VA_ARGS__); }

template <class R>
concept Record = requires {
    R::FieldNames;
};

/// Turns records into bytes and back. Before every record and array stands a byte that is 0 when it is absent;
/// enumerations travel in four bytes whatever their own width; nothing tells the type, so both sides must know it.
class PayloadSerializer {
public:
    /// Takes a record, an optional one, or an array of them.
    template <class T>
    static Foundation::Bytes Serialize(const T& value) {
        BinaryWriter writer;
        writer.Reserve(256);
        Write(writer, value);
        return writer.Take();
    }

    /// Reads an optional record or an array from the start of the bytes; what follows it is ignored. Throws a
    /// DecodeError, and then leaves the output as it was.
    template <class T>
    static void Deserialize(std::span<const uint8_t> bytes, T& output) {
        BinaryReader reader(bytes);
        T value;
        Read(reader, value);
        output = std::move(value);
    }
    template <Record R>
    static std::optional<R> Deserialize(std::span<const uint8_t> bytes) {
        std::optional<R> record;
        Deserialize(bytes, record);
        return record;
    }

    /// The fields alone, without the byte that tells whether the record is there: some records travel so.
    template <class R>
    static void WriteFields(BinaryWriter& writer, const R& record) {
        record.WithFields([&](const auto&... fields) { (Write(writer, fields), ...); });
        if constexpr (requires { typename R::Base; }) WriteFields<typename R::Base>(writer, record);
    }

    template <class R>
    static void ReadFields(BinaryReader& reader, R& record) {
        record.WithFields([&](auto&... fields) { (Read(reader, fields), ...); });
        if constexpr (requires { typename R::Base; }) ReadFields<typename R::Base>(reader, record);
    }

private:
    template <class T>
    static void Write(BinaryWriter& writer, const T& value) {
        if constexpr (std::is_enum_v<T>) {
            writer.Write(static_cast<int32_t>(value));
        } else if constexpr (Record<T>) {
            writer.Write(true);
            WriteFields(writer, value);
        } else {
            writer.Write(value);
        }
    }

    template <class R>
    static void Write(BinaryWriter& writer, const std::optional<R>& record) {
        if (record) {
            Write(writer, *record);
        } else {
            writer.Write(false);
        }
    }

    template <class T>
    static void Write(BinaryWriter& writer, const WireArray<T>& array) {
        writer.Write(!array.IsAbsent());
        if (array.IsAbsent()) return;
        const auto& gaps = array.Gaps();
        writer.Write(static_cast<int32_t>(array.size() + gaps.size()));
        auto gap = gaps.begin();
        for (size_t i = 0; i < array.size(); ++i) {
            for (; gap != gaps.end() && *gap <= i; ++gap)
                writer.Write(false);
            Write(writer, array[i]);
        }
        for (; gap != gaps.end(); ++gap)
            writer.Write(false);
    }

    template <class T>
    static void Read(BinaryReader& reader, T& value) {
        if constexpr (std::is_enum_v<T>) {
            int32_t number = 0;
            reader.Read(number);
            value = static_cast<T>(static_cast<std::underlying_type_t<T>>(number));
        } else {
            reader.Read(value);
        }
    }

    template <class R>
    static void Read(BinaryReader& reader, std::optional<R>& record) {
        bool isPresent = false;
        reader.Read(isPresent);
        if (isPresent) {
            ReadFields(reader, record.emplace());
        } else {
            record.reset();
        }
    }

    template <class T>
    static void Read(BinaryReader& reader, WireArray<T>& array) {
        bool isPresent = false;
        reader.Read(isPresent);
        if (!isPresent) {
            array = {};
            return;
        }
        const size_t count = reader.ReadCount();
        array = WireArray<T>::Empty();
        array.reserve(count < 16 ? count : 16);  // a long one grows with the data that really comes
        for (size_t i = 0; i < count; ++i) {
            if constexpr (Record<T>) {
                reader.Read(isPresent);
                if (isPresent) {
                    ReadFields(reader, array.emplace_back());
                } else {
                    array.AddGap();
                }
            } else {
                Read(reader, array.emplace_back());
            }
        }
    }
};

}  // namespace Tavro::Gameplay::Payload
