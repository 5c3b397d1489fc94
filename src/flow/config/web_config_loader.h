#pragma once

#include <string>

#include "framework/config.h"
#include "framework/config_update.h"
#include "records/web_config.h"

namespace Tavro::Gameplay::Core {

/// What the client asks the configuration server.
class WebConfigSetting : public Framework::Config<WebConfigSetting>, public Framework::IConfigUpdateBase {
public:
    static constexpr std::string_view Folder = "Core";

    std::string WebConfigUrl, GroupTag, Version;
    /// The SHA-1 thumbprint of a certificate that the server may have although the system doesn't trust it.
    std::string PinnedThumbprint;

    void OnSetWebConfigUrl(std::string url) { WebConfigUrl = std::move(url); }
    void OnSetGroupTag(std::string groupTag) { GroupTag = std::move(groupTag); }
    void OnSetVersion(std::string version) { Version = std::move(version); }

    static void Describe(Engine::Type<WebConfigSetting>& type);
};

/// The store pages that are opened when an update is required.
class UrlConfig : public Framework::Config<UrlConfig>, public Framework::IConfigUpdateBase {
public:
    static constexpr std::string_view Folder = "Core";

    std::string AppStore, GooglePlay;

    void OnSetAppStoreUrl(std::string url) { AppStore = std::move(url); }
    void OnSetGooglePlayUrl(std::string url) { GooglePlay = std::move(url); }

    static void Describe(Engine::Type<UrlConfig>& type);
};

TAVRO_ENUM(WebConfigStatusCode, int32_t, NotReady, ServerIpSettingError, VersionParamError, WebOpenError, Ready)

/// Fetches the remote configuration and keeps it for the running game. Every failure ends in a status.
class WebConfigLoader {
public:
    using StatusCode = WebConfigStatusCode;

    /// Starts a fetch, in place of one that runs; false when it lacks the version or the group.
    static bool LoadConfigFromWeb(const std::string& address, const std::string& groupTag, const std::string& version);
    /// For developers: from servers on this machine.
    static void LoadConfigFromWebTest();
    /// Of the last fetch. The answer is taken in by the call that first finds it there.
    static StatusCode LoadStatus();
    /// The last document that could be parsed; an empty one before that.
    static const WebConfig& Instance();
    /// Gives the log the level of the last document, once.
    static void ApplyLogLevel();

    /// The address with its query, whose values are not escaped.
    static std::string RequestAddress(const std::string& address, const std::string& groupTag,
                                      const std::string& version);
};

}  // namespace Tavro::Gameplay::Core
