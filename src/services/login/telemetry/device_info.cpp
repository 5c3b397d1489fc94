#include "services/login/telemetry/device_info.h"

#include <algorithm>
#include <random>

#include "engine/device/device.h"
#include "engine/device/permissions.h"
#include "engine/store/settings_store.h"
#include "foundation/digest.h"
#include "foundation/format.h"
#include "foundation/json.h"
#include "services/login/login_utility.h"

namespace Tavro::Brakk {

using Engine::Device;
using Foundation::Json;
using Gameplay::Core::Login::LoginUtility::GetMD5;

namespace {

bool MayReadPhoneState() { return Engine::Permissions::Current().IsGranted("android.permission.READ_PHONE_STATE"); }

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

std::string Utility::DeviceInfoHandler::Fact(std::string_view name) { return Device::Current().Fact(name); }

std::string Utility::DeviceInfoHandler::BundleIdentifier() { return Device::Current().Profile().ApplicationId; }

std::string Utility::AndroidDeviceInfoHandler::Imei() { return MayReadPhoneState() ? Fact("imei") : ""; }

std::string Utility::AndroidDeviceInfoHandler::Imsi() { return MayReadPhoneState() ? Fact("imsi") : ""; }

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

std::string Utility::AndroidDeviceInfoHandler::DeviceId() { return GetMD5(BuildSerial() + AndroidId()); }

std::string Utility::IOSDeviceInfoHandler::DeviceId() { return GetMD5(Idfv()); }

std::string Varsk::AndroidDeviceInfo::GetAppId() const {
    const std::string identifier = Utility::DeviceInfoHandler::BundleIdentifier();
    return _suffix.empty() ? identifier : Foundation::Format("{0}.{1}", identifier, _suffix);
}

std::string Varsk::AndroidDeviceInfo::ToJson() const {
    using Phone = Utility::AndroidDeviceInfoHandler;
    return Json(Json::Object{{"device_type", "Android"},
                             {"app_id", GetAppId()},
                             {"app_version_name", Device::Current().Profile().Version},
                             {"app_version_code", Phone::AppVersionCode()},
                             {"google_advertising_id", Phone::GoogleAdvertisingId()},
                             {"google_account", Phone::GoogleAccount()},
                             {"device_model", Phone::DeviceModel()},
                             {"device_version", Phone::DeviceVersion()},
                             {"build_id", Phone::BuildId()},
                             {"build_serial", Phone::BuildSerial()},
                             {"board", Phone::Board()},
                             {"screensize", ScreenSize()},
                             {"device", Phone::Device()},
                             {"sdk_version", Phone::SdkVersion()},
                             {"incremental", Phone::Incremental()},
                             {"network_type", NetworkType()},
                             {"imei", Phone::Imei()},
                             {"imsi", Phone::Imsi()},
                             {"android_id", Phone::AndroidId()},
                             {"mac_addr", Phone::MacAddress()}})
        .Dump();
}

std::string Varsk::IOSDeviceInfo::ToJson() {
    using Phone = Utility::IOSDeviceInfoHandler;
    return Json(Json::Object{{"device_type", "iOS"},
                             {"app_id", Phone::BundleIdentifier()},
                             {"app_version_name", Device::Current().Profile().Version},
                             {"app_version_code", Phone::AppVersionCode()},
                             {"device_model", Phone::DeviceModel()},
                             {"device_version", Phone::DeviceVersion()},
                             {"screensize", ScreenSize()},
                             {"idfv", Phone::Idfv()},
                             {"idfa", Phone::Idfa()},
                             {"game_center_id", Phone::GameCenterId()},
                             {"network_type", NetworkType()}})
        .Dump();
}

}  // namespace Tavro::Brakk
