#include "flow/config/web_config_steps.h"

#include <algorithm>

#include "engine/device/device.h"
#include "flow/config/project_config.h"
#include "flow/config/web_config_loader.h"
#include "flow/machine/game_flow.h"
#include "framework/script_localization.h"
#include "ui/dialog/ask.h"

namespace Tavro::Gameplay::Core {

using Engine::Routine;
using Framework::DebugLogger;
namespace Terms = Framework::ScriptLocalization;

namespace {

constexpr char PleaseUpdateLog[] = "[CheckVersionEvent] Please update apk, open url";
constexpr char UnknownStatusLog[] = "[CheckVersionEvent] unpredictable error code :{0}";

bool IsFetched() { return WebConfigLoader::LoadStatus() == WebConfigStatusCode::Ready; }

std::string FetchFailureText() {
    switch (WebConfigLoader::LoadStatus()) {
        case WebConfigStatusCode::VersionParamError: return Terms::Error_WebConfig::WebConfigVersionError;
        case WebConfigStatusCode::ServerIpSettingError: return Terms::Error_WebConfig::WebConfigServerIpError;
        default: return Terms::Error_WebConfig::WebConfigError;
    }
}

bool RequiresUpdate(WebConfigStatus status) {
    return status == WebConfigStatus::NotExistGroup || status == WebConfigStatus::NotExistVersion;
}

void OpenStorePage() {
    auto& device = Engine::Device::Current();
    const std::string& system = device.Profile().OperatingSystem;
    if (system.starts_with("iPhone") || system.starts_with("iOS")) device.OpenAddress(UrlConfig::Instance().AppStore);
    if (system.starts_with("Android")) device.OpenAddress(UrlConfig::Instance().GooglePlay);
}

}  // namespace

Routine FetchWebConfig() {
    const auto& setting = WebConfigSetting::Instance();
    WebConfigLoader::LoadConfigFromWeb(setting.WebConfigUrl, setting.GroupTag, setting.Version);
    co_await Engine::Until([] { return WebConfigLoader::LoadStatus() != WebConfigStatusCode::NotReady; });
    if (IsFetched()) {
        WebConfigLoader::ApplyLogLevel();
    } else {
        Engine::Console::Current().Error("[CheckVersionEvent] Failed to load config from web because of: {0}",
                                         WebConfigLoader::LoadStatus());
    }
}

Routine WebConfigConnectHelper::PostloadHandler() {
    if (GameFlow::Controller()->GetBool(GameFlow::SkipWebConfig)) co_return;
    for (;;) {
        co_await FetchWebConfig();
        if (IsFetched()) break;
        co_await Tell(Terms::Error_Loading::ServerError, FetchFailureText());
    }
    co_await CheckStatus(WebConfigLoader::Instance().Status);
}

Routine WebConfigConnectHelper::CheckStatus(WebConfig::LoadStatus status) {
    if (RequiresUpdate(status)) {
        DebugLogger::Log(PleaseUpdateLog);
        co_await Tell(Terms::Error_WebConfig::VersionError, Terms::Error_WebConfig::PleaseUpdate);
        OpenStorePage();
        SetSkipOtherHelpersOnce();
        GameFlow::Controller()->SetTrigger(GameFlow::Relogin);
        co_return;
    }
    if (status == WebConfigStatus::Success) {
        UpdateConfig();
    } else {
        DebugLogger::LogError(UnknownStatusLog, status);
    }
    co_await Engine::NextFrame();
}

void WebConfigConnectHelper::ShowConfirmUI(std::string title, std::string content,
                                           Foundation::Handler<void()> onConfirm) {
    _isWaitingSelection = true;
    UI::ShowNotice(std::move(title), std::move(content), std::move(onConfirm));
}

Routine WebConfigConnectHelper::Tell(std::string title, std::string content) {
    ShowConfirmUI(std::move(title), std::move(content), {this, &WebConfigConnectHelper::OnConfirmSelected});
    const auto isAnswered = [this] { return !_isWaitingSelection; };
    co_await Engine::Until(isAnswered);
}

// The loader has checked the document: no conversion fails half-way.
void WebConfigConnectHelper::UpdateConfig() {
    const WebConfig& document = WebConfigLoader::Instance();
    auto& project = ProjectConfig::Instance();
    SiteContent& site = project.WebConfigSite;
    site.AccountServiceUrl = document.AccountServiceUrl.value_or("");
    site.LoginServiceIp = document.LoginServiceIp.value_or("");
    site.LoginServiceUDPPort = WebConfig::ToPort(document.LoginServiceUDPPort);
    site.LoginServiceWebSocketPort = WebConfig::ToPort(document.LoginServiceWSPort);
    site.LoginServiceWebSocketSecurePort = WebConfig::ToPort(document.LoginServiceWSSPort);
    site.MaintainMsg = document.MaintainMsg.value_or("");

    auto& flow = GameFlowConfig::Instance();
    flow.UesVarsk = document.IsUseVarsk();
    flow.VarskGameCode = document.VarskGameCode.value_or("");
    flow.IsVarskDebug = document.IsVarskDebug();

    if (!document.BundleUrl.value_or("").empty()) {
        project.BundleDownloadMode.Set(ProjectConfig::DownloadMode::FromDownloadUrl);
        site.BundleUrl = *document.BundleUrl;
    }
    project.UpdateSiteRelatedConfig(/*skipWebConfig=*/false);
}

void ConnectWebConfigEvent::OnStateEnter(Engine::Animator&, const Engine::AnimatorStateInfo&, int) {
    OnFinish = [] { Framework::SingletonHost::StartRoutine(VerifyServer()); };
    if (NeedToChangeScene(LoadScenes)) {
        ChangeScene();
    } else {
        OnFinish();
    }
}

bool ConnectWebConfigEvent::NeedToChangeScene(const std::vector<std::string>& sceneNames) {
    if (sceneNames.empty()) return false;
    const auto& scenes = Engine::Game::Current().Scenes;
    size_t open = 0;
    for (const auto& scene : scenes.Loaded()) {
        if (scene.get() == &scenes.Kept()) continue;
        if (std::ranges::find(sceneNames, scene->Name()) == sceneNames.end()) return true;
        ++open;
    }
    return open != sceneNames.size();
}

Routine ConnectWebConfigEvent::VerifyServer() {
    co_await FetchWebConfig();
    if (!IsFetched()) co_return;
    const WebConfig& document = WebConfigLoader::Instance();
    if (RequiresUpdate(document.Status)) {
        Engine::Console::Current().Info(PleaseUpdateLog);
    } else if (document.Status != WebConfigStatus::Success) {
        Engine::Console::Current().Error(UnknownStatusLog, document.Status);
    } else {
        if (!document.Bundle.value_or("").empty()) {
            auto& bundles = Framework::KessarinConfig::Instance();
            bundles.DownloadMode = ProjectConfig::DownloadMode::FromDownloadUrl;
            bundles.DownloadUrl = *document.Bundle;
        }
        AccountServiceConfig::Instance().ServiceUrl = document.AccountService.value_or("");
        GameFlow::Controller()->SetTrigger(GameFlow::IsFinished);
    }
}

template <bool (WebConfig::*Switch)() const, bool Shown>
void WebConfigSwitchMonitor<Switch, Shown>::OnCreate() {
    Object().SetActive((WebConfigLoader::Instance().*Switch)() == Shown);
}

template class WebConfigSwitchMonitor<&WebConfig::IsReleaseVersion, false>;
template class WebConfigSwitchMonitor<&WebConfig::IsButtonAccountLoginEnable, true>;
template class WebConfigSwitchMonitor<&WebConfig::IsButtonCleanEnable, true>;

}  // namespace Tavro::Gameplay::Core
