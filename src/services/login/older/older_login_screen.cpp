/*
 * Holds the parts of the older login screen and of the terms screen. UILoginAid carries references
 * set in the layout and copies them into UILogin when it is created; from then on UILogin alone is
 * what other code needs to reach them.
 */
#include "services/login/older/older_login_screen.h"

#include "engine/canvas/text.h"
#include "engine/core/game.h"
#include "flow/config/web_config_loader.h"

namespace Tavro::Gameplay::Core {

void Login::UI::UILogin::Describe(Engine::Type<UILogin>& type) {
    type.Inherit<UIScene>();
    type.Fields(TAVRO_MEMBERS(UILogin, _waitingUI, FacebookButton));
}

void Login::UI::UILogin::SetShowWattingUI(bool isShown) {
    // The flag is kept even if the layout has no waiting object, so ShowWattingUI() still returns
    // the last value set.
    _showWattingUI = isShown;
    if (_waitingUI) _waitingUI->SetActive(isShown);
}

void Login::UI::UILoginAid::Describe(Engine::Type<UILoginAid>& type) {
    using Self = UILoginAid;
    type.Fields(TAVRO_MEMBERS(Self, _loginUI, _enterButton, _accountLoginButton, _customLoginButton,
                              _switchAccountButton, _guestButton, _clearButton, _memberIDText, _versionText));
}

void Login::UI::UILoginAid::OnCreate() {
    // The hand-over happens once, in this method, so the component has no need to stay enabled.
    SetEnabled(false);
    if (!_loginUI) return Engine::Game::Current().Console.Error("[UILoginAid.Start]LoginUI is missing");
    // An unset part is skipped, so it can't overwrite a reference that the screen already has.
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
    type.Required(TAVRO_MEMBERS(UIRegulation, ConfirmButton));
}

}  // namespace Tavro::Gameplay::Core
