#pragma once

#include <memory>

#include "services/login/account/account_service_agent.h"
#include "services/login/older/older_connection.h"
#include "services/login/older/older_login_screen.h"

namespace Tavro::Gameplay::Core::Login {

/// The account service, with the account and member id that are saved.
class AccountServiceLogin {
public:
    void GetSavedAccount(std::string& account, std::string& memberId) const;
    void Login(WebService::LoginWay way, WebService::AccountSystem::AccountServiceAgent::Callback callback);
    void Reset();
    /// Whoever has entered the game takes the saved one's place, but for a typed account: this login couldn't renew it.
    static void SaveEntered(int64_t memberId, int64_t playerId);
    /// Empty when the player has cancelled.
    static std::string GetErrorTip(int32_t status);

private:
    WebService::AccountSystem::AccountManager _manager;
};

/// The older login: account service, login server and game server in a row, over its screen. Without a screen it signs
/// in as a guest at once.
class LoginController : public Engine::Component {
public:
    /// The text of a code, if it has one, and the code.
    static std::string GetErrorTip(int32_t code);
    static void Describe(Engine::Type<LoginController>& type);

private:
    void OnEnable() override;

    void WireButtons();
    void GetSavedAccount();
    void ShowButtons();
    bool CheckInternetReachability();
    void SignIn(WebService::LoginWay way);
    void AskForAccount();
    void AskToClear();
    void OnFinishAccountServiceLogin(int32_t status, const std::string& account, const std::string& token);
    void OnCustomLogin(bool isAccepted, const std::string& account, const std::string& password);
    void LogInAtTheServers(bool isCustomLogin, const std::string& account, const std::string& token);
    void OnFinishServerLogin(int32_t code);

    Engine::Ref<UI::UILogin> _loginUI;
    std::unique_ptr<AccountServiceLogin> _accountServiceLogin;
    std::unique_ptr<ServerLogin> _serverLogin;
    bool _isNewAccount = false, _isWired = false;
};

}  // namespace Tavro::Gameplay::Core::Login
