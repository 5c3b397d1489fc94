/*
 * Reads the remote configuration from JSON and interprets its texts on demand. Parse copies the
 * members named in one table as text, without checking their kind. The getters convert a text when
 * asked and throw if it is unreadable, except for the two battle ping getters. Calling
 * DropUnreadable after Parse and before the getters spares switches and numbers that exception.
 * CanHold applies the same readers to a single text.
 */
#include "records/web_config.h"

#include <algorithm>
#include <stdexcept>
#include <utility>

#include "foundation/json.h"
#include "foundation/text.h"

namespace Tavro::Gameplay::Core {

namespace {

/// What the text of a member stands for.
enum class Kind : uint8_t { Text, Switch, Number, Port, Level };

struct Member {
    std::string_view Name;
    WebConfig::Text WebConfig::*Value;
    Kind Holds = Kind::Text;
};

// Ties each name in the document to its member and kind; Parse, DropUnreadable and CanHold all
// work from this table. Names can differ from the members, as UseFirebase does from
// UsePushMessaging. An entry without a kind is plain text, which is always readable.
constexpr Member WireMembers[] = {
    {"SkipAccountService", &WebConfig::SkipAccountService},
    {"AccountServiceUrl", &WebConfig::AccountServiceUrl},
    {"LoginServiceIp", &WebConfig::LoginServiceIp},
    {"LoginServiceUDPPort", &WebConfig::LoginServiceUDPPort, Kind::Port},
    {"LoginServiceWSPort", &WebConfig::LoginServiceWSPort, Kind::Port},
    {"LoginServiceWSSPort", &WebConfig::LoginServiceWSSPort, Kind::Port},
    {"BundleUrl", &WebConfig::BundleUrl},
    {"Version", &WebConfig::Version},
    {"ServerIp", &WebConfig::ServerIp},
    {"Port", &WebConfig::Port},
    {"Bundle", &WebConfig::Bundle},
    {"AccountService", &WebConfig::AccountService},
    {"OfficalSite", &WebConfig::OfficalSite},
    {"FacebookFans", &WebConfig::FacebookFans},
    {"GameAnnouncemet", &WebConfig::GameAnnouncemet},
    {"ReleaseVersion", &WebConfig::ReleaseVersion, Kind::Switch},
    {"ButtonCleanEnable", &WebConfig::ButtonCleanEnable, Kind::Switch},
    {"ButtonAccountLoginEnable", &WebConfig::ButtonAccountLoginEnable, Kind::Switch},
    {"ShowReporter", &WebConfig::ShowReporter, Kind::Switch},
    {"LogLevel", &WebConfig::LogLevel, Kind::Level},
    {"MaintainMsg", &WebConfig::MaintainMsg},
    {"PatchStage", &WebConfig::PatchStage, Kind::Number},
    {"UseVarsk", &WebConfig::UseVarsk, Kind::Switch},
    {"VarskGameCode", &WebConfig::VarskGameCode},
    {"VarskIsDebug", &WebConfig::VarskIsDebug, Kind::Switch},
    {"VarskMailLogin", &WebConfig::VarskMailLogin, Kind::Switch},
    {"VarskGoogleLogin", &WebConfig::VarskGoogleLogin, Kind::Switch},
    {"UseFirebase", &WebConfig::UsePushMessaging, Kind::Switch},
    {"HasFastLogin", &WebConfig::HasFastLogin, Kind::Switch},
    {"BattlePingWaitMs", &WebConfig::BattlePingWaitMs, Kind::Number},
    {"BattlePingWaitTimes", &WebConfig::BattlePingWaitTimes, Kind::Number},
};
// WebConfig is its texts plus a status smaller than one text. With 31 entries it must stay below
// 32 texts in size, so a 32nd text without an entry stops the build.
static_assert(sizeof(WebConfig) < (std::size(WireMembers) + 1) * sizeof(WebConfig::Text), "A member has no name here.");

std::optional<int32_t> ReadNumber(const std::string& text) {
    int32_t number = 0;
    return Foundation::ParseNumber(Foundation::Trim(text), number) ? std::optional(number) : std::nullopt;
}

// Case and surrounding blanks don't matter: " TRUE " is true. Anything but the two words, "1"
// included, is unreadable.
std::optional<bool> ReadSwitch(const std::string& text) {
    const std::string word = Foundation::ToLowerAscii(Foundation::Trim(text));
    return word == "true" || word == "false" ? std::optional(word == "true") : std::nullopt;
}

std::optional<uint16_t> ReadPort(const std::string& text) {
    const auto number = ReadNumber(text);
    // The range is checked before the cast, which would otherwise wrap 65536 to 0.
    return number && std::in_range<uint16_t>(*number) ? std::optional(static_cast<uint16_t>(*number)) : std::nullopt;
}

std::optional<Foundation::LogLevel> ReadLevel(const std::string& text) {
    if (const auto named = Foundation::ParseEnum<Foundation::LogLevel>(Foundation::Trim(text))) return named;
    // A text that is neither a name nor a number becomes -1 and is refused by IsDefined, provided
    // no level has that value.
    const auto level = static_cast<Foundation::LogLevel>(ReadNumber(text).value_or(-1));
    return Foundation::IsDefined(level) ? std::optional(level) : std::nullopt;
}

bool IsReadable(Kind kind, const std::string& text) {
    switch (kind) {
        case Kind::Switch: return ReadSwitch(text).has_value();
        case Kind::Number: return ReadNumber(text).has_value();
        case Kind::Port: return ReadPort(text).has_value();
        case Kind::Level: return ReadLevel(text).has_value();
        case Kind::Text: break;
    }
    return true;
}

/// What the text says, or `whenAbsent` without one.
template <class T>
T Require(const WebConfig::Text& text, std::optional<T> (*read)(const std::string&), T whenAbsent, const char* kind) {
    // Absent and unreadable are different cases: only a missing text gets the default, a bad one
    // throws.
    if (!text) return whenAbsent;
    if (const auto value = read(*text)) return *value;
    throw std::invalid_argument("\"" + *text + "\" is no " + kind + ".");
}

// Unlike Require, treats an unreadable text like an absent one, which keeps the battle ping
// getters from throwing.
int32_t NumberOr(const WebConfig::Text& text, int32_t otherwise) {
    return (text ? ReadNumber(*text) : std::nullopt).value_or(otherwise);
}

}  // namespace

WebConfig WebConfig::Parse(std::string_view document) {
    const auto json = Foundation::Json::Parse(document);
    if (!json.IsObject()) throw std::invalid_argument("The document is no JSON object.");
    WebConfig config;
    if (const auto& status = json["Status"]; !status.IsNull()) {
        if (!status.IsInteger() || !std::in_range<int32_t>(status.AsInteger()))
            throw std::invalid_argument(status.Dump() + " is no status.");
        // A number without a WebConfigStatus name is kept as it is; CanHold is stricter and
        // refuses it.
        config.Status = static_cast<LoadStatus>(status.AsInteger());
    }
    for (const auto& [name, member, kind] : WireMembers) {
        const auto& value = json[name];
        if (value.IsArray() || value.IsObject()) throw std::invalid_argument(std::string(name) + " is no text.");
        // Numbers and switches are stored as their JSON text, so 9000 and "9000" end up the same.
        // Null leaves the member absent, and its default applies.
        if (!value.IsNull()) config.*member = value.IsString() ? value.AsString() : value.Dump();
    }
    return config;
}

std::vector<std::string> WebConfig::DropUnreadable() {
    std::vector<std::string> dropped;
    for (const auto& [name, member, kind] : WireMembers) {
        Text& text = this->*member;
        // Ports and log levels are passed over, so a bad one stays and its getter still throws.
        if ((kind != Kind::Switch && kind != Kind::Number) || !text || IsReadable(kind, *text)) continue;
        dropped.emplace_back(name);
        // An unreadable ReleaseVersion becomes "true", although an absent one reads as false. The
        // others become absent and fall back to their getters' defaults.
        text = member == &WebConfig::ReleaseVersion ? Text("true") : std::nullopt;
    }
    return dropped;
}

bool WebConfig::CanHold(std::string_view name, const std::string& text) {
    // Status isn't in the table. INT32_MIN stands for an unreadable number because -1 is a defined
    // status.
    if (name == "Status") return Foundation::IsDefined(static_cast<LoadStatus>(ReadNumber(text).value_or(INT32_MIN)));
    const auto* member = std::ranges::find(WireMembers, name, &Member::Name);
    return member != std::end(WireMembers) && IsReadable(member->Holds, text);
}

bool WebConfig::ToSwitch(const Text& text, bool whenAbsent) { return Require(text, ReadSwitch, whenAbsent, "switch"); }

// The type is spelled out because the literal 0 would make T an int, in conflict with ReadPort.
uint16_t WebConfig::ToPort(const Text& text) { return Require<uint16_t>(text, ReadPort, 0, "port"); }

int32_t WebConfig::PatchStageIndex() const { return Require(PatchStage, ReadNumber, 2, "patch stage"); }

Foundation::LogLevel WebConfig::ParsedLogLevel() const {
    return Require(LogLevel, ReadLevel, Foundation::LogLevel::Debug, "log level");
}

float WebConfig::BattlePingWaitSecs() const {
    // Clamped in milliseconds, then divided as float to keep the fraction: "2500" gives 2.5,
    // "9000" gives 5, and an absent text gives 1.
    return static_cast<float>(std::clamp(NumberOr(BattlePingWaitMs, 0), 1000, 5000)) / 1000;
}

int32_t WebConfig::BattlePingWaitTimesInt() const { return std::clamp(NumberOr(BattlePingWaitTimes, 0), 0, 10); }

}  // namespace Tavro::Gameplay::Core
