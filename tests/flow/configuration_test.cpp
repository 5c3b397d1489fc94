/*
 * Checks how configuration reaches the parts of the game that use it. One half fetches a web
 * configuration from a local HTTP server and looks at how its members are parsed, bounded, refused
 * or replaced by defaults, and where they are handed on to. The other half changes the project's
 * master settings and checks which dependent settings follow. The configurations are reached
 * through Instance(), so most tests start a flow first and then read or change them there.
 */
#include "assets/loading/load_config.h"
#include "engine/device/device.h"
#include "flow/config/project_config.h"
#include "flow/config/web_config_loader.h"
#include "support/local_http_server.h"
#include "tests/flow/flow_rig.h"

namespace Tavro {
namespace {

using namespace Gameplay::Core;
using Framework::KessarinConfig;
using Status = WebConfigLoader::StatusCode;

// Starts a request and runs the game until it has an outcome. The result of RunUntil is dropped:
// if the wait runs out, the status is still NotReady and the caller's comparison fails.
Status Fetch(FlowRig& game, const std::string& address) {
    WebConfigLoader::LoadConfigFromWeb(address, "dev", "0.3.0.1");
    game.RunUntil([] { return WebConfigLoader::LoadStatus() != Status::NotReady; });
    return WebConfigLoader::LoadStatus();
}

TEST(WebConfig, PingSettingsAreKeptWithinTheirBounds) {
    // Milliseconds become seconds between 1 and 5: 500 is raised to 1, 2500 gives 2.5 and 9000 is
    // cut to 5. Text that is no number gives the lower bound.
    for (const auto& [text, seconds] : {std::pair{"500", 1.0f}, {"2500", 2.5f}, {"9000", 5.0f}, {"soon", 1.0f}})
        EXPECT_EQ(WebConfig{.BattlePingWaitMs = text}.BattlePingWaitSecs(), seconds) << text;
    // The number of times is kept between 0 and 10, so -4 becomes 0 and 30 becomes 10.
    for (const auto& [text, times] : {std::pair{"-4", 0}, {"7", 7}, {"30", 10}, {"", 0}})
        EXPECT_EQ(WebConfig{.BattlePingWaitTimes = text}.BattlePingWaitTimesInt(), times) << text;
}

TEST(WebConfig, TheStepHandsTheDocumentOnAbsentMembersToo) {
    // Declared before the server, whose handler writes to it, and so destroyed after it.
    std::string request;
    const LocalHttpServer server([&](const std::string& sent) {
        request = sent;
        return LocalHttpServer::Ok(R"({"Status": 0, "LoginServiceUDPPort": "5055", "ShowReporter": " FALSE ",
            "LogLevel": "Warn", "BundleUrl": "", "MaintainMsg": "Back at noon", "UseVarsk": "True", "New": [1]})");
    });
    FlowRig game;
    game.StartFlow(R"("Fetch": {"GameDataLoadEvent": {"_gameDataLoaderHelpers": [{"WebConfigConnectHelper": {}}]}})");
    ProjectConfig::Instance().WebConfigUrl.Set(server.Address());
    // The answer does not mention the download mode, so the value from before the fetch must
    // survive it.
    const auto modeBefore = KessarinConfig::Instance().DownloadMode;
    // The fetch succeeds although "New" is an unknown member and not even text.
    ASSERT_TRUE(game.RunUntilSettled("Fetch"));

    const std::string version = Engine::DeviceProfile().Version;
    // The blank after the group tag ends the address in the HTTP request line, which proves that
    // no further parameter follows.
    EXPECT_NE(request.find("?version=" + version + "&groupTag=dev "), std::string::npos) << request;
    EXPECT_EQ(ProjectConfig::Instance().Version(), version);
    const auto& login = LoginServiceConfig::Instance();
    // Of the ports only UDP was sent, as text. The absent ones are handed on too, each with its
    // own default: 0 for WebSocket but 15100 for TCP.
    EXPECT_EQ(std::tie(login.Ip, login.UDP, login.WebSocket, login.TCP), std::tuple("", 5055, 0, 15100));
    EXPECT_EQ(login.MaintainMsg, "Back at noon");
    EXPECT_EQ(AccountServiceConfig::Instance().ServiceUrl, "");
    EXPECT_TRUE(GameFlowConfig::Instance().UesVarsk);
    // Blanks around a switch and its capitals do not matter: " FALSE " is read as false.
    EXPECT_FALSE(WebConfigLoader::Instance().IsShowReporter());
    EXPECT_EQ(Framework::DebugLogger::Level(), Foundation::LogLevel::Warn);
    EXPECT_EQ(KessarinConfig::Instance().DownloadMode, modeBefore);
}

TEST(WebConfig, WhatCannotBeUsedWholeIsAFailedFetch) {
    FlowRig game;
    game.StartFlow();
    // In turn: no JSON, JSON that is not an object, a status given as text instead of a number, a
    // log level in the wrong case, a port above 65535, and a usable body under an HTTP error. One
    // bad member is enough to refuse the whole document.
    const std::pair<std::string, int> answers[] = {{"<html>", 200},
                                                   {"[]", 200},
                                                   {R"({"Status": "0"})", 200},
                                                   {R"({"LogLevel": "warn"})", 200},
                                                   {R"({"LoginServiceUDPPort": "70000"})", 200},
                                                   {"{}", 503}};
    for (const auto& answer : answers) {
        // Each answer gets a server of its own, which lives until the end of the round and so
        // outlasts the fetch.
        const LocalHttpServer server([&](const auto&) { return LocalHttpServer::Ok(answer.first, answer.second); });
        EXPECT_EQ(Fetch(game, server.Address()), Status::WebOpenError) << answer.first;
        EXPECT_EQ(game.TakeErrors("[WebConfigLoader.RespCallback] ErrMsg: "), 1) << answer.first;
    }
    // An address that is not HTTP fails like the others but is reported from the sending side,
    // with two errors.
    EXPECT_EQ(Fetch(game, "file:///etc/hostname"), Status::WebOpenError);
    EXPECT_EQ(game.TakeErrors("[WebConfigLoader.SendWebRequest]"), 2);
    // These parameters are refused within the call: it returns false and the status is set without
    // a frame being run.
    EXPECT_FALSE(WebConfigLoader::LoadConfigFromWeb(game.Servers.Access().ConfigUrl, "", "1"));
    EXPECT_EQ(WebConfigLoader::LoadStatus(), Status::VersionParamError);
}

TEST(WebConfig, ASwitchThatCantBeReadShutsNobodyOut) {
    FlowRig game;
    game.StartFlow();
    const LocalHttpServer server([](const auto&) {
        return LocalHttpServer::Ok(R"({"ShowReporter": "yes", "HasFastLogin": "no", "PatchStage": "last",
                                       "ReleaseVersion": "1", "UseVarsk": "true"})");
    });
    EXPECT_EQ(Fetch(game, server.Address()), Status::Ready);
    // The fetch is Ready, but each switch that could not be read leaves one error that names it.
    for (const char* name : {"ShowReporter", "HasFastLogin", "PatchStage", "ReleaseVersion"})
        EXPECT_EQ(game.TakeErrors(name), 1) << name;
    const WebConfig& config = WebConfigLoader::Instance();
    // Unreadable text falls back to true, even the "no" of HasFastLogin; UseVarsk was readable and
    // is taken as sent.
    EXPECT_TRUE(config.IsShowReporter() && config.IsHasFastLogin() && config.IsUseVarsk());
    EXPECT_TRUE(config.IsReleaseVersion()) << "or a release would open its developer tools";
    // "last" is not a known stage, so the index is the default of 2.
    EXPECT_EQ(config.PatchStageIndex(), 2);
    // The tolerance belongs to the loader: a WebConfig filled directly with the same text throws
    // when it is asked.
    EXPECT_THROW(WebConfig{.ShowReporter = "yes"}.IsShowReporter(), std::invalid_argument);

    // CanHold judges a value before it is used. Names are case-sensitive, as "showReporter" shows,
    // and so are log levels, whereas switches ignore case and blanks. Status accepts -3 but not 5.
    for (const auto& [name, text, isTaken] : {std::tuple("ShowReporter", " False", true),
                                              {"ShowReporter", "yes", false},
                                              {"showReporter", "true", false},
                                              {"Status", "-3", true},
                                              {"Status", "5", false},
                                              {"LogLevel", "Warn", true},
                                              {"LogLevel", "warn", false},
                                              {"LoginServiceUDPPort", "70000", false},
                                              {"MaintainMsg", "Back at noon", true}})
        EXPECT_EQ(WebConfig::CanHold(name, text), isTaken) << name << "=" << text;
}

TEST(WebConfig, AnUntrustedCertificatePassesOnlyByItsPinnedThumbprint) {
    FlowRig game;
    game.StartFlow();
    // The body is acceptable, so the certificate alone decides the outcome.
    const LocalHttpServer server([](const auto&) { return LocalHttpServer::Ok("{}"); }, /*secure=*/true);
    // Tries no pin, a wrong one and the server's own; only the last may end in Ready.
    for (const std::string& pinned : {std::string(), std::string(40, 'A'), server.Thumbprint()}) {
        WebConfigSetting::Instance().PinnedThumbprint = pinned;
        EXPECT_EQ(Fetch(game, server.Address()) == Status::Ready, pinned == server.Thumbprint());
    }
    // One error for each of the two refused connections.
    EXPECT_EQ(game.TakeErrors("ErrMsg"), 2);
}

TEST(WebConfig, TheOlderStateTakesItsOwnMembersAndMonitorsFollowTheSwitches) {
    FlowRig game;
    // The answers are configured before the flow starts, as its first state fetches them. The
    // older state reads the bundle address from "Bundle", while the document for the newer step
    // has a "BundleUrl".
    game.Servers.Configure("Bundle", "http://bundles.example");
    game.Servers.Configure("ReleaseVersion", "true");
    game.Servers.Configure("ButtonCleanEnable", "false");
    game.StartFlow(R"("Older": {"ConnectWebConfigEvent": {"LoadScenes": ["A"]},
                               "transitions": [{"to": "Again", "when": "IsFinished"}]})");
    ASSERT_TRUE(game.RunUntilState("Again"));
    EXPECT_EQ(KessarinConfig::Instance().DownloadUrl, "http://bundles.example");
    game.Build(R"([{"name": "Console", "WebConfigMonitor": {}}, {"name": "Clean", "IsButtonCleanEnableMonitor": {}},
                   {"name": "Account", "IsButtonAccountLoginEnableMonitor": {}}])");
    // Find returns active objects only. The console is hidden in a release version and "Clean" by
    // its own switch; "Account" stays because its switch was not sent and counts as on.
    EXPECT_TRUE(!game.Find("Console") && !game.Find("Clean") && game.Find("Account"));
}

TEST(ProjectConfig, PassesOnlyAChangedValueOnUnlessForced) {
    FlowRig game;
    game.StartFlow();
    auto& project = ProjectConfig::Instance();
    auto& setting = WebConfigSetting::Instance();
    // The flag and the text are planted, so that any write from the project settings becomes
    // visible.
    setting.HasChanged = false;
    setting.Version = "stale";
    // Setting the value it already has returns false, and "stale" stays in place.
    EXPECT_FALSE(project.Version.Set(project.Version()));
    // A real change returns true and reaches two receivers, the flow's and the loader's
    // SkipAssetBundle, but not the web settings.
    EXPECT_TRUE(project.LoadType.Set(BuildLoadType::assetBundle));
    EXPECT_FALSE(GameFlowConfig::Instance().SkipAssetBundle ||
                 Framework::LoadSystem::LoadConfig::Instance().SkipAssetBundle);
    EXPECT_FALSE(setting.HasChanged);

    project.ForceWrite = true;
    // The return value still tells whether the value changed, so it is false, yet with ForceWrite
    // the receiver is written all the same.
    EXPECT_FALSE(project.Version.Set(project.Version()));
    EXPECT_TRUE(setting.HasChanged);
    EXPECT_EQ(setting.Version, project.Version());
}

TEST(ProjectConfig, TheSiteInUseIsTheSelectedOneOrThatOfTheRemoteConfiguration) {
    FlowRig game;
    game.StartFlow();
    auto& project = ProjectConfig::Instance();
    // A reference to the live configuration, so the checks below see each change without fetching
    // it again.
    const auto& login = LoginServiceConfig::Instance();
    SiteContent site = project.SiteSetting.front();
    site.LoginServiceIp = "10.0.0.1";
    project.WebConfigSite.LoginServiceIp = "10.0.0.2";
    // Editing a stored site does not touch the address in use while the remote configuration is in
    // charge.
    project.UpdateLocalSite(0, site);
    EXPECT_EQ(login.Ip, "127.0.0.1");
    // Switching is what hands a site on: skipping the web configuration selects the local site,
    // and going back selects WebConfigSite.
    project.SetSkipWebConfig(true);
    EXPECT_EQ(login.Ip, "10.0.0.1");
    project.SetSkipWebConfig(false);
    EXPECT_EQ(login.Ip, "10.0.0.2");
    // With the selected site deleted, skipping the web configuration must leave the last address
    // standing.
    project.DeleteSite(0);
    project.SetSkipWebConfig(true);
    EXPECT_EQ(login.Ip, "10.0.0.2");
}

// The shipped assets must say what the master settings would have given them.
TEST(ProjectConfig, AgreesWithTheAssetsThatReceiveFromIt) {
    FlowRig game;
    game.StartFlow();
    // Nothing is set in this test: both sides are compared as loaded, so changing a default in one
    // place means changing the other as well.
    const auto& project = ProjectConfig::Instance();
    const auto& flow = GameFlowConfig::Instance();
    EXPECT_EQ(project.Version(), WebConfigSetting::Instance().Version);
    EXPECT_EQ(project.GroupTag(), WebConfigSetting::Instance().GroupTag);
    EXPECT_EQ(project.SkipWebConfig(), flow.SkipWebConfig);
    EXPECT_EQ(project.SkipLogin(), flow.SkipLogin);
    // Not a plain copy: bundles are skipped exactly when the load type is resources.
    EXPECT_EQ(project.LoadType() == BuildLoadType::resources, flow.SkipAssetBundle);
    EXPECT_EQ(project.BundleDownloadMode(), KessarinConfig::Instance().DownloadMode);
    EXPECT_EQ(project.AccountServiceGameCode(), AccountServiceConfig::Instance().GameCode);
    EXPECT_EQ(project.GooglePlayUrl(), UrlConfig::Instance().GooglePlay);
}

}  // namespace
}  // namespace Tavro
