#include "flow/config/web_config_loader.h"

#include "engine/device/http.h"

namespace Tavro::Gameplay::Core {

using Framework::DebugLogger;

namespace {

constexpr std::chrono::milliseconds FetchTimeOut{2000};

struct WebConfigFetch {
    WebConfigStatusCode Status = WebConfigStatusCode::NotReady;
    WebConfig Document;
    std::optional<Foundation::LogLevel> WaitingLevel;
    std::string Address;
    std::shared_ptr<Engine::HttpExchange> Exchange;

    static WebConfigFetch& Current() { return Engine::Game::Current().System<WebConfigFetch>(); }

    /// Whether the answer is a document that can be used.
    bool Take(const Engine::HttpAnswer& answer) {
        auto& console = Engine::Console::Current();
        if (answer.Failure == Engine::HttpFailure::BadAddress) {
            console.Error("[WebConfigLoader.SendWebRequest] fail to connect url: {0}", Address);
            console.Error("[WebConfigLoader.SendWebRequest] ErrMsg: {0}", answer.Error);
            return false;
        }
        try {
            if (answer.Failure != Engine::HttpFailure::None) throw std::runtime_error(answer.Error);
            if (answer.Code >= 400) throw std::runtime_error(Foundation::Format("HTTP status {0}", answer.Code));
            if (answer.Code != 200) return false;
            WebConfig fetched = WebConfig::Parse(answer.Body);
            // First: the switches of the document in use are read at any time.
            for (const std::string& name : fetched.DropUnreadable())
                console.Error("[WebConfigLoader.RespCallback] {0} can't be read, and has its default.", name);
            for (const auto& port :
                 {fetched.LoginServiceUDPPort, fetched.LoginServiceWSPort, fetched.LoginServiceWSSPort})
                WebConfig::ToPort(port);
            Document = std::move(fetched);
            WaitingLevel = Document.ParsedLogLevel();
            return true;
        } catch (const std::exception& error) {
            console.Error("[WebConfigLoader.RespCallback] ErrMsg: {0}", error.what());
            return false;
        }
    }
};

}  // namespace

void WebConfigSetting::Describe(Engine::Type<WebConfigSetting>& type) {
    type.Fields(TAVRO_MEMBERS(WebConfigSetting, WebConfigUrl, GroupTag, Version, PinnedThumbprint));
}

void UrlConfig::Describe(Engine::Type<UrlConfig>& type) { type.Fields(TAVRO_MEMBERS(UrlConfig, AppStore, GooglePlay)); }

std::string WebConfigLoader::RequestAddress(const std::string& address, const std::string& groupTag,
                                            const std::string& version) {
    return address + "?version=" + version + "&groupTag=" + groupTag;
}

bool WebConfigLoader::LoadConfigFromWeb(const std::string& address, const std::string& groupTag,
                                        const std::string& version) {
    auto& fetch = WebConfigFetch::Current();
    if (const auto running = std::exchange(fetch.Exchange, nullptr)) running->Cancel();
    if (version.empty() || groupTag.empty()) {
        fetch.Status = StatusCode::VersionParamError;
        return false;
    }
    fetch.Status = StatusCode::NotReady;
    fetch.Address = RequestAddress(address, groupTag, version);
    DebugLogger::Log("[WebConfigLoader.SendWebRequest] requestAddress = {0}", fetch.Address);
    fetch.Exchange = Engine::Game::Current().System<Engine::Http>().Send(
        {.Address = fetch.Address,
         .TimeOut = FetchTimeOut,
         .PinnedThumbprint = WebConfigSetting::Instance().PinnedThumbprint});
    return true;
}

void WebConfigLoader::LoadConfigFromWebTest() { LoadConfigFromWeb("http://127.0.0.1:15080/config", "dev", "0.3.0.1"); }

WebConfigStatusCode WebConfigLoader::LoadStatus() {
    auto& fetch = WebConfigFetch::Current();
    if (fetch.Exchange && fetch.Exchange->IsDone()) {
        const auto exchange = std::exchange(fetch.Exchange, nullptr);
        fetch.Status = fetch.Take(exchange->Answer()) ? StatusCode::Ready : StatusCode::WebOpenError;
    }
    return fetch.Status;
}

const WebConfig& WebConfigLoader::Instance() { return WebConfigFetch::Current().Document; }

void WebConfigLoader::ApplyLogLevel() {
    const auto level = std::exchange(WebConfigFetch::Current().WaitingLevel, std::nullopt);
    if (!level) return;
    DebugLogger::SetOutputToConsole(*level != Foundation::LogLevel::Off);
    DebugLogger::SetLevel(*level);
}

}  // namespace Tavro::Gameplay::Core
