#include "services/login/pipeline/web_config_state.h"

#include "flow/config/web_config_loader.h"
#include "framework/debug_logger.h"
#include "framework/web_request_sender.h"

namespace Tavro::GameModel::LoginSystem {

using Framework::DebugLogger;

namespace {

std::optional<WebConfig> ReadWebConfig(const std::string& text) {
    try {
        return WebConfig::Parse(text);
    } catch (const std::exception&) {
        return std::nullopt;
    }
}

}  // namespace

std::string Summary(const WebConfig& config) {
    std::string text =
        Foundation::Format("[WebConfig] Status: {0}({1})", config.Status, static_cast<int32_t>(config.Status));
    for (const auto& [name, value] : {std::pair("\nSkipAccountService: ", config.SkipAccountService),
                                      std::pair("\nAccountServiceUrl: ", config.AccountServiceUrl),
                                      std::pair("\nLoginServiceIp: ", config.LoginServiceIp),
                                      std::pair("\nLoginServiceUDPPort: ", config.LoginServiceUDPPort),
                                      std::pair("\nLoginServiceWSPort: ", config.LoginServiceWSPort),
                                      std::pair("\nLoginServiceWSSPort: ", config.LoginServiceWSSPort),
                                      std::pair("\nBundleUrl: ", config.BundleUrl)})
        text += name + value.value_or("");
    return text;
}

void LoadWebConfigState::Begin() {
    const auto& setting = Gameplay::Core::WebConfigSetting::Instance();
    if (setting.Version.empty() || setting.GroupTag.empty()) {
        DebugLogger::LogError("[WebConfigLoader.Load] version and groupTag is null, LoadStatus: {0}",
                              LoaderStatus::VersionParamError);
        return Fail(LoaderStatus::VersionParamError);
    }
    Framework::WebRequestSender::SendRequest(
        Gameplay::Core::WebConfigLoader::RequestAddress(setting.WebConfigUrl, setting.GroupTag, setting.Version), "",
        {this, &LoadWebConfigState::OnWebResponse});
}

void LoadWebConfigState::Fail(LoaderStatus status) {
    StateBase::Fail(MessageTitle::ServerError, LoginMessages::Instance().GetMessageContent(status));
}

void LoadWebConfigState::OnWebResponse(int statusCode, const std::string& data) {
    const auto config = statusCode == 0 ? ReadWebConfig(data) : std::nullopt;
    if (!config) {
        DebugLogger::LogError("[WebConfigLoader.OnWebResponse] LoadStatus: {0}, StatusCode: {1}({2}), Data: {3}",
                              LoaderStatus::WebOpenError, statusCode, statusCode, data);
        return Fail(LoaderStatus::WebOpenError);
    }
    DebugLogger::Log(Summary(*config));
    auto& messages = LoginMessages::Instance();
    switch (config->Status) {
        case LoadStatus::Success: OnUpdateConfig(*config); return Finish(true);
        case LoadStatus::NotExistGroup:
        case LoadStatus::NotExistVersion:
            return messages.IfCanShowMessages(messages.GetMessageTitle(MessageTitle::ServerError),
                                              messages.GetMessageContent(config->Status),
                                              {this, [this, fail = GetStateFinishEvent(false)] {
                                                   OnPleaseUpdate();
                                                   fail();
                                               }});
        default:
            DebugLogger::LogError(
                "[LoadWebConfigState.OnLoadConfigAsyncFinish] unpredictable error code, LoaderStatus: {0}, StatusCode: {1}({2})",
                LoaderStatus::Ready, statusCode, statusCode);
            StateBase::Fail(MessageTitle::ServerError, messages.GetMessageContent(config->Status));
    }
}

}  // namespace Tavro::GameModel::LoginSystem
