#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "foundation/enum_names.h"
#include "foundation/event.h"
#include "services/login/telemetry/device_info.h"

// Telemetry: events of the game go to the member platform's log service, with who plays and on what. One that is lost
// is not sent again.
namespace Tavro::Brakk::Varsk {

TAVRO_ENUM(EventCode, int32_t, AppBoot, Reg, GameCreateChar, TutorialStart, TutorialEnd, LevelUp, QuestStart, QuestEnd,
           GamePlayStart, GamePlayEnd, Achievement, ReCharge, ShopItem, ShopItem1, ShopItem2, ShopItem3, ShopItem4,
           Heart)
using EventValues = std::vector<std::string>;

/// Its fields are named as the service reads them.
struct UserInfo {
    std::string api_version = "V1";
    int32_t member_guid = 0;
    std::string member_account;
    int32_t game = 0;
    std::string game_server, game_account, char_id;
    int32_t char_level = 0;
    std::string device_id;
};

/// What the running game's events carry.
struct OperationSupportInfo {
    static OperationSupportInfo& Current();

    UserInfo User;
    AndroidDeviceInfo Device;
    std::string DeviceJson;
    Foundation::Handler<void(const std::string&)> ErrorHandler;

    /// Both as JSON texts.
    std::string GetUserInfo() const;
    const std::string& GetDeviceInfo() const { return DeviceJson; }
    const std::string& GetApiVersion() const { return User.api_version; }
    const std::string& GetGameServer() const { return User.game_server; }
    const std::string& GetGameAccount() const { return User.game_account; }
    const std::string& GetCharId() const { return User.char_id; }
    int32_t GetCharLevel() const { return User.char_level; }
};

struct VarskEventPackage {
    std::string EventName, EventExtra;
};

struct OperationSupportSender {
    /// None for an event with too few values, or of a kind that the log service doesn't take.
    static std::optional<VarskEventPackage> PackEvent(EventCode code, const EventValues& values);
    static void PackAndSendEvent(EventCode code, const EventValues& values);
    /// Posts it with the user and the device as they are now.
    static void VarskSendEvent(const VarskEventPackage& package);
    static std::string StringArrayToJson(const EventValues& values);
};

/// What the rest of the game calls.
struct OperationSupportInterface {
    /// Once, after the first scene. From then on a heartbeat leaves every two minutes.
    static void Initialize();

    static void SetMemberGuid(int32_t value) { User().member_guid = value; }
    static void SetMemberAccount(std::string value) { User().member_account = std::move(value); }
    static void SetGame(int32_t value) { User().game = value; }
    static void SetGameAccount(std::string value) { User().game_account = std::move(value); }
    static void SetGameServer(std::string value) { User().game_server = std::move(value); }
    static void SetCharLevel(int32_t value) { User().char_level = value; }
    static void SetDeviceId(std::string value) { User().device_id = std::move(value); }
    static void SetCharId(std::string value) { User().char_id = std::move(value); }
    /// Of the application's identifier, here and in the member client.
    static void SetSuffix(const std::string& suffix);

    /// To the log service, and to the install attribution.
    static void SendEvent(EventCode code, const EventValues& values = {});
    static void PassError(const std::string& message) { OperationSupportInfo::Current().ErrorHandler.Notify(message); }

private:
    static UserInfo& User() { return OperationSupportInfo::Current().User; }
};

}  // namespace Tavro::Brakk::Varsk
