/*
 * Shows a dialog for an account and password, filled with what the protected store remembers, and
 * passes on what the player enters. The view only turns its fields and buttons into events; the
 * controller loads the scene, finds the view and listens. Cancelling hides the view instead of
 * unloading it, so opening the dialog again reuses the same one. For that reason
 * OnLoadSceneComplete runs at every opening and must not add a handler twice.
 */
#include "services/login/older/account_login_controller.h"

#include "engine/canvas/input_field.h"
#include "engine/core/game.h"
#include "engine/store/settings_store.h"
#include "flow/scenes/additive_scenes.h"

namespace Tavro::Gameplay::Halvane::UI::Login {

void UIAccountLogin::Describe(Engine::Type<UIAccountLogin>& type) {
    using Self = UIAccountLogin;
    type.Required(TAVRO_MEMBERS(Self, _accountField, _pwdField));
    // These names are plain texts, so renaming a method leaves the name under which it is
    // registered as it was.
    type.Operation("ClickAccountLoginButton", &Self::ClickAccountLoginButton);
    type.Operation("ClickAccountLoginCancelButton", &Self::ClickAccountLoginCancelButton);
    type.Operation("ClickClearAccountButton", &Self::ClickClearAccountButton);
}

void UIAccountLogin::SetAccount(const std::string& account) { _accountField->SetContent(account); }

void UIAccountLogin::SetPassword(const std::string& password) { _pwdField->SetContent(password); }

void UIAccountLogin::ClickAccountLoginButton() {
    // The handlers get copies, which stay as they were at the click even if a handler changes the
    // fields.
    OnAccountLoginButtonClick(std::string(_accountField->Content()), std::string(_pwdField->Content()));
}

}  // namespace Tavro::Gameplay::Halvane::UI::Login

namespace Tavro::Gameplay::Halvane::Login {

using Engine::ProtectedStore;

namespace {

constexpr char SavedAccountKey[] = "HV_LoginAccount", SavedPasswordKey[] = "HV_LoginPwd";
constexpr char AccountLoginScene[] = "UI_AccountLogin";

}  // namespace

void LoginInfoUtility::GetPlayerAccountInfo(std::string& account, std::string& password) {
    account = ProtectedStore::Current().GetText(SavedAccountKey);
    password = ProtectedStore::Current().GetText(SavedPasswordKey);
}

void LoginInfoUtility::SavePlayerAccountPwd(const std::string& account, const std::string& password) {
    if (!account.empty()) ProtectedStore::Current().SetText(SavedAccountKey, account);
    if (!password.empty()) ProtectedStore::Current().SetText(SavedPasswordKey, password);
}

void LoginInfoUtility::ClearPlayerAccountPwd() {
    ProtectedStore::Current().Delete(SavedAccountKey);
    ProtectedStore::Current().Delete(SavedPasswordKey);
}

void AccountLoginController::OpenAccountLogin() {
    // A scene that is already there is not loaded a second time; its view is just shown and filled
    // again.
    if (Engine::Game::Current().Scenes.Find(AccountLoginScene)) return OnLoadSceneComplete();
    Framework::LoadSceneAdditiveUtility::LoadSceneAdditive(AccountLoginScene,
                                                           {this, &AccountLoginController::OnLoadSceneComplete});
}

void AccountLoginController::OnLoadSceneComplete() {
    if (!_view) {
        // Inactive objects count too, because the view may be hidden when it is looked for. If
        // none is found, nothing opens and the owner's callback isn't called.
        _view = Engine::Game::Current().Scenes.FindFirst<UI::Login::UIAccountLogin>(/*includeInactive=*/true);
        if (!_view) return;
        // This handler is added only when the view is first found, as nothing removes it on
        // cancel.
        _view->OnClearAccountButtonClick.Add(this, &AccountLoginController::OnClear);
    }
    _view->Object().SetActive(true);
    // Removing before adding keeps a single handler when the dialog is opened again without a
    // cancel in between; otherwise one click would sign in twice.
    _view->OnAccountLoginButtonClick.Remove(this, &AccountLoginController::OnLogin);
    _view->OnAccountLoginButtonClick.Add(this, &AccountLoginController::OnLogin);
    _view->OnAccountLoginCancelButtonClick = {this, &AccountLoginController::OnCancel};
    std::string account, password;
    LoginInfoUtility::GetPlayerAccountInfo(account, password);
    _view->SetAccount(account);
    _view->SetPassword(password);
}

void AccountLoginController::OnLogin(const std::string& account, const std::string& password) {
    _callback.Notify(account, password);
    LoginInfoUtility::SavePlayerAccountPwd(account, password);
}

void AccountLoginController::OnCancel() {
    _view->Object().SetActive(false);
    // The owner isn't told of a cancel; it simply hears no account.
    _view->OnAccountLoginButtonClick.Remove(this, &AccountLoginController::OnLogin);
}

void AccountLoginController::OnClear() {
    _view->SetAccount("");
    _view->SetPassword("");
    // The entries have to be deleted, since saving empty texts would leave the old ones in place.
    LoginInfoUtility::ClearPlayerAccountPwd();
}

}  // namespace Tavro::Gameplay::Halvane::Login
