#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "records/payload.h"

/// Message boards: the server's lists of short messages, behind channel chat and guild board.
namespace Tavro::Gameplay::Core::MsgBoard {

namespace MsgBoardCode {
enum : int16_t {
    ReqGetRecentMsg = 0,
    RespGetRecentMsg = 1,
    ReqSendMsg = 2,
    RespSendMsg = 3,
    EventModifyMsg = 7,
};
}  // namespace MsgBoardCode

struct MessageData {
    int64_t MsgId = 0;
    int32_t RecordTime = 0;  ///< Unix seconds
    int64_t SenderId = 0;
    std::string SenderName;
    int64_t ReceiverId = 0;  ///< 0 when it is for the whole board
    std::string ReceiverName;
    std::string Msg;

    TAVRO_FIELDS(MsgId, RecordTime, SenderId, SenderName, ReceiverId, ReceiverName, Msg)
};

namespace CustomSerializer {
Foundation::Bytes MessageDataSerializer(const MessageData& message);
MessageData MessageDataDeserializer(std::span<const uint8_t> bytes);
}  // namespace CustomSerializer

/// The board.
using GetRecentMsgRequestCmdHelper = Payload::KeyedPayload<Payload::At<0, int64_t>>;

struct GetRecentMsgResponseCmdHelper {
    struct PayloadData {
        int64_t BoardID = 0;
        std::vector<MessageData> Msgs;
    };
    /// The most messages whose keys fit in a byte.
    static constexpr int16_t MaxMsgCount = 253;

    static Foundation::Params CreatePayload(const PayloadData& data);
    /// A message that is missing is logged and left out.
    static bool ParsePayload(const Foundation::Params& payload, PayloadData& data);
};

/// Session key, board, text, and the receiver.
using SendMsgRequestCmdHelper = Payload::KeyedPayload<Payload::At<0, std::string>, Payload::At<1, int64_t>,
                                                      Payload::At<2, std::string>, Payload::At<3, int64_t>>;

struct SendMsgResponseCmdHelper {
    struct PayloadData {
        std::string SessionKey;
        int64_t BoardID = 0;
        std::optional<MessageData> Msg;
    };
    static Foundation::Params CreatePayload(const PayloadData& data);
    static bool ParsePayload(const Foundation::Params& payload, PayloadData& data);
};

struct ModifyMsgEventCmdHelper {
    struct PayloadData {
        int64_t BoardID = 0;
        std::optional<MessageData> Msg;
    };
    static Foundation::Params CreatePayload(const PayloadData& data);
    static bool ParsePayload(const Foundation::Params& payload, PayloadData& data);
};

}  // namespace Tavro::Gameplay::Core::MsgBoard
