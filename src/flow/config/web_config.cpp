#include "flow/config/web_config.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "foundation/json.h"
#include "foundation/text.h"

namespace Tavro::Gameplay::Core {

namespace {

constexpr std::pair<std::string_view, WebConfig::Text WebConfig::*> WireMembers[] = {
    {"SkipAccountService", &WebConfig::SkipAccountService},
    {"AccountServiceUrl", &WebConfig::AccountServiceUrl},
    {"LoginServiceIp", &WebConfig::LoginServiceIp},
    {"LoginServiceUDPPort", &WebConfig::LoginServiceUDPPort},
    {"LoginServiceWSPort", &WebConfig::LoginServiceWSPort},
    {"LoginServiceWSSPort", &WebConfig::LoginServiceWSSPort},
    {"BundleUrl", &WebConfig::BundleUrl},
    {"Version", &WebConfig::Version},
    {"ServerIp", &WebConfig::ServerIp},
    {"Port", &WebConfig::Port},
    {"Bundle", &WebConfig::Bundle},
    {"AccountService", &WebConfig::AccountService},
    {"OfficalSite", &WebConfig::OfficalSite},
    {"FacebookFans", &WebConfig::FacebookFans},
    {"GameAnnouncemet", &WebConfig::GameAnnouncemet},
    {"ReleaseVersion", &WebConfig::ReleaseVersion},
    {"ButtonCleanEnable", &WebConfig::ButtonCleanEnable},
    {"ButtonAccountLoginEnable", &WebConfig::ButtonAccountLoginEnable},
    {"ShowReporter", &WebConfig::ShowReporter},
    {"LogLevel", &WebConfig::LogLevel},
    {"MaintainMsg", &WebConfig::MaintainMsg},
    {"PatchStage", &WebConfig::PatchStage},
    {"UseVarsk", &WebConfig::UseVarsk},
    {"VarskGameCode", &WebConfig::VarskGameCode},
    {"VarskIsDebug", &WebConfig::VarskIsDebug},
    {"VarskMailLogin", &WebConfig::VarskMailLogin},
    {"VarskGoogleLogin", &WebConfig::VarskGoogleLogin},
    {"UseFirebase", &WebConfig::UsePushMessaging},
    {"HasFastLogin", &WebConfig::HasFastLogin},
    {"BattlePingWaitMs", &WebConfig::BattlePingWaitMs},
    {"BattlePingWaitTimes", &WebConfig::BattlePingWaitTimes},
};

std::optional<int32_t> WholeNumber(const WebConfig::Text& text) {
    int32_t number = 0;
    if (!text || !Foundation::ParseNumber(Foundation::Trim(*text), number)) return std::nullopt;
    return number;
}

[[noreturn]] void FailOnText(const std::string& text, const std::string& kind) {
    throw std::invalid_argument("\"" + text + "\" is no " + kind + ".");
}

}  // namespace

WebConfig WebConfig::Parse(std::string_view document) {
    const auto json = Foundation::Json::Parse(document);
    if (!json.IsObject()) throw std::invalid_argument("The document is no JSON object.");
    WebConfig config;
    if (const auto& status = json["Status"]; !status.IsNull()) {
        if (!status.IsInteger() || !std::in_range<int32_t>(status.AsInteger())) FailOnText(status.Dump(), "status");
        config.Status = static_cast<LoadStatus>(status.AsInteger());
    }
    for (const auto& [name, member] : WireMembers) {
        const auto& value = json[name];
        if (value.IsArray() || value.IsObject()) throw std::invalid_argument(std::string(name) + " is no text.");
        if (!value.IsNull()) config.*member = value.IsString() ? value.AsString() : value.Dump();
    }
    return config;
}

bool WebConfig::ToSwitch(const Text& text, bool whenAbsent) {
    if (!text) return whenAbsent;
    const std::string word = Foundation::ToLowerAscii(Foundation::Trim(*text));
    if (word != "true" && word != "false") FailOnText(*text, "switch");
    return word == "true";
}

uint16_t WebConfig::ToPort(const Text& text) {
    if (!text) return 0;
    const auto number = WholeNumber(text);
    if (!number || !std::in_range<uint16_t>(*number)) FailOnText(*text, "port");
    return static_cast<uint16_t>(*number);
}

int32_t WebConfig::PatchStageIndex() const {
    const auto number = WholeNumber(PatchStage.value_or("2"));
    if (!number) FailOnText(*PatchStage, "patch stage");
    return *number;
}

Foundation::LogLevel WebConfig::ParsedLogLevel() const {
    using Level = Foundation::LogLevel;
    if (!LogLevel) return Level::Debug;
    if (const auto named = Foundation::ParseEnum<Level>(Foundation::Trim(*LogLevel))) return *named;
    const auto number = WholeNumber(LogLevel);
    if (!number || !Foundation::IsDefined(static_cast<Level>(*number))) FailOnText(*LogLevel, "log level");
    return static_cast<Level>(*number);
}

float WebConfig::BattlePingWaitSecs() const {
    return static_cast<float>(std::clamp(WholeNumber(BattlePingWaitMs).value_or(0), 1000, 5000)) / 1000;
}

int32_t WebConfig::BattlePingWaitTimesInt() const {
    return std::clamp(WholeNumber(BattlePingWaitTimes).value_or(0), 0, 10);
}

void WebConfig::Check() const {
    for (const Text* text : {&ReleaseVersion, &ButtonCleanEnable, &ButtonAccountLoginEnable, &ShowReporter, &UseVarsk,
                             &VarskIsDebug, &VarskMailLogin, &VarskGoogleLogin, &UsePushMessaging, &HasFastLogin})
        ToSwitch(*text, false);
    for (const Text* text : {&LoginServiceUDPPort, &LoginServiceWSPort, &LoginServiceWSSPort})
        ToPort(*text);
    PatchStageIndex();
}

}  // namespace Tavro::Gameplay::Core
