/*
 * Sends the mail requests and turns their answers into events, callbacks and follow-up requests.
 * The constructor ties the answer codes to parsers and methods. List and count requests are noted
 * in _asked as they go out, and TakeCallback finds the one an answer belongs to, since the answer
 * doesn't name its request. A claim is a chain driven by the answers: TryGetAttachment takes the
 * next mail and reads it, the read answer asks for the attachments, and the attachment answer
 * either deletes the mail or goes on. The answer to the deletion goes on as well.
 */
#include "services/agents/mail_agent.h"

#include <algorithm>
#include <utility>

#include "framework/debug_logger.h"
#include "net/realtime/mail_wire_types.h"
#include "records/subsystem_category.h"
#include "services/console/console_line.h"
#include "services/session_owner.h"

namespace Tavro::Gameplay::Mail {

using Framework::DebugLogger;

namespace {

// The box travels as a single byte, and the answers turn that byte back into a SubsystemCategory.
uint8_t BoxByte(SubsystemCategory box) { return static_cast<uint8_t>(box); }

void LogMail(const MailInfoData& mail) {
    const MailContent& content = mail.Content;
    DebugLogger::Log("[MailAgent.OnGetMailListResponse] ==={0}===", content.MailId);
    DebugLogger::Log("[MailAgent.OnGetMailListResponse] DeadlineTime = {0}", content.DeadlineTime);
    DebugLogger::Log("[MailAgent.OnGetMailListResponse] State = {0}", mail.State.HasRead ? "read" : "unread");
    DebugLogger::Log("[MailAgent.OnGetMailListResponse] content.Title = {0}", content.Title);
    DebugLogger::Log("[MailAgent.OnGetMailListResponse] Title = {0}", content.Title);
    DebugLogger::Log("[MailAgent.OnGetMailListResponse] Attachments Len = {0}", content.Attachments.size());
    for (size_t i = 0; i < content.Attachments.size(); ++i) {
        DebugLogger::Log("[MailAgent.OnGetMailListResponse] [{0}]-Id = {1}", i, content.Attachments[i].ItemId);
        DebugLogger::Log("[MailAgent.OnGetMailListResponse] [{0}]-Amount = {1}", i, content.Attachments[i].Amount);
    }
}

}  // namespace

MailAgent::MailAgent() : GameAgent(SubsystemCategory::MailSystem) {
    Framework::RegisterMailWireTypes();
    using namespace MailCode;
    using Self = MailAgent;
    // The Otherwise steps stand in for an answer that can't be read. A count or a deletion then
    // passes as failed, so listeners still hear of it and a claim goes on to its next mail. An
    // unreadable list counts as 0 mails, which fits a request for 0 or more, so the oldest such
    // request is dropped without its callback being called.
    Handle({
        Values(RespSendMail, "OnSendMailResponse", &SendMailRespCmdHelper::ParsePayload, &Self::OnSendMailResponse),
        Values(RespCheckMail, "OnCheckMailResponse", &CheckMailRespCmdHelper::ParsePayload, &Self::OnCheckMailResponse)
            .Otherwise([this] { OnCheckMailResponse(0, false, 0); }),
        Values(RespGetMailList, "OnGetMailListResponse", &GetMailListRespCmdHelper::ParsePayload,
               &Self::OnGetMailListResponse)
            .Complaining("ParsePayload failed")
            .Otherwise([this] { TakeCallback(/*mails=*/0); }),
        Values(RespReadMail, "OnReadMailResponse", &ReadMailRespCmdHelper::ParsePayload, &Self::OnReadMailResponse)
            .Complaining("ParsePayload Failed"),
        {RespGetAttachment, "OnGetAttachmentResponse", "ParsePayload failed",
         [this](const Params& parameters) { return ReadGetAttachmentResponse(parameters); }},
        Values(RespDelMail, "OnDelMailResponse", &DeleteMailRespCmdHelper::ParsePayload, &Self::OnDelMailResponse)
            .Otherwise([this] { OnDelMailResponse(0, 0, false); }),
    });
    // Requests of the old session get no answer in the new one. Left in the queue, they would be
    // matched with answers meant for later requests.
    Core::IGameServerConnection::GameServicePeer()->OnReset.Add(this, [this] { _asked.clear(); });
}

// Emptying the list ends a running claim: the next answer finds no mail to go on with.
void MailAgent::ForgetPlayer() {
    MailCount = 0;
    _takeMailProcessIdList.clear();
}

// --- Requests ---

void MailAgent::SendSendMailRequest(SubsystemCategory box, int64_t tarPlayerId, const std::string& title,
                                    const std::string& content) {
    DebugLogger::Log("[MailAgent.SendSendMailRequest] tarPlayerId = {0}, title = {1}", tarPlayerId, title);
    Send(MailCode::ReqSendMail, SendMailReqCmdHelper::CreatePayload(BoxByte(box), tarPlayerId, title, content));
}

void MailAgent::SendCheckMailRequest(SubsystemCategory box) {
    DebugLogger::Log("[MailAgent.SendCheckMailRequest]");
    // Noted only if it was sent, as an entry without an answer would put the matching out of step.
    // The empty entry has no MostMails, which marks it as a count.
    if (Send(MailCode::ReqCheckMail, CheckMailReqCmdHelper::CreatePayload(BoxByte(box)))) _asked.push_back({});
}

void MailAgent::SendGetMailListRequest(SubsystemCategory box, int32_t startIndex, int32_t count,
                                       MailListCallback callback) {
    DebugLogger::Log("[MailAgent.SendGetMailListRequest] startIndex = {0}, count = {1}", startIndex, count);
    // The requested count is kept as the upper limit by which TakeCallback tells whether a list
    // can be the answer to this request.
    if (Send(MailCode::ReqGetMailList, GetMailListReqCmdHelper::CreatePayload(BoxByte(box), startIndex, count)))
        _asked.push_back({count, std::move(callback)});
}

void MailAgent::SendReadMailRequest(SubsystemCategory box, int64_t mailId) {
    Send(MailCode::ReqReadMail, ReadMailReqCmdHelper::CreatePayload(BoxByte(box), mailId));
}

void MailAgent::SendGetAttachmentRequest(SubsystemCategory box, int64_t mailId) {
    DebugLogger::Log("[MailAgent.SendGetAttachmentRequest] mailId = {0}", mailId);
    Send(MailCode::ReqGetAttachment, GetAttachmentReqCmdHelper::CreatePayload(BoxByte(box), mailId));
}

void MailAgent::SendDelMailRequest(SubsystemCategory box, int64_t mailId) {
    Send(MailCode::ReqDelMail, GetAttachmentReqCmdHelper::CreatePayload(BoxByte(box), mailId));
}

void MailAgent::OnClientCommand(const Halvane::ConsoleWords& words) {
    // The list request needs a lambda because its callback can't be typed on a console; its answer
    // is then just logged.
    Halvane::ConsoleLine(words)
        .On("SendMailRequest", this, &MailAgent::SendSendMailRequest)
        .On("CheckMailRequest", this, &MailAgent::SendCheckMailRequest)
        .On("GetMailListRequest",
            [this](SubsystemCategory box, int32_t start, int32_t count) { SendGetMailListRequest(box, start, count); })
        .On("ReadMailRequest", this, &MailAgent::SendReadMailRequest)
        .On("GetAttachmentRequest", this, &MailAgent::SendGetAttachmentRequest)
        .On("DelMailRequest", this, &MailAgent::SendDelMailRequest);
}

// --- Answers ---

void MailAgent::OnSendMailResponse(uint8_t box, bool result) {
    DebugLogger::Log("[MailAgent.OnSendMailResponse] systemType = {0}, result = {1}", box, result);
}

void MailAgent::OnCheckMailResponse(uint8_t box, bool result, int32_t count) {
    DebugLogger::Log("[MailAgent.OnCheckMailResponse] systemType = {0}, result = {1}, unreadCount = {2}", box, result,
                     count);
    // A count has no callback to call. This takes its entry out of the queue, together with older
    // requests that were passed over.
    TakeCallback(std::nullopt);
    CheckReadMailEvent(SubsystemCategory{box}, result, count);
}

// What was asked before that and has no answer yet will have none, and mustn't get those of others. A list with more
// mails than were asked for is another's.
MailAgent::MailListCallback MailAgent::TakeCallback(std::optional<size_t> mails) {
    // Finds the oldest request that fits. With a list of 10, a count and a list of 50 waiting, an
    // answer of 30 mails skips the first two and takes the third. The comparison is done by
    // std::cmp_less_equal because one side is unsigned: a plain <= would turn a negative limit
    // into a huge one.
    const auto asked = std::ranges::find_if(_asked, [=](const Asked& one) {
        return mails ? one.MostMails && std::cmp_less_equal(*mails, *one.MostMails) : !one.MostMails;
    });
    if (asked == _asked.end()) return nullptr;
    // The callback has to be moved out first, since the erase destroys its entry along with the
    // older ones.
    MailListCallback callback = std::move(asked->Callback);
    _asked.erase(_asked.begin(), std::next(asked));
    return callback;
}

void MailAgent::OnGetMailListResponse(uint8_t box, const std::vector<MailInfoData>& mails) {
    DebugLogger::Log("[MailAgent.OnGetMailListResponse] systemType = {0}, data length = {1}", box, mails.size());
    std::ranges::for_each(mails, LogMail);
    // The handler can be empty here, either because no request fitted or because the caller gave
    // no callback.
    TakeCallback(mails.size()).Notify(mails);
}

// --- The claim: read, take, delete, and on to the next ---

void MailAgent::StartGetAttachment(const std::vector<int64_t>& mailIds) {
    // Replaces what was left of an earlier claim; the new mails aren't added to it.
    _takeMailProcessIdList.assign(mailIds.begin(), mailIds.end());
    TryGetAttachment();
}

// Starts one mail and returns; the answers bring control back here. The mail leaves the list
// before its request goes out, so one that fails isn't tried again. An empty list ends the claim.
void MailAgent::TryGetAttachment() {
    if (_takeMailProcessIdList.empty()) return;
    const int64_t mailId = _takeMailProcessIdList.front();
    _takeMailProcessIdList.pop_front();
    SendReadMailRequest(SubsystemCategory::MailSystem, mailId);
}

// A failed read is logged but doesn't stop the claim, and the attachments are asked for all the
// same. This also happens when the read was requested directly and not by a claim.
void MailAgent::OnReadMailResponse(uint8_t, int64_t mailId, bool result) {
    if (!result) Log().Error("[MailAgent.OnReadMailResponse] result Failed");
    SendGetAttachmentRequest(SubsystemCategory::MailSystem, mailId);
}

// Reads the answer by hand instead of through Values because a null in place of the results has a
// meaning of its own. The optional starts out holding an empty vector, as the parser writes
// straight into it.
Halvane::AgentCommand::Effect MailAgent::ReadGetAttachmentResponse(const Params& parameters) {
    constexpr uint8_t resultsKey = 2;
    uint8_t box = 0;
    int64_t mailId = 0;
    TakeResults results{std::in_place};
    if (!GetAttachmentRespCmdHelper::ParsePayload(parameters, box, mailId, *results)) return nullptr;
    // A null that was sent becomes "no results", while a missing key leaves the vector as the
    // parser left it.
    if (const auto* sent = parameters.Find(resultsKey); sent && sent->IsNull()) results.reset();
    // The values are captured by copy, as the locals are gone by the time the effect runs.
    return [this, box, mailId, results] { OnGetAttachmentResponse(box, mailId, results); };
}

void MailAgent::OnGetAttachmentResponse(uint8_t box, int64_t mailId, const TakeResults& results) {
    GetAttachmentEvent(SubsystemCategory{box}, results, mailId);
    // A mail is deleted unless an attachment was held back. {true, true} and an empty list hold no
    // false, so the mail goes, as does an expired one without results; {true, false} keeps it.
    // After a deletion the claim must not go on from here, because OnDelMailResponse does that,
    // and two steps would start two mails at once.
    if (!results || std::ranges::count(*results, false) == 0) {
        SendDelMailRequest(SubsystemCategory::MailSystem, mailId);
    } else {
        TryGetAttachment();
    }
}

// The claim goes on whether or not the deletion worked, so one stubborn mail doesn't hold up the
// rest.
void MailAgent::OnDelMailResponse(uint8_t box, int64_t mailId, bool result) {
    DelMailEvent(SubsystemCategory{box}, result, mailId);
    TryGetAttachment();
}

}  // namespace Tavro::Gameplay::Mail
