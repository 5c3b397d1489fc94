#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <vector>

#include "records/group_identity.h"
#include "records/payload.h"

/// The mail service. A player has two boxes: mails that may carry items, and text mails; the byte at key 0 of every
/// payload tells which by its SubsystemCategory.
namespace Tavro::Gameplay::Mail {

using Common::GroupIdentity;

struct Attachment {
    int32_t ItemId = 0;
    int64_t Amount = 0;

    TAVRO_FIELDS(ItemId, Amount)
};

struct MailContent {
    GroupIdentity Sender;
    GroupIdentity Receiver;
    int64_t MailId = 0;
    std::string Title;
    std::string Content;
    std::vector<Attachment> Attachments;
    Foundation::DateTime SendTime;
    Foundation::DateTime DeadlineTime;
};

struct MailState {
    std::vector<bool> GotAttachements;  ///< for each attachment, whether it was claimed
    bool HasRead = false;
};

struct MailInfoData {
    static constexpr int32_t MaxAttachmentAmount = 5;

    MailContent Content;
    MailState State;
};
std::string ToText(const MailInfoData& mail);

/// How parameter dictionaries carry attachments and mails, and under which codes.
namespace CustomSerializer {
inline constexpr uint8_t AttachmentCode = 36, MailInfoDataCode = 37;
Foundation::Bytes AttachmentSerializer(const Attachment& attachment);
Attachment AttachmentDeserializer(std::span<const uint8_t> bytes);
Foundation::Bytes MailInfoDataSerializer(const MailInfoData& mail);
MailInfoData MailInfoDataDeserializer(std::span<const uint8_t> bytes);
}  // namespace CustomSerializer

// --- Commands: even codes are requests, each answered by the next code ---

namespace MailCode {
enum : int16_t {
    ReqSendMail = 0,
    RespSendMail = 1,
    ReqCheckMail = 2,
    RespCheckMail = 3,
    ReqGetMailList = 4,
    RespGetMailList = 5,
    ReqReadMail = 6,
    RespReadMail = 7,
    ReqGetAttachment = 8,
    RespGetAttachment = 9,
    ReqDelMail = 10,
    RespDelMail = 11,
};
}  // namespace MailCode

template <Payload::FixedText Helper, class... E>
using MailPayload =
    Payload::ExactPayload<Helper, " Failed to try get and cast ", Payload::Entry<uint8_t, "SystemType">, E...>;

using SendMailReqCmdHelper = MailPayload<"SendMailReqCmdHelper", Payload::Entry<int64_t, "ReceiverId">,
                                         Payload::Entry<std::string, "Title">, Payload::Entry<std::string, "Content">>;
using SendMailRespCmdHelper = MailPayload<"SendMailRespCmdHelper", Payload::Entry<bool, "Result">>;

using CheckMailReqCmdHelper = MailPayload<"CheckMailReqCmdHelper">;
using CheckMailRespCmdHelper =
    MailPayload<"CheckMailRespCmdHelper", Payload::Entry<bool, "Result">, Payload::Entry<int32_t, "Count">>;

using GetMailListReqCmdHelper =
    MailPayload<"GetMailListReqCmdHelper", Payload::Entry<int32_t, "StartIndex">, Payload::Entry<int32_t, "Count">>;
using GetMailListRespCmdHelper =
    MailPayload<"GetMailListRespCmdHelper", Payload::Entry<std::vector<MailInfoData>, "Mails">>;

using ReadMailReqCmdHelper = MailPayload<"ReadMailReqCmdHelper", Payload::Entry<int64_t, "MailId">>;
using ReadMailRespCmdHelper =
    MailPayload<"ReadMailRespCmdHelper", Payload::Entry<int64_t, "MailId">, Payload::Entry<bool, "Result">>;

/// Asks for a mail's attachments; with the other code, to delete the mail.
using GetAttachmentReqCmdHelper = MailPayload<"GetAttachmentReqCmdHelper", Payload::Entry<int64_t, "MailId">>;
/// The mail's id and, for each attachment, whether it was handed out.
using GetAttachmentRespCmdHelper = MailPayload<"GetAttachmentRespCmdHelper", Payload::Entry<int64_t, "Result">,
                                               Payload::Entry<std::vector<bool>, "Result">>;

using DeleteMailRespCmdHelper =
    MailPayload<"DeleteMailRespCmdHelper", Payload::Entry<int64_t, "MailId">, Payload::Entry<bool, "Result">>;

}  // namespace Tavro::Gameplay::Mail
