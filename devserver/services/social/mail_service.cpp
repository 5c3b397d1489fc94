/*
 * Serves two mailboxes for each player, one for mail and one for text mail from other players,
 * with the box named in each request. Reading, taking attachments and deleting all go through
 * NamedMail, which opens the asker's own box and looks the mail up there, so an id from another
 * player's box isn't found. Letters are changed as copies and last only once saved. Refusals are
 * written from the request's own parameters, since the client expects its box and mostly its mail
 * id back.
 */
#include "devserver/services/social/mail_service.h"

#include "devserver/rules/names.h"
#include "devserver/world/inventory.h"
#include "devserver/world/mailbox.h"
#include "foundation/collection_extension.h"
#include "foundation/format.h"
#include "records/mail_records.h"

namespace Tavro::DevServer {

using namespace Gameplay::Mail;
using Gameplay::Common::GroupDefinition;

namespace {

// The first limit is for the whole text box of the receiver, the second for what one sender has
// lying in it.
constexpr int32_t MostTextMails = 100, MostTextMailsOfOnePlayer = 10;
constexpr size_t LongestMailTitle = 40, LongestMailText = 500;

/// The service answers with yes or no alone. For --fault, an expired mail has its own number.
enum class MailAck { Done, Refused, Expired };

/// Every answer repeats the request's box, and most its mail.
template <class T>
T Repeated(const Params& request, uint8_t key) {
    // A key that is missing or of another type leaves the value at zero, so a refusal can be
    // written even for a request that couldn't be read.
    T value{};
    Foundation::TryGetAndCastValue(request, key, value);
    return value;
}

// Key 0 holds the box and key 1 the mail id. An ack of 0 is Done, so Done must stay the first in
// MailAck.
template <class Helper>
Params VerdictOnMail(int32_t ack, const Params& request) {
    return Helper::CreatePayload(Repeated<uint8_t>(request, 0), Repeated<int64_t>(request, 1), ack == 0);
}

Params RefuseAttachments(int32_t ack, const Params& request) {
    Params answer = GetAttachmentRespCmdHelper::CreatePayload(Repeated<uint8_t>(request, 0),
                                                              Repeated<int64_t>(request, 1), {false});
    // For an expired mail the list of results under key 2 gives way to null, which sets it apart
    // from a plain refusal.
    if (ack == static_cast<int32_t>(MailAck::Expired)) answer.Set(2, nullptr);
    return answer;
}

Mailbox BoxOf(World& world, const Request& request, uint8_t box) {
    const auto category = static_cast<SubsystemCategory>(box);
    // The box number is a subsystem category, and only the two mail categories are accepted.
    Request::Require(category == SubsystemCategory::MailSystem || category == SubsystemCategory::TextMailSystem);
    return {world, request.PlayerId, category};
}

/// The mail that a request is about, if it lies in the asker's box.
struct NamedMail {
    // The box is needed to construct the Mailbox, so it is read from key 0 before the full parse
    // in the body. The parser for read requests serves for attachments and deletion too.
    NamedMail(World& world, const Request& request)
        : Box(BoxOf(world, request, Repeated<uint8_t>(request.Parameters, 0))) {
        Request::Require(ReadMailReqCmdHelper::ParsePayload(request.Parameters, BoxCode, Id));
        Found = Box.Find(Id);
    }

    Mailbox Box;
    uint8_t BoxCode = 0;
    int64_t Id = 0;
    std::optional<Letter> Found;
};

MailInfoData AsMail(const Texts& texts, const Player& reader, int64_t id, const Letter& letter) {
    const bool isOfGame = letter.SenderId == 0;
    std::vector<int32_t> numbers = letter.Numbers;
    // The format below takes two numbers, so {5} becomes {5, 0}, and numbers beyond the second are
    // dropped.
    numbers.resize(2);
    const auto text = [&](const std::string& stored) {
        // What players wrote is shown as it is. Only the game's own texts, with sender 0, are keys
        // for the translation.
        if (!isOfGame) return stored;
        const std::string translated = texts.Translate(stored, reader.Language);
        // Without numbers the text skips Format, so braces in it stay as they are.
        return letter.Numbers.empty() ? translated : Foundation::Format(translated, numbers[0], numbers[1]);
    };
    // The letter has one mark for all its items, but the record wants one for each: three items
    // that were taken give three times true.
    MailInfoData mail{
        {isOfGame ? GroupIdentity() : GroupIdentity(GroupDefinition::Player, letter.SenderId, letter.SenderName),
         GroupIdentity(GroupDefinition::Player, reader.Id, reader.Name),
         id,
         text(letter.Title),
         text(letter.Text),
         {},
         letter.SendTime,
         letter.Deadline},
        {std::vector<bool>(letter.Items.size(), letter.IsTaken), letter.HasRead}};
    for (const Item& item : letter.Items)
        mail.Content.Attachments.push_back({item.Id, item.Amount});
    return mail;
}

}  // namespace

MailService::MailService(World& world) : GameService(world, SubsystemCategory::MailSystem) {
    using namespace MailCode;
    On(ReqSendMail, RespSendMail, &MailService::Send).Acks.Write = [](int32_t ack, const Params& request) {
        return SendMailRespCmdHelper::CreatePayload(Repeated<uint8_t>(request, 0), ack == 0);
    };
    On(ReqCheckMail, RespCheckMail, &MailService::Check).Acks.Write = [](int32_t, const Params& request) {
        // A refused check answers with false and a count of 0.
        return CheckMailRespCmdHelper::CreatePayload(Repeated<uint8_t>(request, 0), false, 0);
    };
    On(ReqGetMailList, RespGetMailList, &MailService::GetList).Acks.Write = [](int32_t, const Params& request) {
        return GetMailListRespCmdHelper::CreatePayload(Repeated<uint8_t>(request, 0), {});
    };
    On(ReqReadMail, RespReadMail, &MailService::Read).Acks.Write = VerdictOnMail<ReadMailRespCmdHelper>;
    On(ReqGetAttachment, RespGetAttachment, &MailService::TakeAttachments).Acks.Write = RefuseAttachments;
    On(ReqDelMail, RespDelMail, &MailService::Delete).Acks.Write = VerdictOnMail<DeleteMailRespCmdHelper>;
}

/// Players send texts, never items.
Answer MailService::Send(const Request& request) {
    uint8_t box = 0;
    int64_t receiverId = 0;
    std::string title, text;
    Request::Require(SendMailReqCmdHelper::ParsePayload(request.Parameters, box, receiverId, title, text));
    // The box opened is the receiver's text box, whatever the request names. The next line refuses
    // requests that name another.
    Mailbox theirs(_world, receiverId, SubsystemCategory::TextMailSystem);
    // With 10 texts from this sender still in the box, the eleventh is refused until one of them
    // is gone.
    if (box != static_cast<uint8_t>(SubsystemCategory::TextMailSystem) || !_world.Players.Summary(receiverId) ||
        theirs.Count() >= MostTextMails || theirs.CountFrom(request.PlayerId) >= MostTextMailsOfOnePlayer)
        return MailAck::Refused;
    theirs.Add({request.PlayerId, request.Me().Name, Tidied(title, LongestMailTitle), Tidied(text, LongestMailText)});
    return {};
}

Answer MailService::Check(const Request& request) {
    uint8_t box = 0;
    Request::Require(CheckMailReqCmdHelper::ParsePayload(request.Parameters, box));
    return CheckMailRespCmdHelper::CreatePayload(box, true, BoxOf(_world, request, box).Count());
}

Answer MailService::GetList(const Request& request) {
    uint8_t box = 0;
    int32_t first = 0, count = 0;
    Request::Require(GetMailListReqCmdHelper::ParsePayload(request.Parameters, box, first, count));
    const Mailbox mailbox = BoxOf(_world, request, box);
    std::vector<MailInfoData> mails;
    // Each id comes from this same box just before, so the letter is taken to be there.
    for (const int64_t id : mailbox.Ids(first, count))
        mails.push_back(AsMail(_world.Texts, request.Me(), id, *mailbox.Find(id)));
    return GetMailListRespCmdHelper::CreatePayload(box, mails);
}

Answer MailService::Read(const Request& request) {
    NamedMail mail(_world, request);
    if (!mail.Found) return MailAck::Refused;
    mail.Found->HasRead = true;
    // Found is a copy, so the mark is lost unless it is saved.
    mail.Box.Save(mail.Id, *mail.Found);
    return {};
}

/// All of them or none. What was taken before counts as handed out, so that the client goes on to delete the mail.
Answer MailService::TakeAttachments(const Request& request) {
    NamedMail mail(_world, request);
    if (!mail.Found) return MailAck::Refused;
    Letter& letter = *mail.Found;
    if (!letter.IsTaken) {
        // The deadline matters only while the items are still to be had. A mail already emptied is
        // answered with success after it too.
        if (World::Now() > letter.Deadline) return MailAck::Expired;
        for (const Item& item : letter.Items) {
            if (!Inventory::Give(_world, request.Me(), item)) return MailAck::Refused;
        }
        // The mark is set only after the last item was given, and saving it is what keeps a second
        // request from giving them again.
        letter.IsTaken = true;
        mail.Box.Save(mail.Id, letter);
    }
    // The answer has one true for each item, and an empty list for a mail without any.
    return GetAttachmentRespCmdHelper::CreatePayload(mail.BoxCode, mail.Id,
                                                     std::vector<bool>(letter.Items.size(), true));
}

Answer MailService::Delete(const Request& request) {
    NamedMail mail(_world, request);
    if (!mail.Found) return MailAck::Refused;
    // Items hold a mail back only while they can still be taken, so one that is emptied or expired
    // can go at once.
    const bool holdsItems = !mail.Found->Items.empty() && !mail.Found->IsTaken && World::Now() <= mail.Found->Deadline;
    constexpr int32_t mailsKept = 998;  // the client trims a full box to this
    // With 998 mails or fewer, a mail with items to take stays. From 999 on it may be deleted
    // along with them.
    if (holdsItems && mail.Box.Count() <= mailsKept) return MailAck::Refused;
    mail.Box.Remove(mail.Id);
    return {};
}

}  // namespace Tavro::DevServer
