#include "services/login/member/member_screens.h"

#include "engine/device/device.h"
#include "engine/store/settings_store.h"
#include "framework/script_localization.h"
#include "services/login/login_records.h"
#include "services/login/member/member_config.h"

namespace Tavro::Brakk::UI {

using Member::LoginSociety;
using Member::MemberAnswer;
using Member::TavroMember;

void MelkoLoginUIManager::Describe(Engine::Type<MelkoLoginUIManager>& type) {
    using Self = MelkoLoginUIManager;
    type.Operation("GuestLogin", &Self::GuestLogin).Operation("TimeUp", &Self::TimeUp);
    type.Operation("FacebookLogin", &Self::FacebookLogin).Operation("GoogleLogin", &Self::GoogleLogin);
    type.Operation("PermissionLink", &Self::PermissionLink).Operation("UIChange", &Self::UIChange);
}

void MelkoLoginUIManager::OpenLoginUI(bool skipAppBoot, int32_t waitingTime, UIFlag returning) {
    WaitingTime = waitingTime;
    LoginMethod = Engine::SettingsStore::Current().GetText(LOGINMETHODPLAYERPREFS);
    const auto onBoot = [this, skipAppBoot, returning](const MemberAnswer& answer) {
        IsBind = TavroMember::Current().IsBind;
        if (answer.Status < 0 || skipAppBoot) return UIChange(UIFlag::AllLogin);
        if (answer.Status > 0) return LoginResult(-1, "", "");
        _tempGameAccount = answer.GameAccount;
        _tempToken = answer.Token;
        // Nobody but the saved account is signed in unasked: another one may have been refused by the game.
        const std::string saved = GameModel::LoginSystem::AccountInfo::LoadAccount();
        const bool isAnother = !saved.empty() && saved != answer.GameAccount;
        UIChange(LoginMethod.empty() || isAnother ? UIFlag::AllLogin : returning);
    };
    TavroMember::Current().AppBoot({this, onBoot});
}

Member::MemberActionResult MelkoLoginUIManager::SigningIn(Succeeds succeeds, std::string method, std::string failure) {
    return {this, [=, this](const MemberAnswer& answer) {
                const bool isYes = succeeds == Succeeds::AtZero ? answer.Status == 0 : answer.Status > 0;
                if (!isYes || answer.HasFailed || answer.GameAccount.empty() || answer.Token.empty())
                    return ShowFailure(failure);
                RecordLoginMethod(method);
                LoginResult(0, answer.GameAccount, answer.Token);
            }};
}

Member::MemberActionResult MelkoLoginUIManager::Binding(std::string method, std::string failure) {
    return {this, [=, this](const MemberAnswer& answer) {
                if (answer.Status != 0) return ShowFailure(failure);
                RecordLoginMethod(method);
                TimeUp();
            }};
}

void MelkoLoginUIManager::GuestLogin() {
    TavroMember::Current().DeviceLogin(SigningIn(Succeeds::AboveZero, "訪客", "訪客登入失敗"));
}

void MelkoLoginUIManager::FacebookLogin() {
    TavroMember::Current().OpenidLogin(LoginSociety::Facebook,
                                       SigningIn(Succeeds::AboveZero, "Facebook", "Facebook登入失敗"));
}

void MelkoLoginUIManager::GoogleLogin() {
    TavroMember::Current().OpenidLogin(LoginSociety::Google,
                                       SigningIn(Succeeds::AboveZero, "Google", "Google登入失敗"));
}

void MelkoLoginUIManager::MelkoLogin(const std::string& account, const std::string& password) {
    TavroMember::Current().AccPassLogin(account, password,
                                        SigningIn(Succeeds::AtZero, "Melko會員", "Melko會員登入失敗"));
}

void MelkoLoginUIManager::MelkoRegister(const std::string& account, const std::string& password) {
    TavroMember::Current().RegAccPass(account, password, SigningIn(Succeeds::AtZero, "Melko會員", "Melko會員註冊失敗"));
}

void MelkoLoginUIManager::MelkoBind(const std::string& account, const std::string& password) {
    TavroMember::Current().BindAccPass(account, password,
                                       SigningIn(Succeeds::AtZero, "Melko會員", "Melko會員綁定失敗"));
}

void MelkoLoginUIManager::FacebookBind() {
    TavroMember::Current().OpenidBind(LoginSociety::Facebook, Binding("Facebook", "Facebook綁定失敗"));
}

void MelkoLoginUIManager::GoogleBind() {
    TavroMember::Current().OpenidBind(LoginSociety::Google, Binding("Google", "Google綁定失敗"));
}

void MelkoLoginUIManager::ShowFailure(const std::string& message) {
    using Framework::ScriptLocalization::Get;
    SystemMessage(Get("錯誤!"), Get(message));
}

void MelkoLoginUIManager::UIChange(UIFlag flag) {
    LastFlag = std::exchange(CurrentFlag, flag);
    UIChangeTrigger(flag);
}

void MelkoLoginUIManager::LoginResult(int32_t status, std::string gameAccount, std::string token) {
    LoginResultHandler(status, TavroMember::Current().ClientInfo.DeviceID, gameAccount, token);
    UIChange(UIFlag::None);
}

void MelkoLoginUIManager::PermissionLink() {
    Engine::Device::Current().OpenAddress(MemberConfig::Instance().PolicyAddress);
}

void MelkoLoginUIManager::RecordLoginMethod(std::string method) {
    LoginMethod = std::move(method);
    Engine::SettingsStore::Current().SetText(LOGINMETHODPLAYERPREFS, LoginMethod);
}

void MelkoLoginUIManager::ForgetLoginMethod() {
    Engine::SettingsStore::Current().Delete(LOGINMETHODPLAYERPREFS);
    Engine::SettingsStore::Current().Flush();
}

bool MelkoLoginUIManager::WasBind() { return Engine::ProtectedStore::Current().GetInt(ISBINDPLAYERPREFS) != 0; }

void MelkoLoginUIManager::RecordIsBind() {
    Engine::ProtectedStore::Current().SetInt(ISBINDPLAYERPREFS, TavroMember::Current().IsBind);
}

}  // namespace Tavro::Brakk::UI
