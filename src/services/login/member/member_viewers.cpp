#include "services/login/member/member_viewers.h"

#include <regex>

#include "engine/canvas/input_field.h"
#include "engine/canvas/text.h"
#include "engine/store/settings_store.h"
#include "engine/text/localisation.h"
#include "foundation/format.h"

namespace Tavro::Brakk::UI {

using Engine::ProtectedStore;

namespace {

constexpr char CheckTheAddress[] = "請確認電子郵件是否正確";

void ShowGroupOfPlatform(const Engine::Ref<Engine::SceneObject>& android, const Engine::Ref<Engine::SceneObject>& ios) {
    if (android) android->SetActive(true);
    if (ios) ios->SetActive(false);
}

}  // namespace

bool IsEmailAddress(std::string_view text) {
    // Without nested repeats, which take a time that doubles with each letter to refuse an address.
    static const std::regex pattern(
        R"([a-zA-Z0-9]([-a-zA-Z0-9._]*[a-zA-Z0-9])?@[a-z0-9][a-z0-9-]*[a-z0-9](\.[a-z0-9][-_]?[a-z0-9]+)+)");
    constexpr size_t longest = 254;
    return text.size() <= longest && std::regex_match(text.begin(), text.end(), pattern);
}

void MemberViewer::Describe(Engine::Type<MemberViewer>& type) {
    type.Required(TAVRO_MEMBERS(MemberViewer, LoginManager));
}

void MemberViewer::OnCreate() {
    LoginManager->UIChangeTrigger.Add(this, &MemberViewer::OnUIChange);
    Object().SetActive(false);
}

void MemberViewer::OnUIChange(UIFlag) {
    // Another viewer may have changed the screen again while it was told of this one.
    if (LoginManager->CurrentFlag == FLAG) return Show();
    Object().SetActive(false);
}

void AllLoginUIViewer::Describe(Engine::Type<AllLoginUIViewer>& type) {
    using Self = AllLoginUIViewer;
    type.Inherit<MemberViewer>();
    type.Fields(TAVRO_MEMBERS(Self, AndroidButtonGroup, IOSButtonGroup));
    type.Operation("SwitchToMelkoLoginButtonClick", &Self::SwitchToMelkoLoginButtonClick);
    type.Operation("FacebookLoginButtonClick", &Self::FacebookLoginButtonClick);
    type.Operation("GoogleLoginButtonClick", &Self::GoogleLoginButtonClick);
    type.Operation("GuestLoginButtonClick", &Self::GuestLoginButtonClick);
    type.Operation("PermissionButtonClick", &Self::PermissionButtonClick);
}

void AllLoginUIViewer::Show() {
    MemberViewer::Show();
    ShowGroupOfPlatform(AndroidButtonGroup, IOSButtonGroup);
}

void BindAccountUIViewer::Describe(Engine::Type<BindAccountUIViewer>& type) {
    using Self = BindAccountUIViewer;
    type.Inherit<MemberViewer>();
    type.Fields(TAVRO_MEMBERS(Self, AndroidBindButtonGroup, IOSBindButtonGroup));
    type.Operation("BackButtonClick", &Self::BackButtonClick);
    type.Operation("MelkoBindButtonClick", &Self::MelkoBindButtonClick);
    type.Operation("FacebookBindButtonClick", &Self::FacebookBindButtonClick);
    type.Operation("GoogleBindButtonClick", &Self::GoogleBindButtonClick);
}

void BindAccountUIViewer::Show() {
    MemberViewer::Show();
    ShowGroupOfPlatform(AndroidBindButtonGroup, IOSBindButtonGroup);
}

void MelkoLoginUIViewer::Describe(Engine::Type<MelkoLoginUIViewer>& type) {
    using Self = MelkoLoginUIViewer;
    type.Inherit<MemberViewer>();
    type.Required(TAVRO_MEMBERS(Self, MailInputField, PasswordInputField, RecordCheck));
    type.Operation("MelkoLoginButtonClick", &Self::MelkoLoginButtonClick);
    type.Operation("SwitchToMelkoRegisterButtonClick", &Self::SwitchToMelkoRegisterButtonClick);
    type.Operation("RecordButtonClick", &Self::RecordButtonClick).Operation("BackButtonClick", &Self::BackButtonClick);
}

void MelkoLoginUIViewer::OnCreate() {
    MemberViewer::OnCreate();
    const auto& store = ProtectedStore::Current();
    if (!store.Has(EMAILPLAYERPREFS) || !store.Has(PASSWORDPLAYERPREFS)) return;
    MailInputField->SetContent(store.GetText(EMAILPLAYERPREFS));
    PasswordInputField->SetContent(store.GetText(PASSWORDPLAYERPREFS));
    RecordCheck->SetActive(true);
}

void MelkoLoginUIViewer::MelkoLoginButtonClick() {
    const std::string &mail = MailInputField->Content(), &password = PasswordInputField->Content();
    if (!IsEmailAddress(mail)) return LoginManager->ShowFailure(CheckTheAddress);
    auto& store = ProtectedStore::Current();
    if (RecordCheck->IsActiveSelf()) {
        store.SetText(EMAILPLAYERPREFS, mail);
        store.SetText(PASSWORDPLAYERPREFS, password);
    } else {
        store.Delete(EMAILPLAYERPREFS);
        store.Delete(PASSWORDPLAYERPREFS);
    }
    LoginManager->MelkoLogin(mail, password);
}

void MelkoRegisterUIViewer::Describe(Engine::Type<MelkoRegisterUIViewer>& type) {
    using Self = MelkoRegisterUIViewer;
    type.Inherit<MemberViewer>();
    type.Required(TAVRO_MEMBERS(Self, MailInputField, PasswordInputField, ConfirmInputField));
    type.Operation("MelkoRegisterButtonClick", &Self::MelkoRegisterButtonClick);
    type.Operation("BackButtonClick", &Self::BackButtonClick);
}

void MelkoRegisterUIViewer::MelkoRegisterButtonClick() {
    const std::string &mail = MailInputField->Content(), &password = PasswordInputField->Content();
    if (!IsEmailAddress(mail)) return LoginManager->ShowFailure(CheckTheAddress);
    if (password != ConfirmInputField->Content()) return LoginManager->ShowFailure("密碼與確認密碼不相符");
    switch (LoginManager->LastFlag) {
        case UIFlag::MelkoLogin: return LoginManager->MelkoRegister(mail, password);
        case UIFlag::BindAccount: return LoginManager->MelkoBind(mail, password);
        default: return LoginManager->ShowFailure("流程發生錯誤，請重新啟動");
    }
}

void WaitUIViewer::Describe(Engine::Type<WaitUIViewer>& type) {
    using Self = WaitUIViewer;
    type.Inherit<MemberViewer>();
    type.Required(TAVRO_MEMBERS(Self, SwitchToBindButton, LoginWayText, CounterText));
    type.Operation("SwitchToSwitchAccountButtonClick", &Self::SwitchToSwitchAccountButtonClick);
    type.Operation("SwitchToBindAccountButtonClick", &Self::SwitchToBindAccountButtonClick);
}

void WaitUIViewer::Show() {
    const auto& texts = Engine::Localisation::Current();
    const std::string* method = texts.Find(LoginManager->LoginMethod);  // an outside service has one name everywhere
    LoginWayText->SetContent(Foundation::Format(texts.Translate("<color=#F6AB00FF>{0}</color>登入"),
                                                method ? *method : LoginManager->LoginMethod));
    SwitchToBindButton->SetActive(!LoginManager->IsBind);
    if (LoginManager->WaitingTime < 1) return LoginManager->TimeUp();
    MemberViewer::Show();
    StopAllRoutines();
    StartRoutine(CountDown());
}

void WaitUIViewer::SwitchToSwitchAccountButtonClick() {
    MelkoLoginUIManager::ForgetLoginMethod();
    LoginManager->UIChange(UIFlag::AllLogin);
}

Engine::Routine WaitUIViewer::CountDown() {
    for (int32_t left = LoginManager->WaitingTime; left >= 1; --left) {
        CounterText->SetContent(Foundation::Format(
            Engine::Localisation::Current().Translate("<color=white>{0} </color>秒後自動登入"), left));
        co_await Engine::Seconds(1);
    }
    LoginManager->TimeUp();
}

void SystemMessageUIViewer::Describe(Engine::Type<SystemMessageUIViewer>& type) {
    using Self = SystemMessageUIViewer;
    type.Required(TAVRO_MEMBERS(Self, LoginManager, Title, Message));
    type.Operation("HideMessage", &Self::HideMessage);
}

void SystemMessageUIViewer::OnCreate() {
    LoginManager->SystemMessageTrigger.Add(this, &SystemMessageUIViewer::ShowMessage);
    HideMessage();
}

void SystemMessageUIViewer::ShowMessage(const std::string& title, const std::string& message) {
    Title->SetContent(title);
    Message->SetContent(message);
    Object().SetActive(true);
}

}  // namespace Tavro::Brakk::UI
