#include "flow/config/service_configs.h"

namespace Tavro::Gameplay::Core {

void SiteContent::Describe(Engine::Type<SiteContent>& type) {
    type.Field("Name", &SiteContent::Name);
    type.Field("AccountServiceUrl", &SiteContent::AccountServiceUrl);
    type.Field("LoginServiceIp", &SiteContent::LoginServiceIp);
    type.Field("LoginServiceUDPPort", &SiteContent::LoginServiceUDPPort);
    type.Field("LoginServiceTCPPort", &SiteContent::LoginServiceTCPPort);
    type.Field("IsTCP", &SiteContent::IsTCP);
    type.Field("LoginServiceWebSocketPort", &SiteContent::LoginServiceWebSocketPort);
    type.Field("LoginServiceWebSocketSecurePort", &SiteContent::LoginServiceWebSocketSecurePort);
    type.Field("IsWebSocketSecure", &SiteContent::IsWebSocketSecure);
    type.Field("BundleUrl", &SiteContent::BundleUrl);
    type.Field("MaintainMsg", &SiteContent::MaintainMsg);
}

void LoginServiceConfig::Describe(Engine::Type<LoginServiceConfig>& type) {
    type.Field("Ip", &LoginServiceConfig::Ip);
    type.Field("UDP", &LoginServiceConfig::UDP).Field("TCP", &LoginServiceConfig::TCP);
    type.Field("WebSocket", &LoginServiceConfig::WebSocket);
    type.Field("WebSocketSecure", &LoginServiceConfig::WebSocketSecure);
    type.Field("IsTCP", &LoginServiceConfig::IsTCP).Field("IsWebSocketSecure", &LoginServiceConfig::IsWebSocketSecure);
    type.Field("MaintainMsg", &LoginServiceConfig::MaintainMsg);
}

void AccountServiceConfig::Describe(Engine::Type<AccountServiceConfig>& type) {
    type.Field("GameCode", &AccountServiceConfig::GameCode).Field("ServiceUrl", &AccountServiceConfig::ServiceUrl);
}

void MelkoLoginConfig::Describe(Engine::Type<MelkoLoginConfig>& type) {
    type.Field("ServiceUrl", &MelkoLoginConfig::ServiceUrl);
}

}  // namespace Tavro::Gameplay::Core
