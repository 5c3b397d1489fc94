#pragma once

#include <string>

#include "framework/ui_scene.h"

namespace Tavro::Engine {
class InputField;
}

namespace Tavro::Gameplay::Core::UI::Login {

/// Asks for an account and a password, and remembers the last ones in the protected store.
class UIAccountLogin : public LoadUISceneSystem::UIScene {
public:
    /// In the protected store.
    static constexpr char AccountKey[] = "UILastAccount", PasswordKey[] = "UILastPassword";

    using LoginAction = Foundation::Handler<void(const std::string& account, const std::string& password)>;

    void RegisterOnAccountLoginButtonClick(LoginAction action) { _onAccountLoginButtonClick = std::move(action); }
    void RegisterOnCancelButtonClick(Foundation::Handler<void()> action) { _onCancelButtonClick = std::move(action); }

    void ClickAccountLoginButton();
    void ClickCancelButton() { _onCancelButtonClick.Notify(); }
    void OnAccountChange(const std::string& text) { _account = text; }
    void OnPasswordChange(const std::string& text) { _password = text; }

    static void Describe(Engine::Type<UIAccountLogin>& type);

private:
    void OnCreate() override;

    Engine::Ref<Engine::InputField> _accountText, _passwordText;
    std::string _account, _password;
    LoginAction _onAccountLoginButtonClick;
    Foundation::Handler<void()> _onCancelButtonClick;
};

struct AccountUIHelper {
    using Callback =
        Foundation::Handler<void(bool isConfirmed, const std::string& account, const std::string& password)>;
    /// Opens the account screen; its scene says when it closes.
    static void Open(Callback callback);
};

}  // namespace Tavro::Gameplay::Core::UI::Login
