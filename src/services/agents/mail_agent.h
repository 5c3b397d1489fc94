#pragma once

#include <deque>
#include <optional>
#include <string>
#include <vector>

#include "records/mail_records.h"
#include "services/game_agent.h"

namespace Tavro::Gameplay::Mail {

/// The player's mail boxes. Every request names its box: MailSystem for mails with attachments, TextMailSystem for the
/// others.
class MailAgent : public Halvane::GameAgent<MailAgent> {
public:
    using MailListCallback = Foundation::Handler<void(const std::vector<MailInfoData>&)>;

    /// Whether each attachment was handed out; none when the mail had expired.
    using TakeResults = std::optional<std::vector<bool>>;

    MailAgent();

    void SendSendMailRequest(SubsystemCategory box, int64_t tarPlayerId, const std::string& title,
                             const std::string& content);
    /// Asks how many mails there are.
    void SendCheckMailRequest(SubsystemCategory box);
    /// Its answer goes to the callback, however late it comes.
    void SendGetMailListRequest(SubsystemCategory box, int32_t startIndex, int32_t count,
                                MailListCallback callback = {});
    void SendReadMailRequest(SubsystemCategory box, int64_t mailId);
    void SendGetAttachmentRequest(SubsystemCategory box, int64_t mailId);
    void SendDelMailRequest(SubsystemCategory box, int64_t mailId);
    void OnClientCommand(const Halvane::ConsoleWords& words);

    /// Claims mails, one after the other: each is read, emptied and deleted. One that keeps an attachment stays.
    void StartGetAttachment(int64_t mailId) { StartGetAttachment(std::vector{mailId}); }
    void StartGetAttachment(const std::vector<int64_t>& mailIds);

    /// Kept here for the screens.
    int32_t MailCount = 0;

    /// Box, result and count.
    Foundation::Event<SubsystemCategory, bool, int32_t> CheckReadMailEvent;
    /// Box, results and mail.
    Foundation::Event<SubsystemCategory, const TakeResults&, int64_t> GetAttachmentEvent;
    /// Box, result and mail.
    Foundation::Event<SubsystemCategory, bool, int64_t> DelMailEvent;

private:
    /// A request for a list or a count.
    struct Asked {
        std::optional<int32_t> MostMails;  ///< none for a count
        MailListCallback Callback;
    };

    void ForgetPlayer() override;
    /// Of the list that is answered now with so many mails, or of the count.
    MailListCallback TakeCallback(std::optional<size_t> mails);
    void TryGetAttachment();
    Halvane::AgentCommand::Effect ReadGetAttachmentResponse(const Params& parameters);

    void OnSendMailResponse(uint8_t box, bool result);
    void OnCheckMailResponse(uint8_t box, bool result, int32_t count);
    void OnGetMailListResponse(uint8_t box, const std::vector<MailInfoData>& mails);
    void OnReadMailResponse(uint8_t box, int64_t mailId, bool result);
    void OnGetAttachmentResponse(uint8_t box, int64_t mailId, const TakeResults& results);
    void OnDelMailResponse(uint8_t box, int64_t mailId, bool result);

    /// An answer doesn't say what was asked, but they come in that order.
    std::deque<Asked> _asked;
    std::deque<int64_t> _takeMailProcessIdList;
};

}  // namespace Tavro::Gameplay::Mail
