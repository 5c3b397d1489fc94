#pragma once

#include <string>

#include "engine/core/component.h"

namespace Tavro::Engine {
class InputField;
}

namespace Tavro::Gameplay::Halvane::UI::Login {

/// The view of the dialog for a saved account.
class UIAccountLogin : public Engine::Component {
public:
    Foundation::Event<const std::string&, const std::string&> OnAccountLoginButtonClick;
    Foundation::Handler<void()> OnAccountLoginCancelButtonClick;
    Foundation::Event<> OnClearAccountButtonClick;

    void SetAccount(const std::string& account);
    void SetPassword(const std::string& password);

    void ClickAccountLoginButton();
    void ClickAccountLoginCancelButton() { OnAccountLoginCancelButtonClick.Notify(); }
    void ClickClearAccountButton() { OnClearAccountButtonClick(); }

    static void Describe(Engine::Type<UIAccountLogin>& type);

private:
    Engine::Ref<Engine::InputField> _accountField, _pwdField;
};

}  // namespace Tavro::Gameplay::Halvane::UI::Login

namespace Tavro::Gameplay::Halvane::Login {

/// The account and password that the dialog remembers, in the protected store.
struct LoginInfoUtility {
    static void GetPlayerAccountInfo(std::string& account, std::string& password);
    /// An empty one leaves the saved one as it is.
    static void SavePlayerAccountPwd(const std::string& account, const std::string& password);
    static void ClearPlayerAccountPwd();
};

/// Opens the dialog with what is remembered, and tells its owner what the player signs in with.
class AccountLoginController : public Foundation::Tracked {
public:
    using Callback = Foundation::Handler<void(const std::string& account, const std::string& password)>;

    explicit AccountLoginController(Callback callback) : _callback(std::move(callback)) { OpenAccountLogin(); }
    void OpenAccountLogin();

private:
    void OnLoadSceneComplete();
    void OnLogin(const std::string& account, const std::string& password);
    void OnCancel();
    void OnClear();

    Callback _callback;
    Engine::Ref<UI::Login::UIAccountLogin> _view;
};

}  // namespace Tavro::Gameplay::Halvane::Login
