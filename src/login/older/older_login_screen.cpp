#include "login/older/older_login_screen.h"

#include "engine/canvas/text.h"
#include "engine/core/game.h"
#include "flow/config/web_config_loader.h"

namespace Tavro::Gameplay::Core {

void Login::UI::UILogin::Describe(Engine::Type<UILogin>& type) {
    type.Inherit<UIScene>();
    type.Field("_waitingUI", &UILogin::_waitingUI).Field("FacebookButton", &UILogin::FacebookButton);
}

void Login::UI::UILogin::SetShowWattingUI(bool isShown) {
    _showWattingUI = isShown;
    if (_waitingUI) _waitingUI->SetActive(isShown);
}

void Login::UI::UILoginAid::Describe(Engine::Type<UILoginAid>& type) {
    using Self = UILoginAid;
    type.Field("_loginUI", &Self::_loginUI).Field("_enterButton", &Self::_enterButton);
    type.Field("_accountLoginButton", &Self::_accountLoginButton)
        .Field("_customLoginButton", &Self::_customLoginButton);
    type.Field("_switchAccountButton", &Self::_switchAccountButton).Field("_guestButton", &Self::_guestButton);
    type.Field("_clearButton", &Self::_clearButton).Field("_memberIDText", &Self::_memberIDText);
    type.Field("_versionText", &Self::_versionText);
}

void Login::UI::UILoginAid::OnCreate() {
    SetEnabled(false);
    if (!_loginUI) return Engine::Game::Current().Console.Error("[UILoginAid.Start]LoginUI is missing");
    const auto hand = [](const auto& part, auto& slot) {
        if (part) slot = part;
    };
    hand(_enterButton, _loginUI->EnterButton);
    hand(_accountLoginButton, _loginUI->AccountLoginButton);
    hand(_customLoginButton, _loginUI->CustomLoginButton);
    hand(_switchAccountButton, _loginUI->SwitchAccountButton);
    hand(_guestButton, _loginUI->GuestButton);
    hand(_clearButton, _loginUI->ClearButton);
    hand(_memberIDText, _loginUI->MemberIDText);
    if (_versionText) _versionText->SetContent(WebConfigSetting::Instance().Version);
}

void UI::Login::UIRegulation::Describe(Engine::Type<UIRegulation>& type) {
    type.Inherit<UIScene>();
    type.Required("ConfirmButton", &UIRegulation::ConfirmButton);
}

}  // namespace Tavro::Gameplay::Core
