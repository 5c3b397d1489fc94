#pragma once

#include <cstdint>
#include <string>

#include "framework/config.h"
#include "framework/config_update.h"
#include "records/connection_mode.h"

// Where the services are that sign a player in. ProjectConfig fills these. Their keys stand in no file of the content:
// they come with the deployment's settings.

namespace Tavro::Gameplay::Core {

/// The addresses of one set of servers.
struct SiteContent {
    std::string Name;
    std::string AccountServiceUrl;
    std::string LoginServiceIp = "127.0.0.1";
    uint16_t LoginServiceUDPPort = 15000;
    uint16_t LoginServiceTCPPort = 15100;
    bool IsTCP = false;
    uint16_t LoginServiceWebSocketPort = 15200;
    uint16_t LoginServiceWebSocketSecurePort = 15300;
    bool IsWebSocketSecure = false;
    std::string BundleUrl;
    std::string MaintainMsg;

    SiteContent() = default;
    /// A copy under another name.
    SiteContent(std::string name, const SiteContent& other) : SiteContent(other) { Name = std::move(name); }
    friend bool operator==(const SiteContent&, const SiteContent&) = default;

    static void Describe(Engine::Type<SiteContent>& type);
};

class LoginServiceConfig : public Framework::Config<LoginServiceConfig>, public Framework::IConfigUpdateBase {
public:
    static constexpr std::string_view Folder = "Core";

    std::string Ip = "127.0.0.1";
    uint16_t UDP = 15000, TCP = 15100, WebSocket = 15200, WebSocketSecure = 15300;
    bool IsTCP = false, IsWebSocketSecure = false;
    std::string MaintainMsg;

    /// Datagrams, whatever the switches say.
    Gameplay::ConnectionMode ConnectionMode() const { return Gameplay::ConnectionMode::UDP; }
    uint16_t Port() const { return UDP; }
    bool IsMaintaining() const { return !MaintainMsg.empty(); }

    static void Describe(Engine::Type<LoginServiceConfig>& type);
};

class AccountServiceConfig : public Framework::Config<AccountServiceConfig>, public Framework::IConfigUpdateBase {
public:
    static constexpr std::string_view Folder = "Core";

    int32_t GameCode = 0;
    std::string ServiceUrl;
    std::string HashKey;  ///< signs the requests

    void OnSetAccountServiceGameCode(int32_t gameCode) { GameCode = gameCode; }
    void OnSetAccountServiceHashKey(std::string key) { HashKey = std::move(key); }

    static void Describe(Engine::Type<AccountServiceConfig>& type);
};

/// The member login.
class MelkoLoginConfig : public Framework::Config<MelkoLoginConfig>, public Framework::IConfigUpdateBase {
public:
    static constexpr std::string_view Folder = "Core";

    std::string ServiceUrl;
    std::string HashKey;  ///< signs the requests

    void OnSetMelkoLoginServiceUrl(std::string url) { ServiceUrl = std::move(url); }
    void OnSetMelkoLoginHashKey(std::string key) { HashKey = std::move(key); }

    static void Describe(Engine::Type<MelkoLoginConfig>& type);
};

}  // namespace Tavro::Gameplay::Core
