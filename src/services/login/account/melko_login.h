#pragma once

#include "services/login/account/account_service_agent.h"

namespace Tavro::WebService::AccountSystem {

/// Signs in with a member's account and password, which the member-login service checks.
class MelkoLoginBase : public LoginBase {
public:
    MelkoLoginBase(std::string serviceUrl, std::string hashKey, SendWebRequest sendWebRequest);

    using LoginBase::Login;
    void Login(const std::string& account, const std::string& password, Callback callback);

    LoginWay LoginWayNumber() const override { return LoginWay::AccountPassword; }
    std::string ToString() const override;
    Foundation::Json ToJson() const override;

private:
    const std::string _serviceUrl, _hashKey;
    const SendWebRequest _sendWebRequest;
    std::string _account, _password, _token;  // of the last sign-in that was accepted
};

/// Asks the player for both, in the account screen.
class MelkoLogin final : public MelkoLoginBase {
public:
    MelkoLogin();
    void Login(Callback callback) override;
};

}  // namespace Tavro::WebService::AccountSystem
