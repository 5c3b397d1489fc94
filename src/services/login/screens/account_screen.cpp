#include "services/login/screens/account_screen.h"

#include "engine/canvas/input_field.h"
#include "engine/store/settings_store.h"
#include "framework/load_ui_scene_helper.h"

namespace Tavro::Gameplay::Core::UI::Login {

using Engine::ProtectedStore;

void UIAccountLogin::Describe(Engine::Type<UIAccountLogin>& type) {
    type.Inherit<UIScene>();
    type.Fields(TAVRO_MEMBERS(UIAccountLogin, _accountText, _passwordText));
    type.Operation("ClickAccountLoginButton", &UIAccountLogin::ClickAccountLoginButton);
    type.Operation("ClickCancelButton", &UIAccountLogin::ClickCancelButton);
    type.Operation("OnAccountChange", &UIAccountLogin::OnAccountChange);
    type.Operation("OnPasswordChange", &UIAccountLogin::OnPasswordChange);
}

void UIAccountLogin::OnCreate() {
    UIScene::OnCreate();
    if (_accountText) _accountText->SetContent(_account = ProtectedStore::Current().GetText(AccountKey));
    if (_passwordText) _passwordText->SetContent(_password = ProtectedStore::Current().GetText(PasswordKey));
}

void UIAccountLogin::ClickAccountLoginButton() {
    _onAccountLoginButtonClick.Notify(_account, _password);
    ProtectedStore::Current().SetText(AccountKey, _account);
    ProtectedStore::Current().SetText(PasswordKey, _password);
}

void AccountUIHelper::Open(Callback callback) {
    LoadUISceneSystem::LoadUISceneHelper::GetUISceneInstance<UIAccountLogin>(
        LoadUISceneSystem::UIName::UI_Account_L, [callback](UIAccountLogin* screen) {
            screen->RegisterOnAccountLoginButtonClick(
                [callback](const std::string& account, const std::string& password) {
                    callback.Notify(true, account, password);
                });
            screen->RegisterOnCancelButtonClick([callback] { callback.Notify(false, "", ""); });
        });
}

}  // namespace Tavro::Gameplay::Core::UI::Login
