#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "foundation/value.h"
#include "net/realtime/client.h"
#include "net/realtime/secure_channel.h"

namespace Tavro::Framework {

/// The contents of packets. Each is read only as it was written: a version, a length or a type that doesn't fit gives
/// none.

enum class MessageKind : uint8_t { Operation, Event, OperationResponse };

struct Message {
    MessageKind Kind;
    uint8_t Code;
    Foundation::Params Parameters;
};
/// None when the parameters hold what can't travel.
std::optional<Foundation::Bytes> EncodeMessage(const Message& message);
std::optional<Message> DecodeMessage(const Foundation::Bytes& content);

struct Hello {
    uint8_t Version;
    std::string ApplicationName;
};
Foundation::Bytes EncodeHello(const Hello& hello);
std::optional<Hello> DecodeHello(const Foundation::Bytes& content);

struct KeyAnswer {
    KeyExchange::PublicPart Part;
    KeyExchange::Signature Signature;
};
Foundation::Bytes EncodeKeyAnswer(const KeyAnswer& answer);
std::optional<KeyAnswer> DecodeKeyAnswer(const Foundation::Bytes& content);

/// Why a connection ends; only the codes that mean an end.
Foundation::Bytes EncodeStatus(StatusCode status);
std::optional<StatusCode> DecodeStatus(const Foundation::Bytes& content);

}  // namespace Tavro::Framework
