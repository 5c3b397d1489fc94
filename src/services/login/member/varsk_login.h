#pragma once

#include "services/login/account/account_service_agent.h"

namespace Tavro::GameModel::LoginSystem {

TAVRO_ENUM(VarskLoginErrorCode, int32_t, PluginNotFound = 11040001, JsonError = 11040002, LoginError = 11040003,
           NetWorkError = 11041000)

/// Signs in to the account service with what the member platform's own screens come to.
class VarskLogin final : public WebService::AccountSystem::LoginBase {
public:
    WebService::LoginWay LoginWayNumber() const override { return WebService::LoginWay::Varsk; }
    void Login(Callback callback) override;
    std::string ToString() const override;
    Foundation::Json ToJson() const override;

private:
    void LoginResult(int32_t status, const std::string& deviceId, const std::string& account, const std::string& token);

    int32_t _gameCode = 60, _isDebug = 1;
    std::string _deviceID, _account, _token;
    Callback _loginCallback;
};

}  // namespace Tavro::GameModel::LoginSystem
