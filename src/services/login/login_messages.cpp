/*
 * Turns login results of several kinds into text for the player, and shows that text and the
 * waiting lock. The GetMessageContent overloads pick a wording, which Say translates; for
 * connection and login codes a maintenance notice replaces the errors, but not the success.
 * LoginMessages by itself shows no notice and confirms at once, so a login can go on without an
 * interface, while LoginMessagesHelper brings up a real notice and locks input.
 */
#include "services/login/login_messages.h"

#include "flow/config/service_configs.h"
#include "framework/input_constraint.h"
#include "framework/script_localization.h"
#include "ui/dialog/ask.h"

namespace Tavro::GameModel::LoginSystem {

using Framework::StatusCode;
using Gameplay::Core::InputConstrainSystem::InputConstraint;

namespace {

// Added to a result, so that all error codes that a player sees lie in one range of numbers.
constexpr int32_t KeyCreatePlayerResult = 51002000, KeyEnterGameResult = 51003000, KeyStatusCode = 51010000;

// Used without a term, so the text itself is looked up; a change here needs the same change in the
// translations.
constexpr char TimedOut[] = "連線伺服器已逾時，請稍後再連線";

}  // namespace

Foundation::Ref<LoginMessages> LoginMessages::_instance;

LoginMessages& LoginMessages::Instance() {
    if (!_instance) {
        // Made on the first call that finds no instance and kept until the program ends, so
        // callers need no null check.
        static LoginMessages silent;
        _instance = &silent;
    }
    return *_instance;
}

void LoginMessages::IfCanShowUIWaiting(bool isLock) {
    if (IsCanShowUI) ShowUIWaiting(isLock);
}

void LoginMessages::IfCanShowMessages(const std::string& title, const std::string& message, const Confirm& onConfirm) {
    if (IsCanShowUI) return ShowUIPopupConfirmWithoutCancel(title, message, onConfirm);
    // Both paths lead to onConfirm, since a caller that goes on from there would otherwise wait
    // forever.
    onConfirm.Notify();
}

void LoginMessages::ShowUIPopupConfirmWithoutCancel(const std::string&, const std::string&, const Confirm& onConfirm) {
    onConfirm.Notify();
}

std::string LoginMessages::GetErrorCode(int32_t code) const { return Say({"\n錯誤碼: "}) + std::to_string(code); }

std::string LoginMessages::GetMessageTitle(MessageTitle title) const {
    switch (title) {
        case MessageTitle::ServerError: return Say({"伺服器錯誤"});
        case MessageTitle::VersionError: return Say({"版本錯誤"});
        case MessageTitle::Login: return Say({"登入"});
        case MessageTitle::CreatePlayer: return Say({"創角"});
    }
    return Say({"提示", "UI/Popup/Prompt"});
}

std::string LoginMessages::GetTimeOutMessage() const { return Maintenance().empty() ? Say({TimedOut}) : Maintenance(); }

std::string LoginMessages::GetMessageContent(LoaderStatus status) const {
    switch (status) {
        case LoaderStatus::ServerIpSettingError: return Say({"伺服器設定錯誤"});
        case LoaderStatus::VersionParamError: return Say({"無法取得版本號資訊"});
        case LoaderStatus::WebOpenError: return Say({"無法連上伺服器"});
        default: return UnknownError();
    }
}

std::string LoginMessages::GetMessageContent(LoadStatus status) const {
    switch (status) {
        case LoadStatus::NotExistGroup:
        case LoadStatus::NotExistVersion: return Say({"版本不符，請更新App", "Error/WebConfig/PleaseUpdate"});
        case LoadStatus::Success: return Say({"成功載入資料"});
        default: return UnknownError();
    }
}

std::string LoginMessages::GetMessageContent(int32_t status) const {
    if (status == 0) return Say({"連線伺服器成功"});
    // Success is told even during maintenance; any other code gives way to the notice, which
    // carries no number.
    if (!Maintenance().empty()) return Maintenance();
    // Neither code lies in a range of FindLoginWording, so without this line a cancelled login
    // would read as an unknown error.
    if (status == 11010001 || status == 11020005) return Say({"使用者取消操作"});
    const auto* wording = Gameplay::Core::LoginSystem::FindLoginWording(status);
    // A wording only points to its text, so the string is kept here until Say is done.
    const std::string unknown = UnknownError();
    return Say(wording ? *wording : Wording{unknown.c_str(), "Error/Login/AccountServiceUnknownError"}) +
           GetErrorCode(status);
}

std::string LoginMessages::GetMessageContent(StatusCode status) const {
    if (status == StatusCode::Connect) return Say({"伺服器連線成功"});
    if (!Maintenance().empty()) return Maintenance();
    const std::string text = status == StatusCode::TimeoutDisconnect
                                 ? Say({TimedOut})
                                 : Say({"遊戲伺服器連線失敗", "Error/Login/GameServerConnectionFailed"});
    // A status with the value 3 reads as 51010003.
    return text + GetErrorCode(KeyStatusCode + static_cast<int32_t>(status));
}

std::string LoginMessages::GetMessageContent(Gameplay::Common::CreatePlayerRespCmdHelper::Result result) const {
    using enum Gameplay::Common::CreatePlayerRespCmdHelper::Result;
    switch (result) {
        case Success: return Say({"創立角色成功"});
        case NamingRuleInvalidLength: return Say({"不符合命名格式", "Error/CreatePlayer/NameInvalidFormat"});
        case NamingRuleInvalidChar: return Say({"含有不能使用的特殊符號", "Error/CreatePlayer/NameInvalidSymbol"});
        case NameUsed: return Say({"名字已被使用", "Error/CreatePlayer/NameUsed"});
        // Only results without words of their own get a number; a value of 7 here would read as
        // 51002007.
        default: return UnknownError() + GetErrorCode(KeyCreatePlayerResult + static_cast<int32_t>(result));
    }
}

std::string LoginMessages::GetMessageContent(Gameplay::Common::EnterGameRespCmdHelper::EnterGameResult result) const {
    if (result == decltype(result)::Success) return Say({"成功進入遊戲"});
    return UnknownError() + GetErrorCode(KeyEnterGameResult + static_cast<int32_t>(result));
}

void LoginMessagesHelper::ShowUIPopupConfirmWithoutCancel(const std::string& title, const std::string& content,
                                                          const Confirm& onConfirm) {
    // Input is freed first, or the player could not confirm the notice.
    ShowUIWaiting(false);
    OnMessage();
    Gameplay::Core::UI::ShowNotice(title, content, onConfirm);
}

void LoginMessagesHelper::ShowUIWaiting(bool isLock) {
    // While IsOpenUIWaiting is set, Lock and Unlock run only on a change. When it is not, each
    // call ends in Unlock, even one that asks for a lock, so a lock from before is released.
    if (IsOpenUIWaiting && isLock == _isShowingUIWaiting) return;
    _isShowingUIWaiting = IsOpenUIWaiting && isLock;
    if (_isShowingUIWaiting) return InputConstraint::Lock();
    InputConstraint::Unlock();
}

std::string LoginMessagesHelper::Say(const Wording& wording) const {
    return Framework::ScriptLocalization::Get(wording.Term ? wording.Term : wording.Default);
}

std::string LoginMessagesHelper::Maintenance() const {
    // Read anew on each call; callers take an empty text to mean no maintenance.
    return Gameplay::Core::LoginServiceConfig::Instance().MaintainMsg;
}

}  // namespace Tavro::GameModel::LoginSystem
