#include "services/login/telemetry/operation_support.h"

#include "engine/core/game.h"
#include "framework/delay_do_helper.h"
#include "services/login/member/tavro_member.h"
#include "services/login/member/transceiver.h"
#include "services/login/telemetry/install_attribution.h"

namespace Tavro::Brakk::Varsk {

using Foundation::Json;

OperationSupportInfo& OperationSupportInfo::Current() { return Engine::Game::Current().System<OperationSupportInfo>(); }

std::string OperationSupportInfo::GetUserInfo() const {
    return Json(Json::Object{{"api_version", User.api_version},
                             {"member_guid", User.member_guid},
                             {"member_account", User.member_account},
                             {"game", User.game},
                             {"game_server", User.game_server},
                             {"game_account", User.game_account},
                             {"char_id", User.char_id},
                             {"char_level", User.char_level},
                             {"device_id", User.device_id}})
        .Dump();
}

std::string OperationSupportSender::StringArrayToJson(const EventValues& values) {
    return Json(Json::Array(values.begin(), values.end())).Dump();
}

std::optional<VarskEventPackage> OperationSupportSender::PackEvent(EventCode code, const EventValues& values) {
    const auto pack = [&](size_t needed, size_t inName, std::string extra) -> std::optional<VarskEventPackage> {
        if (values.size() < needed) return std::nullopt;
        std::string name = Foundation::EnumName(code);
        for (size_t i = 0; i < inName; ++i)
            name += "_" + values[i];
        return VarskEventPackage{std::move(name), std::move(extra)};
    };
    const auto value = [&](size_t i) { return i < values.size() ? values[i] : ""; };
    const std::string all = values.size() >= 3 ? StringArrayToJson(values) : "";

    using enum EventCode;
    switch (code) {
        case GameCreateChar:
        case Heart: return pack(0, 0, "");
        case TutorialStart:
        case TutorialEnd:
        case LevelUp: return pack(1, 1, "");
        case QuestStart:
        case QuestEnd: return pack(1, 1, value(1));
        case GamePlayStart:
        case GamePlayEnd: return pack(2, 2, value(2));
        case Achievement: return pack(1, 0, value(0));
        case ReCharge: return pack(3, 1, all);
        case ShopItem:
        case ShopItem1:
        case ShopItem2:
        case ShopItem3:
        case ShopItem4: return pack(1, 1, all);
        default: return std::nullopt;
    }
}

void OperationSupportSender::PackAndSendEvent(EventCode code, const EventValues& values) {
    if (const auto package = PackEvent(code, values)) VarskSendEvent(*package);
}

void OperationSupportSender::VarskSendEvent(const VarskEventPackage& package) {
    const std::string& address = Member::TavroMember::Current().MemberUrl;
    if (address.empty()) return;
    const auto& info = OperationSupportInfo::Current();
    const Json body(Json::Object{{"EventName", package.EventName},
                                 {"EventExtra", package.EventExtra},
                                 {"UserInfo", info.GetUserInfo()},
                                 {"DeviceInfo", info.GetDeviceInfo()}});
    Utility::Transceiver::ConnectAsync(address + "log/" + info.GetApiVersion() + "/log.php", body.Dump(), nullptr);
}

void OperationSupportInterface::Initialize() {
    constexpr float secondsBetweenHeartbeats = 120;
    auto& info = OperationSupportInfo::Current();
    info.DeviceJson = info.Device.ToJson();
    TallyoInterface::Initialize();
    SetDeviceId(Utility::AndroidDeviceInfoHandler::DeviceId());
    SetGame(60);
    SetGameServer("0");
    Framework::DelayDoHelper::DelayDoAction([] { OperationSupportSender::PackAndSendEvent(EventCode::Heart, {}); },
                                            secondsBetweenHeartbeats, secondsBetweenHeartbeats);
}

void OperationSupportInterface::SetSuffix(const std::string& suffix) {
    auto& info = OperationSupportInfo::Current();
    info.Device.SetSuffix(suffix);
    info.DeviceJson = info.Device.ToJson();
    Member::TavroMember::Current().ClientInfo.SetSuffix(suffix);
}

void OperationSupportInterface::SendEvent(EventCode code, const EventValues& values) {
    OperationSupportSender::PackAndSendEvent(code, values);
    TallyoInterface::PackAndSendEvent(code, values);
}

}  // namespace Tavro::Brakk::Varsk
