#include "login/start_login.h"

#include "login/game_server_connection.h"
#include "login/plugins/outside_logins.h"
#include "login/telemetry/operation_support.h"

namespace Tavro {

void StartLogin() {
    GameModel::LoginSystem::GameServerConnection::Instance();
    Foundation::Satellite::FacebookLogin::RegistMethod();
    Foundation::Satellite::GoogleLogin::RegistMethod();
    Brakk::Varsk::OperationSupportInterface::Initialize();
}

}  // namespace Tavro
