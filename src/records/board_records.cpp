/*
 * Builds and reads the payloads of the message boards, where numbered keys hold plain values and
 * each message travels as a packed block of bytes. CustomSerializer makes and reads those blocks,
 * and both directions take their fields from MessageData. The parsers clear their output first and
 * then fill it key by key, so after a false result it may be partly filled. A DecodeError from a
 * broken block is not caught here and passes on to the parser's caller.
 */
#include "records/board_records.h"

namespace Tavro::Gameplay::Core::MsgBoard {

using namespace Foundation;
using Payload::PayloadSerializer;

namespace {

// An absent message becomes a null under its key, so the key itself is still there for
// ReadMessage.
Value Packed(const std::optional<MessageData>& message) {
    if (!message) return nullptr;
    return CustomSerializer::MessageDataSerializer(*message);
}

/// False when the key holds something else than a message; a null there is no message.
bool ReadMessage(const Params& payload, uint8_t key, std::optional<MessageData>& message) {
    message.reset();
    Bytes bytes;
    if (!TryGetAndCastValue(payload, key, bytes)) return false;
    // Find is dereferenced only after the cast has succeeded, which means that the key exists. A
    // null leaves the message empty, yet the read counts as done.
    if (!payload.Find(key)->IsNull()) message = CustomSerializer::MessageDataDeserializer(bytes);
    return true;
}

// Returns false in every case, so a parser can log and give up in one statement.
bool Fail(std::string_view complaint) {
    ShareLogger::Instance().Warn(complaint);
    return false;
}

}  // namespace

Bytes CustomSerializer::MessageDataSerializer(const MessageData& message) {
    Payload::BinaryWriter writer;
    PayloadSerializer::WriteFields(writer, message);
    return writer.Take();
}

MessageData CustomSerializer::MessageDataDeserializer(std::span<const uint8_t> bytes) {
    Payload::BinaryReader reader(bytes);
    MessageData message;
    PayloadSerializer::ReadFields(reader, message);
    return message;
}

Params GetRecentMsgResponseCmdHelper::CreatePayload(const PayloadData& data) {
    // Messages past the limit are cut from the end, and the count sent is the one after the cut.
    // Keys 0 and 1 are taken, so the last of 253 messages lies under key 254.
    const auto count = std::min<size_t>(data.Msgs.size(), MaxMsgCount);
    Params payload{{0, data.BoardID}, {1, static_cast<int16_t>(count)}};
    for (size_t i = 0; i < count; ++i)
        payload.Set(static_cast<uint8_t>(i + 2), CustomSerializer::MessageDataSerializer(data.Msgs[i]));
    return payload;
}

bool GetRecentMsgResponseCmdHelper::ParsePayload(const Params& payload, PayloadData& data) {
    data = {};
    if (payload.empty()) return Fail("[GetRecentMsgResponseCmdHelper.ParsePayload] The payload is null.");
    if (!TryGetAndCastValue(payload, 0, data.BoardID)) {
        return Fail("[GetRecentMsgResponseCmdHelper.ParsePayload] Failed to try get BoardID.");
    }
    int16_t count = 0;
    // The range is checked before the loop because a count of 300 would lead to keys above 255,
    // which wrap around in the cast to uint8_t.
    if (!TryGetAndCastValue(payload, 1, count) || count < 0 || count > MaxMsgCount) {
        return Fail("[GetRecentMsgResponseCmdHelper.ParsePayload] Failed to try get MsgCount.");
    }
    for (int key = 2; key < count + 2; ++key) {
        std::optional<MessageData> message;
        // One unreadable message does not stop the loop: with a count of 3 and a bad key 3, Msgs
        // holds the messages of keys 2 and 4. It can therefore be shorter than the count, and a
        // null is skipped without a warning.
        if (!ReadMessage(payload, static_cast<uint8_t>(key), message)) {
            Fail("[GetRecentMsgResponseCmdHelper.ParsePayload] Failed to try get MsgData.");
        } else if (message) {
            data.Msgs.push_back(std::move(*message));
        }
    }
    return true;
}

Params SendMsgResponseCmdHelper::CreatePayload(const PayloadData& data) {
    return {{0, data.SessionKey}, {1, data.BoardID}, {2, Packed(data.Msg)}};
}

bool SendMsgResponseCmdHelper::ParsePayload(const Params& payload, PayloadData& data) {
    data = {};
    if (payload.empty()) return Fail("[SendMsgResponseCmdHelper.ParsePayload] The payload is null.");
    if (!TryGetAndCastValue(payload, 0, data.SessionKey) || !TryGetAndCastValue(payload, 1, data.BoardID)) {
        return Fail("[SendMsgResponseCmdHelper.ParsePayload] Failed to try get BoardID.");
    }
    // Fail runs only when the read failed; a null message gives true with Msg empty.
    return ReadMessage(payload, 2, data.Msg) ||
           Fail("[SendMsgResponseCmdHelper.ParsePayload] Failed to try get MsgData.");
}

Params ModifyMsgEventCmdHelper::CreatePayload(const PayloadData& data) {
    // No session key travels here, so board and message sit one key lower than in
    // SendMsgResponseCmdHelper.
    return {{0, data.BoardID}, {1, Packed(data.Msg)}};
}

bool ModifyMsgEventCmdHelper::ParsePayload(const Params& payload, PayloadData& data) {
    data = {};
    if (payload.empty()) return Fail("[ModifyMsgEventCmdHelper.ParsePayload] The payload is null.");
    if (!TryGetAndCastValue(payload, 0, data.BoardID)) {
        return Fail("[ModifyMsgEventCmdHelper.ParsePayload] Failed to try get BoardID.");
    }
    return ReadMessage(payload, 1, data.Msg) ||
           Fail("[ModifyMsgEventCmdHelper.ParsePayload] Failed to try get MsgData.");
}

}  // namespace Tavro::Gameplay::Core::MsgBoard
