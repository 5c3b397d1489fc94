/*
 * Opens the server's HTTP routes and answers the configuration request, from which a client learns
 * where the rest is. The constructor hands one listener to the report, account and member
 * services, then adds routes for the configuration and the files. Access and Configuration both
 * take their URLs from that listener, so the two agree. The configuration document is put together
 * anew for each request.
 */
#include "devserver/web/web_services.h"

#include "devserver/rules/tables.h"

namespace Tavro::DevServer {

using namespace Foundation;

namespace {
constexpr const char* ConfigPath = "/config";
}

// Members are initialised in the order of their declaration: Listener has to come before the
// services, which take it in their constructors. _version reads the parameter, because _settings
// is bound after it.
WebServices::WebServices(const ServerSettings& settings, Database& store, Passwords& passwords, Faults& faults)
    : Listener(settings.Address, settings.HttpPort, faults),
      Reports(Listener, store),
      _version(Json::Parse(ReadContent(settings.Content / "Core/Config/WebConfigSetting.json"))["Version"].AsString()),
      _settings(settings),
      _accounts(Listener, store),
      _members(Listener, store, passwords) {
    // The handler keeps this, so the object must stay where it is while Listener can still call
    // it.
    Listener.Route("config", ConfigPath,
                   [this](const WebRequest& request, const WebReply& reply) { reply(Configuration(request)); });
    Listener.RouteFiles("banners", "/banners/", settings.Content / "sprites/announcements");
    if (!settings.Bundles.empty()) Listener.RouteFiles("bundles", "/bundles/", settings.Bundles);
}

Framework::LocalServers WebServices::Access() const {
    return {.ConfigUrl = Listener.UrlOf(ConfigPath),
            .MemberLoginUrl = Listener.UrlOf(MemberPlatform::LoginPath),
            .MemberUrl = Listener.UrlOf("/"),
            .ReportUrl = Listener.UrlOf(ReportDesk::Path),
            .AccountKey = _accounts.Key,
            .MemberLoginKey = _members.LoginKey,
            .MemberKey = _members.ActionKey};
}

Json WebServices::Configuration(const WebRequest& request) const {
    constexpr int success = 0, notExistArgument = -1, notExistVersion = -3;
    const auto version = request.Query.find("version");
    // Only the presence of groupTag counts; its value is not read.
    if (version == request.Query.end() || !request.Query.contains("groupTag"))
        return Json::Object{{"Status", notExistArgument}};

    // A mode without an entry in the settings is told as port 0.
    const auto port = [this](ConnectionMode mode) {
        const auto found = _settings.Ports.find(mode);
        return std::to_string(found != _settings.Ports.end() ? found->second : 0);
    };
    const std::string accountUrl = Listener.UrlOf(AccountService::Path);
    const std::string bundleUrl = _settings.Bundles.empty() ? "" : Listener.UrlOf("/bundles");
    // Another version changes just the Status, to -3 instead of 0; the addresses are sent all the
    // same.
    Json document = Json::Object{{"Status", version->second == _version ? success : notExistVersion},
                                 {"AccountServiceUrl", accountUrl},
                                 {"AccountService", accountUrl},
                                 {"LoginServiceIp", _settings.Address},
                                 {"LoginServiceUDPPort", port(ConnectionMode::UDP)},
                                 {"LoginServiceWSPort", port(ConnectionMode::WebSocket)},
                                 {"LoginServiceWSSPort", port(ConnectionMode::WebSocketSecure)},
                                 {"BundleUrl", bundleUrl},
                                 {"Bundle", bundleUrl},
                                 {"ReleaseVersion", "false"},
                                 {"LogLevel", "Debug"},
                                 {"ShowReporter", "false"},
                                 {"MaintainMsg", ""},
                                 {"UseVarsk", "false"},
                                 {"VarskGameCode", "60"},
                                 {"VarskMailLogin", "true"},
                                 {"HasFastLogin", "true"},
                                 // The most that a client takes: a fighter may be without a link for 50 s.
                                 {"BattlePingWaitMs", "5000"},
                                 {"BattlePingWaitTimes", "10"}};
    // Applied last, so that the settings win over the entries above. Status stays a number where
    // its text is one: "-3" is set as -3, while a LogLevel of "3" remains text.
    for (const auto& [name, text] : _settings.Configuration) {
        int32_t status = 0;
        document.Set(name, name == "Status" && ParseNumber(text, status) ? Json(status) : Json(text));
    }
    return document;
}

}  // namespace Tavro::DevServer
