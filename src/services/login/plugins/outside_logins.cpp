#include "services/login/plugins/outside_logins.h"

#include "engine/core/game.h"
#include "foundation/clock.h"
#include "services/login/member/member_config.h"

namespace Tavro::Foundation::Satellite {

namespace {

const Json& Field(const Json& object, const char* name) {
    const Json* field = object.Find(name);
    if (!field) throw JsonError(std::string("The profile has no ") + name + ".");
    return *field;
}

}  // namespace

void FacebookLogin::RegistMethod() {
    LoginPlugins::RegisterPlugin(LoginSociety::Facebook,
                                 std::make_shared<FacebookLogin>(IdentityServiceOfTheDevice("FacebookUser")));
}

void FacebookLogin::Login(ThirdLoginResultDel callback) {
    if (_service->IsInitialized()) return LogIn(std::move(callback));
    const auto onInitialized = [this, callback] {
        if (_service->IsInitialized()) return LogIn(callback);
        Engine::Game::Current().Console.Info("Failed to Initialize the Facebook SDK");
        callback.Notify(Json());
    };
    _service->Initialize("", {this, onInitialized},
                         [](bool isShown) { Clock::Current().SetTimeScale(isShown ? 1 : 0); });
}

void FacebookLogin::LogIn(ThirdLoginResultDel callback) {
    const auto onLoggedIn = [this, callback](const Json& login) {
        if (login.IsNull()) return callback.Notify(Json());
        const auto onProfile = [this, callback, login](const Json& profile) {
            if (profile.IsNull()) return callback.Notify(Json());
            std::string email;
            try {
                email = ReadProfile(profile);
            } catch (const JsonError& error) {
                Engine::Game::Current().Console.Info("[FacebookLogin.Login]:{0}", error.what());
            }
            callback.Notify(
                Json::Object{{"UID", login["user_id"]}, {"AccessToken", login["access_token"]}, {"Email", email}});
            _service->LogOut();
        };
        _service->Get("/me?fields=name,email,id,picture,token_for_business,ids_for_business", {this, onProfile});
    };
    _service->LogIn({"public_profile", "email"}, {this, onLoggedIn});
}

std::string FacebookLogin::ReadProfile(const Json& profile) {
    _userName = Field(profile, "name");
    _pictureURL = Field(Field(Field(profile, "picture"), "data"), "url");
    _businessToken = Field(profile, "token_for_business").IsString() ? profile["token_for_business"] : Json();
    const auto& ids = Field(Field(profile, "ids_for_business"), "data").Items();
    _idsMap = Json::Object();
    for (const Json& id : ids) {
        const std::string& app = Field(Field(id, "app"), "id").AsString();
        if (_idsMap.Find(app)) throw JsonError("The profile names an app twice.");
        _idsMap.Set(app, Field(id, "id"));
    }
    return Field(profile, "email").AsString();
}

bool FacebookLogin::GetProperty(std::string_view propertyName, Json& value) const {
    const std::pair<std::string_view, const Json&> properties[] = {{"UserName", _userName},
                                                                   {"PictureURL", _pictureURL},
                                                                   {"IDsForBusiness", _idsMap},
                                                                   {"TokenForBusiness", _businessToken}};
    for (const auto& [name, property] : properties) {
        if (name != propertyName) continue;
        value = property;
        return true;
    }
    return SatelliteLogin::GetProperty(propertyName, value);
}

void GoogleLogin::RegistMethod() {
    LoginPlugins::RegisterPlugin(LoginSociety::Google,
                                 std::make_shared<GoogleLogin>(IdentityServiceOfTheDevice("GoogleUser")));
}

GoogleLogin::GoogleLogin(std::unique_ptr<IIdentityService> service)
    : _service(std::move(service)), _webClientId(Brakk::MemberConfig::Instance().WebClientId) {}

void GoogleLogin::Login(ThirdLoginResultDel callback) {
    _currentCallback = std::move(callback);
    if (std::exchange(_isInit, true)) return SignIn();
    _service->Initialize(_webClientId, {this, &GoogleLogin::SignIn}, nullptr);
}

void GoogleLogin::LoginFinish(const Json& user) {
    std::exchange(_currentCallback, nullptr).Notify(user.IsNull() ? Json() : Json::Object{{"UID", user["user_id"]}});
}

bool GoogleLogin::SetProperty(std::string_view propertyName, const Json& value) {
    if (propertyName != "ClientID" || !value.IsString()) return false;
    _webClientId = value.AsString();
    return true;
}

}  // namespace Tavro::Foundation::Satellite
