#pragma once

#include <cstdint>
#include <string>

#include "flow/config/web_config_loader.h"
#include "foundation/event.h"
#include "net/realtime/client.h"
#include "net/session/entry_commands.h"
#include "services/login/login_codes.h"

namespace Tavro::GameModel::LoginSystem {

TAVRO_ENUM(MessageTitle, int32_t, ServerError = 0, VersionError = 1, Login = 2, CreatePlayer = 3)
using LoaderStatus = Gameplay::Core::WebConfigStatusCode;
using LoadStatus = Gameplay::Core::WebConfigStatus;

/// Turns every result of the login into a title and a text. This one has the default texts and shows nothing; the
/// presenter that was made last serves.
class LoginMessages : public Foundation::Tracked {
public:
    using Confirm = Foundation::Handler<void()>;

    LoginMessages() { _instance = this; }
    virtual ~LoginMessages() = default;

    static LoginMessages& Instance();
    static bool IsNotNull() { return _instance != nullptr; }

    /// The message switch: while it is off, a message counts as confirmed at once.
    bool IsCanShowUI = true;
    void IfCanShowUIWaiting(bool isLock);
    void IfCanShowMessages(const std::string& title, const std::string& message, const Confirm& onConfirm);

    virtual void ShowUIPopupConfirmWithoutCancel(const std::string& title, const std::string& content,
                                                 const Confirm& onConfirm);
    virtual void ShowUIWaiting(bool /*isLock*/) {}

    std::string GetErrorCode(int32_t code) const;
    std::string GetMessageTitle(MessageTitle title) const;
    std::string GetTimeOutMessage() const;
    std::string GetMessageContent(LoaderStatus status) const;
    std::string GetMessageContent(LoadStatus status) const;
    /// For the codes of account service, login server and game server.
    std::string GetMessageContent(int32_t status) const;
    std::string GetMessageContent(Framework::StatusCode status) const;
    std::string GetMessageContent(Gameplay::Common::CreatePlayerRespCmdHelper::Result result) const;
    std::string GetMessageContent(Gameplay::Common::EnterGameRespCmdHelper::EnterGameResult result) const;

protected:
    using Wording = Gameplay::Core::LoginSystem::LoginWording;
    virtual std::string Say(const Wording& wording) const { return wording.Default; }
    virtual std::string UnknownError() const { return "伺服器發生未知錯誤，請稍候再連線"; }
    /// What is said in place of every failure to reach the servers; empty for nothing.
    virtual std::string Maintenance() const { return {}; }

private:
    static Foundation::Ref<LoginMessages> _instance;
};

/// The game's presenter: the confirm dialog, the input lock, localised texts and the maintenance notice.
class LoginMessagesHelper final : public LoginMessages {
public:
    /// While it is off, every request for the waiting lock releases the input lock.
    bool IsOpenUIWaiting = false;
    /// Raised before each message: whatever the player was waiting for is over.
    Foundation::Event<> OnMessage;

    void ShowUIPopupConfirmWithoutCancel(const std::string& title, const std::string& content,
                                         const Confirm& onConfirm) override;
    void ShowUIWaiting(bool isLock) override;

private:
    std::string Say(const Wording& wording) const override;
    std::string UnknownError() const override { return Say({"伺服器發生未知錯誤，\n請稍候再連線"}); }
    std::string Maintenance() const override;

    bool _isShowingUIWaiting = false;
};

}  // namespace Tavro::GameModel::LoginSystem
