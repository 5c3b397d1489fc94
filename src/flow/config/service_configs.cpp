#include "flow/config/service_configs.h"

namespace Tavro::Gameplay::Core {

void SiteContent::Describe(Engine::Type<SiteContent>& type) {
    type.Fields(TAVRO_MEMBERS(SiteContent, Name, AccountServiceUrl, LoginServiceIp, LoginServiceUDPPort,
                              LoginServiceTCPPort, IsTCP, LoginServiceWebSocketPort, LoginServiceWebSocketSecurePort,
                              IsWebSocketSecure, BundleUrl, MaintainMsg));
}

void LoginServiceConfig::Describe(Engine::Type<LoginServiceConfig>& type) {
    type.Fields(TAVRO_MEMBERS(LoginServiceConfig, Ip, UDP, TCP, WebSocket, WebSocketSecure, IsTCP, IsWebSocketSecure,
                              MaintainMsg));
}

void AccountServiceConfig::Describe(Engine::Type<AccountServiceConfig>& type) {
    type.Fields(TAVRO_MEMBERS(AccountServiceConfig, GameCode, ServiceUrl));
}

void MelkoLoginConfig::Describe(Engine::Type<MelkoLoginConfig>& type) {
    type.Fields(TAVRO_MEMBERS(MelkoLoginConfig, ServiceUrl));
}

}  // namespace Tavro::Gameplay::Core
