/*
 * Takes the player from the login screen through the account service and the servers into the
 * game. OnEnable wires the buttons and reads the saved account, SignIn gets an account and token,
 * and LogInAtTheServers puts them into the DataDepositoryCenter and starts the server login; its
 * success triggers the game flow. A typed account skips the account service and goes straight to
 * the servers. SaveEntered later reads the same shared values to remember who has entered. The
 * input is locked during each wait for an account, and the matching callback has to unlock it.
 */
#include "services/login/older/login_controller.h"

#include "engine/animation/animator.h"
#include "engine/canvas/text.h"
#include "engine/device/device.h"
#include "engine/store/settings_store.h"
#include "flow/config/project_config.h"
#include "flow/machine/game_flow.h"
#include "foundation/log.h"
#include "framework/data_keys.h"
#include "framework/input_constraint.h"
#include "framework/load_ui_scene_helper.h"
#include "framework/script_localization.h"
#include "services/login/login_codes.h"
#include "services/login/pipeline/player_login.h"
#include "services/login/screens/account_screen.h"
#include "ui/dialog/ask.h"

namespace Tavro::Gameplay::Core::Login {

using DataDepositorySystem::DataDepositoryCenter;
using Foundation::ShareLogger;
using InputConstrainSystem::InputConstraint;
using WebService::LoginWay;
namespace DataKeys = DataDepositorySystem::DataKeys;
namespace Terms = Framework::ScriptLocalization;

void AccountServiceLogin::GetSavedAccount(std::string& account, std::string& memberId) const {
    account = _manager.GetAccount();
    memberId = Engine::ProtectedStore::Current().GetText(ServerLogin::MemberIDKey);
}

void AccountServiceLogin::Login(LoginWay way, WebService::AccountSystem::AccountServiceAgent::Callback callback) {
    switch (way) {
        case LoginWay::Guest: return _manager.GuestLogin(std::move(callback));
        case LoginWay::AccountPassword:
        case LoginWay::Facebook: return _manager.ThirdPartyLogin(way, std::move(callback));
        // The callback isn't called for any other way. SignIn has locked the input by then and
        // relies on the callback to unlock it, so a new way needs a case here before a button may
        // use it.
        default: ShareLogger::Instance().Error("[AccountServiceLogin.Login] Invalid LoginWay.");
    }
}

void AccountServiceLogin::Reset() {
    // The saved login lies in three places: the member id, the player's record and the manager's
    // account. All three go together, so that no part of the old player outlives the rest.
    Engine::ProtectedStore::Current().Delete(ServerLogin::MemberIDKey);
    GameModel::LoginSystem::PlayerLogin::Instance().ClearRecord();
    _manager.ResetAccount();
}

void AccountServiceLogin::SaveEntered(int64_t memberId, int64_t playerId) {
    // Without a note of how the player signed in, the login counts as a typed one and nothing is
    // saved.
    if (DataDepositoryCenter::TryGetData(DataKeys::IsCustomLogin).value_or(true)) return;
    auto& info = GameModel::LoginSystem::PlayerLogin::Reloaded().Info;  // what the game's own login will find
    const std::string account = DataDepositoryCenter::TryGetData(DataKeys::ThirdPartyAccountUID).value_or("");
    // The login data belong to the account on record, so they are dropped when another account
    // takes its place and kept when the same one returns.
    if (info.Account.Account != account) info.Login = {};
    info.Account = {account, DataDepositoryCenter::TryGetData(DataKeys::ThirdPartyLoginToken).value_or("")};
    info.Player = {memberId, playerId};
    // The member id is also stored by itself, because GetSavedAccount reads it from this key and
    // not from the record.
    Engine::ProtectedStore::Current().SetText(ServerLogin::MemberIDKey, std::to_string(memberId));
    info.SaveRecord();
}

std::string AccountServiceLogin::GetErrorTip(int32_t status) {
    using enum WebService::ServiceError;
    switch (WebService::AccountSystem::AccountManager::StatusParser(status)) {
        case ConnectionFailed: return Terms::Error_Login::AccountServiceConnectionFailed;
        case VerificationFailed: return Terms::Error_Login::AccountServiceAuthenticationFailed;
        case Timeout: return Terms::Error_Login::AccountServiceTimeout;
        // The empty text is a signal: OnFinishAccountServiceLogin takes it to mean that no error
        // is to be shown.
        case UserCancel: return {};
        default: return Terms::Error_Login::AccountServiceUnknownError;
    }
}

std::string LoginController::GetErrorTip(int32_t code) {
    // The digits above the lowest seven tell where a code comes from: 11040001 gives 1, an account
    // service code. Sources 1 to 3 get that service's text.
    const int32_t source = code / 10000000;
    std::string text;
    if (source >= 1 && source <= 3) text = AccountServiceLogin::GetErrorTip(code);
    if (source == 4) text = Terms::Error_Login::LoginServerAuthenticationFailed;
    // Source 4 has a general text that a specific wording replaces; source 5 has text only if a
    // wording is found. Any other source outside 1 to 3 shows just the number.
    const auto* wording = source == 4 || source == 5 ? LoginSystem::FindLoginWording(code) : nullptr;
    if (wording) text = Terms::Get(wording->Term);
    return text + Foundation::Format("\n\nError Code: {0}", code);
}

void LoginController::Describe(Engine::Type<LoginController>& type) {
    type.Fields(TAVRO_MEMBERS(LoginController, _loginUI));
}

void LoginController::OnEnable() {
    // The component can be enabled many times, but handlers add up, so the buttons are wired only
    // the first time. Without a screen the flag stays false.
    if (_loginUI && !std::exchange(_isWired, true)) WireButtons();
    GetSavedAccount();
}

void LoginController::WireButtons() {
    const auto wire = [this](const Engine::Ref<UI::UIButton>& button, auto action) {
        // A screen may lack some of the buttons; those are passed over.
        if (button) button->OnClickCallBack.Add(this, action);
    };
    // The enter button, shown for a saved account, takes the same way as the guest button.
    wire(_loginUI->EnterButton, [this] { SignIn(LoginWay::Guest); });
    wire(_loginUI->GuestButton, [this] { SignIn(LoginWay::Guest); });
    wire(_loginUI->FacebookButton, [this] { SignIn(LoginWay::Facebook); });
    wire(_loginUI->AccountLoginButton, &LoginController::AskForAccount);
    wire(_loginUI->CustomLoginButton, &LoginController::AskForAccount);
    wire(_loginUI->ClearButton, &LoginController::AskToClear);
}

void LoginController::GetSavedAccount() {
    _accountServiceLogin = std::make_unique<AccountServiceLogin>();
    // This must be false before the return below: without a screen, SignIn would otherwise stop to
    // ask for consent to the terms.
    _isNewAccount = false;
    if (!_loginUI) return SignIn(LoginWay::Guest);
    std::string account, memberId;
    _accountServiceLogin->GetSavedAccount(account, memberId);
    _isNewAccount = account.empty();
    if (const auto& text = _loginUI->MemberIDText) {
        text->SetContent(GameModel::LoginSystem::GetFormatMemberID(memberId));
        text->Object().SetActive(!memberId.empty());
    }
    ShowButtons();
}

void LoginController::ShowButtons() {
    const bool isManual = ProjectConfig::Instance().ManualLoginUI;
    const auto& ui = *_loginUI;
    // A new account without ManualLoginUI sees only the guest and Facebook buttons; a saved one
    // with it sees enter, clear and both account buttons. The switch button stays hidden in every
    // case.
    for (const auto& [button, isShown] :
         {std::pair(ui.EnterButton, !_isNewAccount), std::pair(ui.ClearButton, !_isNewAccount),
          std::pair(ui.GuestButton, _isNewAccount), std::pair(ui.FacebookButton, _isNewAccount),
          std::pair(ui.AccountLoginButton, isManual), std::pair(ui.CustomLoginButton, isManual),
          std::pair(ui.SwitchAccountButton, false)}) {
        if (button) button->SetIsVisible(isShown);
    }
}

bool LoginController::CheckInternetReachability() {
    // The player is told here, so a caller that gets false has only to return.
    if (Engine::Device::Current().Profile().Network != Engine::NetworkReach::None) return true;
    const auto code = static_cast<int32_t>(GameClientError::Disconnected);
    Core::UI::ShowError(GetErrorTip(code));
    ShareLogger::Instance().Error("[LoginController.CheckInternetReachability] Internet disconnected.\nError code: {0}",
                                  code);
    return false;
}

void LoginController::SignIn(LoginWay way) {
    if (!CheckInternetReachability()) return;
    // A new account has to accept the terms first. The input is locked only past that point, since
    // the player must be able to press the confirm button.
    if (!_isNewAccount) {
        InputConstraint::Lock();
        return _accountServiceLogin->Login(way, {this, &LoginController::OnFinishAccountServiceLogin});
    }
    using Core::UI::Login::UIRegulation;
    const auto onTerms = [this, way](UIRegulation* terms) {
        terms->ConfirmButton->OnClickCallBack.Add(this, [this, way] {
            // The first confirmation turns the flag to false and calls SignIn again, which now
            // goes on to the account service. A second press, or a handler from another opening,
            // finds false and starts nothing.
            if (std::exchange(_isNewAccount, false)) SignIn(way);
        });
    };
    LoadUISceneSystem::LoadUISceneHelper::GetUISceneInstance<UIRegulation>("UI_Regulations_L", {this, onTerms});
}

void LoginController::AskForAccount() {
    if (!CheckInternetReachability()) return;
    // OnCustomLogin undoes this lock whether the player accepts or not.
    InputConstraint::Lock();
    Core::UI::Login::AccountUIHelper::Open({this, &LoginController::OnCustomLogin});
}

void LoginController::AskToClear() {
    Core::UI::Ask(Terms::UI_Common::Tips, Terms::UI_Login::ClearDataWarning, {this, [this] {
                                                                                  _accountServiceLogin->Reset();
                                                                                  // Reading the account again after the reset brings
                                                                                  // the member id and the buttons into line with what
                                                                                  // is now saved.
                                                                                  GetSavedAccount();
                                                                              }});
}

void LoginController::OnFinishAccountServiceLogin(int32_t status, const std::string& account,
                                                  const std::string& token) {
    // The unlock stands before every way out, so neither an error dialog nor a cancel leaves the
    // player locked out.
    InputConstraint::Unlock();
    // A status of 0 isn't enough: with an empty account or token the login is handled as a failure
    // below.
    if (status == 0 && !account.empty() && !token.empty()) return LogInAtTheServers(false, account, token);
    // The account service's own tip is asked for, because the controller's always ends with the
    // code and so is never empty.
    if (AccountServiceLogin::GetErrorTip(status).empty()) return;
    Core::UI::ShowError(GetErrorTip(status));
    ShareLogger::Instance().Error(
        "[LoginController.OnFinishAccountServiceLogin] AccountService Login failed.\nError code: {0}", status);
}

void LoginController::OnCustomLogin(bool isAccepted, const std::string& account, const std::string& password) {
    InputConstraint::Unlock();
    // The password travels where a token otherwise would, and it may be empty; an empty account
    // ends the attempt without a message.
    if (isAccepted && !account.empty()) LogInAtTheServers(true, account, password);
}

void LoginController::LogInAtTheServers(bool isCustomLogin, const std::string& account, const std::string& token) {
    // The values are set before the server login starts, so that none of an earlier attempt is
    // left. The first one tells SaveEntered whether the account may be remembered.
    DataDepositoryCenter::SetData(DataKeys::IsCustomLogin, isCustomLogin);
    DataDepositoryCenter::SetData(DataKeys::ThirdPartyAccountUID, account);
    DataDepositoryCenter::SetData(DataKeys::ThirdPartyDeviceID, "");
    DataDepositoryCenter::SetData(DataKeys::ThirdPartyLoginToken, token);
    DataDepositoryCenter::SetData(DataKeys::IsChangeLogin, false);
    // The same ServerLogin serves later attempts too, so it has to be ready for another Login
    // after a failure.
    if (!_serverLogin) _serverLogin = std::make_unique<ServerLogin>();
    _serverLogin->Login({this, &LoginController::OnFinishServerLogin});
}

void LoginController::OnFinishServerLogin(int32_t code) {
    if (code == 0) return GameFlow::Controller()->SetTrigger(GameFlow::IsFinished);
    // This callback is handed out only by LogInAtTheServers, after it has made _serverLogin, so
    // the pointer is set here.
    _serverLogin->ReLogin();
    Core::UI::ShowError(GetErrorTip(code));
    ShareLogger::Instance().Error("[LoginController.OnFinishServerLogin] Server Login failed.\nError code: {0}", code);
}

}  // namespace Tavro::Gameplay::Core::Login
