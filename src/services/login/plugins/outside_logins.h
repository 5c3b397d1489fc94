#pragma once

#include "engine/core/type_registry.h"
#include "services/login/plugins/identity_service.h"
#include "services/login/plugins/login_plugins.h"

namespace Tavro::Foundation::Satellite {

/// Gives "UID", "AccessToken" and "Email", and keeps the profile for its properties. Each sign-in asks the user anew.
class FacebookLogin final : public SatelliteLogin {
public:
    static void RegistMethod();
    explicit FacebookLogin(std::unique_ptr<IIdentityService> service) : _service(std::move(service)) {}

    bool IsAvailable() const override { return _service->IsAvailable(); }
    void Login(ThirdLoginResultDel callback) override;
    bool GetProperty(std::string_view propertyName, Json& value) const override;

private:
    void LogIn(ThirdLoginResultDel callback);
    /// Gives the e-mail address. Throws at the first thing that is missing.
    std::string ReadProfile(const Json& profile);

    const std::unique_ptr<IIdentityService> _service;
    Json _userName = "", _pictureURL = "", _idsMap, _businessToken = "";
};

/// Gives "UID". A newer sign-in takes over the answer of one that hasn't ended.
class GoogleLogin final : public SatelliteLogin {
public:
    static void RegistMethod();
    explicit GoogleLogin(std::unique_ptr<IIdentityService> service);

    bool IsAvailable() const override { return _service->IsAvailable(); }
    void Login(ThirdLoginResultDel callback) override;
    /// "ClientID" counts until the first sign-in.
    bool SetProperty(std::string_view propertyName, const Json& value) override;

private:
    void SignIn() { _service->LogIn({}, {this, &GoogleLogin::LoginFinish}); }
    void LoginFinish(const Json& user);

    const std::unique_ptr<IIdentityService> _service;
    ThirdLoginResultDel _currentCallback;
    std::string _webClientId;
    bool _isInit = false;
};

/// Hides its object, when that is created, unless this device can sign in with that service.
class LoginProviderMonitor : public Engine::Component {
public:
    static void Describe(Engine::Type<LoginProviderMonitor>& type) {
        type.Fields(TAVRO_MEMBERS(LoginProviderMonitor, _society));
    }

private:
    void OnCreate() override { Object().SetActive(LoginPlugins::GetInstance(_society)->IsAvailable()); }

    LoginSociety _society = LoginSociety::Guest;
};

}  // namespace Tavro::Foundation::Satellite
