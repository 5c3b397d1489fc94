#include "services/login/start_login.h"

#include "services/login/game_server_connection.h"
#include "services/login/plugins/outside_logins.h"
#include "services/login/telemetry/operation_support.h"

namespace Tavro {

void StartLogin() {
    GameModel::LoginSystem::GameServerConnection::Instance();
    Foundation::Satellite::FacebookLogin::RegistMethod();
    Foundation::Satellite::GoogleLogin::RegistMethod();
    Brakk::Varsk::OperationSupportInterface::Initialize();
}

}  // namespace Tavro
