#include "login/telemetry/device_info.h"

#include <algorithm>
#include <random>

#include "engine/device/device.h"
#include "engine/store/settings_store.h"
#include "foundation/digest.h"
#include "foundation/format.h"
#include "foundation/json.h"
#include "login/login_utility.h"

namespace Tavro::Brakk {

using Engine::Device;
using Foundation::Json;
using Gameplay::Core::Login::LoginUtility::GetMD5;

namespace {

std::string Fact(std::string_view name) { return Device::Current().Fact(name); }

std::string PhoneFact(std::string_view name) {
    return Fact("android.permission.READ_PHONE_STATE") == "granted" ? Fact(name) : "";
}

std::string ScreenSize() {
    const auto& profile = Device::Current().Profile();
    const auto [smaller, larger] = std::minmax(profile.ScreenWidth, profile.ScreenHeight);
    return Foundation::Format("{0}*{1}", larger, smaller);
}

const char* NetworkType() {
    const auto reach = Device::Current().Profile().Network;
    return reach == Engine::NetworkReach::None      ? "None"
           : reach == Engine::NetworkReach::Carrier ? "3G/4G"
                                                    : "WiFi/Cable";
}

}  // namespace

std::string Utility::AndroidDeviceInfoHandler::AndroidId() {
    if (std::string own = Fact("android_id"); !own.empty()) return own;
    constexpr char key[] = "Tavro.Brakk.InstallationId";
    auto& store = Engine::ProtectedStore::Current();
    if (!store.Has(key)) {
        std::array<uint8_t, 16> id;
        std::random_device random;
        std::ranges::generate(id, [&] { return static_cast<uint8_t>(random()); });
        store.SetText(key, Foundation::Hex(id));
        store.Flush();
    }
    return store.GetText(key);
}

std::string Utility::AndroidDeviceInfoHandler::DeviceId() { return GetMD5(Fact("SERIAL") + AndroidId()); }

std::string Utility::IOSDeviceInfoHandler::DeviceId() { return GetMD5(Fact("idfv")); }

std::string Varsk::AndroidDeviceInfo::GetAppId() const {
    const std::string& identifier = Device::Current().Profile().ApplicationId;
    return _suffix.empty() ? identifier : Foundation::Format("{0}.{1}", identifier, _suffix);
}

std::string Varsk::AndroidDeviceInfo::ToJson() const {
    return Json(Json::Object{{"device_type", "Android"},
                             {"app_id", GetAppId()},
                             {"app_version_name", Device::Current().Profile().Version},
                             {"app_version_code", Fact("versionCode")},
                             {"google_advertising_id", Fact("advertisingId")},
                             {"google_account", Fact("account")},
                             {"device_model", Fact("MODEL")},
                             {"device_version", Fact("RELEASE")},
                             {"build_id", Fact("ID")},
                             {"build_serial", Fact("SERIAL")},
                             {"board", Fact("BOARD")},
                             {"screensize", ScreenSize()},
                             {"device", Fact("DEVICE")},
                             {"sdk_version", Fact("SDK")},
                             {"incremental", Fact("INCREMENTAL")},
                             {"network_type", NetworkType()},
                             {"imei", PhoneFact("imei")},
                             {"imsi", PhoneFact("imsi")},
                             {"android_id", Utility::AndroidDeviceInfoHandler::AndroidId()},
                             {"mac_addr", Fact("macAddress")}})
        .Dump();
}

std::string Varsk::IOSDeviceInfo::ToJson() {
    const auto& profile = Device::Current().Profile();
    return Json(Json::Object{{"device_type", "iOS"},
                             {"app_id", profile.ApplicationId},
                             {"app_version_name", profile.Version},
                             {"app_version_code", Fact("versionCode")},
                             {"device_model", Fact("MODEL")},
                             {"device_version", Fact("RELEASE")},
                             {"screensize", ScreenSize()},
                             {"idfv", Fact("idfv")},
                             {"idfa", Fact("idfa")},
                             {"game_center_id", Fact("gameCenterId")},
                             {"network_type", NetworkType()}})
        .Dump();
}

}  // namespace Tavro::Brakk
