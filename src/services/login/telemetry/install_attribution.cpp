#include "services/login/telemetry/install_attribution.h"

#include "engine/core/game.h"
#include "engine/device/device.h"
#include "foundation/text.h"
#include "services/login/member/member_config.h"

namespace Tavro::Brakk::Varsk {

using Foundation::Json;

AttributionClient& AttributionClient::Current() { return Engine::Game::Current().System<AttributionClient>(); }

void TallyoInterface::Initialize() {
    const auto& config = MemberConfig::Instance();
    const bool isKindle = Engine::Device::Current().Fact("MODEL").starts_with("Kindle");
    auto& client = AttributionClient::Current();
    client.AppGuid = isKindle && !config.AttributionAppGuidKindle.empty() ? config.AttributionAppGuidKindle
                                                                          : config.AttributionAppGuid;
    client.IsStarted = true;
}

std::optional<AttributionEvent> TallyoInterface::PackEvent(EventCode code, const EventValues& values) {
    const auto& user = OperationSupportInfo::Current();
    if (code == EventCode::Reg) {
        return AttributionEvent{
            "RegistrationComplete",
            Json::Object{{"user_id", user.GetGameAccount()}, {"user_name", ""}, {"referral_from", ""}}};
    }
    if (code == EventCode::GameCreateChar) {
        return AttributionEvent{"LevelComplete", Json::Object{{"user_id", user.GetGameAccount()},
                                                              {"level", std::to_string(user.GetCharLevel())}}};
    }
    if (code == EventCode::TutorialEnd && !values.empty()) {
        float duration = 0;
        if (!Foundation::ParseNumber(values[0], duration)) duration = 0;
        return AttributionEvent{"TutorialComplete",
                                Json::Object{{"user_id", user.GetGameAccount()}, {"duration", double{duration}}}};
    }
    if (code != EventCode::Achievement || values.empty()) return std::nullopt;
    Json package;
    for (const char* field :
         {"hours_played", "achievement_name", "sessions_played", "item_name", "item_quantity", "items_in_basket",
          "item_added_from", "currency", "duration", "level_name", "level_number", "referral_from"})
        package.Set(field, "");
    package.Set("achievement_name", values[0]);
    return AttributionEvent{"Achievement", std::move(package)};
}

void TallyoInterface::PackAndSendEvent(EventCode code, const EventValues& values) {
    auto& client = AttributionClient::Current();
    if (const auto event = PackEvent(code, values); event && client.IsStarted) client.OnEvent(*event);
}

}  // namespace Tavro::Brakk::Varsk
