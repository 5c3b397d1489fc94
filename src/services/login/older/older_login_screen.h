#pragma once

#include "framework/ui_scene.h"
#include "ui/buttons/ui_button.h"

namespace Tavro::Gameplay::Core::Login::UI {

using Core::UI::UIButton;

/// The older login's screen: only its parts. UILoginAid brings them, and LoginController works them.
class UILogin : public LoadUISceneSystem::UIScene {
public:
    Engine::Ref<UIButton> EnterButton, AccountLoginButton, CustomLoginButton, SwitchAccountButton, GuestButton,
        FacebookButton, ClearButton;
    Engine::Ref<Engine::Text> MemberIDText;

    bool ShowWattingUI() const { return _showWattingUI; }
    void SetShowWattingUI(bool isShown);

    static void Describe(Engine::Type<UILogin>& type);

private:
    Engine::Ref<Engine::SceneObject> _waitingUI;
    bool _showWattingUI = false;
};

/// Hands the screen the buttons that stand in the game's own layout, and shows the version.
class UILoginAid : public Engine::Component {
public:
    static void Describe(Engine::Type<UILoginAid>& type);

private:
    void OnCreate() override;

    Engine::Ref<UILogin> _loginUI;
    Engine::Ref<UIButton> _enterButton, _accountLoginButton, _customLoginButton, _switchAccountButton, _guestButton,
        _clearButton;
    Engine::Ref<Engine::Text> _memberIDText, _versionText;
};

}  // namespace Tavro::Gameplay::Core::Login::UI

namespace Tavro::Gameplay::Core::UI::Login {

/// The terms, which a new account has to confirm.
class UIRegulation : public LoadUISceneSystem::UIScene {
public:
    Engine::Ref<UIButton> ConfirmButton;
    static void Describe(Engine::Type<UIRegulation>& type);
};

}  // namespace Tavro::Gameplay::Core::UI::Login
