/*
 * Turns messages, hellos, key answers and end statuses into the bytes of a packet and back. The
 * encoders write the fields in a fixed order without names, so each decoder must read them in that
 * same order. The decoders share ReadWhole, which gives none both for a throw and for leftover
 * bytes.
 */
#include "net/realtime/messages.h"

#include <algorithm>

#include "net/realtime/value_codec.h"

namespace Tavro::Framework {

using Foundation::Bytes;
using Gameplay::Payload::BinaryReader;
using Gameplay::Payload::BinaryWriter;

namespace {

/// Runs `read`, which must use up the content and throw nothing.
template <class Read>
auto ReadWhole(const Bytes& content, Read read) -> std::optional<decltype(read(std::declval<BinaryReader&>()))> {
    try {
        BinaryReader reader(content);
        auto result = read(reader);
        // Leftover bytes fail too: a two-byte status with a third byte behind it leaves one
        // remaining and gives none.
        if (reader.Remaining() == 0) return result;
    } catch (const std::exception&) {  // also what a registered type's own reader throws
    }
    return std::nullopt;
}

}  // namespace

std::optional<Bytes> EncodeMessage(const Message& message) {
    BinaryWriter writer;
    writer.Write(static_cast<uint8_t>(message.Kind));
    writer.Write(message.Code);
    // A parameter that can't be written fails the whole message; what the writer holds by then is
    // dropped.
    if (!WriteParams(writer, message.Parameters)) return std::nullopt;
    return writer.Take();
}

std::optional<Message> DecodeMessage(const Bytes& content) {
    return ReadWhole(content, [](BinaryReader& reader) {
        uint8_t kind = 0, code = 0;
        reader.Read(kind);
        // Checked before the cast, so that a Message holds one of the three kinds: 2 passes, 3
        // throws, and ReadWhole turns that into none.
        if (kind > static_cast<uint8_t>(MessageKind::OperationResponse))
            throw Gameplay::Payload::DecodeError("No such kind of message.");
        reader.Read(code);
        return Message{static_cast<MessageKind>(kind), code, ReadParams(reader)};
    });
}

// The client also binds its keys to these bytes, so another field order would change the keys as
// well.
Bytes EncodeHello(const Hello& hello) {
    BinaryWriter writer;
    writer.Write(hello.Version);
    writer.Write(hello.ApplicationName);
    return writer.Take();
}

std::optional<Hello> DecodeHello(const Bytes& content) {
    return ReadWhole(content, [](BinaryReader& reader) {
        Hello hello;
        reader.Read(hello.Version);
        reader.Read(hello.ApplicationName);
        return hello;
    });
}

// Both fields have fixed sizes, so they stand one after the other without lengths.
Bytes EncodeKeyAnswer(const KeyAnswer& answer) {
    Bytes content(answer.Part.begin(), answer.Part.end());
    content.insert(content.end(), answer.Signature.begin(), answer.Signature.end());
    return content;
}

std::optional<KeyAnswer> DecodeKeyAnswer(const Bytes& content) {
    return ReadWhole(content, [](BinaryReader& reader) {
        KeyAnswer answer;
        std::ranges::copy(reader.ReadBytes(answer.Part.size()), answer.Part.begin());
        std::ranges::copy(reader.ReadBytes(answer.Signature.size()), answer.Signature.begin());
        return answer;
    });
}

Bytes EncodeStatus(StatusCode status) {
    BinaryWriter writer;
    writer.Write(static_cast<int16_t>(status));
    return writer.Take();
}

std::optional<StatusCode> DecodeStatus(const Bytes& content) {
    const auto status = ReadWhole(content, [](BinaryReader& reader) {
        int16_t number = 0;
        reader.Read(number);
        return static_cast<StatusCode>(number);
    });
    if (!status) return std::nullopt;
    // Any 16-bit number survives the cast, so those that don't mean an end are sorted out here.
    switch (*status) {
        case StatusCode::Disconnect:
        case StatusCode::TimeoutDisconnect:
        case StatusCode::DisconnectByServer:
        case StatusCode::DisconnectByServerUserLimit:
        case StatusCode::DisconnectByServerLogic: return status;
        default: return std::nullopt;
    }
}

}  // namespace Tavro::Framework
