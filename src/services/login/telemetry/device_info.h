#pragma once

#include <string>
#include <string_view>

// The descriptions of the device that go to the member platform. All values are facts of the device profile, under the
// names that a phone has for them; one that it lacks is empty.

namespace Tavro::Brakk::Utility {

/// What both kinds of phone tell.
struct DeviceInfoHandler {
    static std::string BundleIdentifier();
    static std::string AppVersionCode() { return Fact("versionCode"); }
    static std::string DeviceModel() { return Fact("MODEL"); }
    static std::string DeviceVersion() { return Fact("RELEASE"); }

protected:
    static std::string Fact(std::string_view name);
};

struct AndroidDeviceInfoHandler : DeviceInfoHandler {
    static std::string GoogleAdvertisingId() { return Fact("advertisingId"); }
    static std::string GoogleAccount() { return Fact("account"); }
    static std::string BuildId() { return Fact("ID"); }
    static std::string BuildSerial() { return Fact("SERIAL"); }
    static std::string Board() { return Fact("BOARD"); }
    static std::string Device() { return Fact("DEVICE"); }
    static std::string SdkVersion() { return Fact("SDK"); }
    static std::string Incremental() { return Fact("INCREMENTAL"); }
    static std::string MacAddress() { return Fact("macAddress"); }
    /// Both are empty without the permission to read the phone's state.
    static std::string Imei();
    static std::string Imsi();
    /// A device without one of its own gets a random one for each profile: it is all that a guest signs in with.
    static std::string AndroidId();
    /// A digest of build serial and AndroidId.
    static std::string DeviceId();
};

struct IOSDeviceInfoHandler : DeviceInfoHandler {
    static std::string Idfv() { return Fact("idfv"); }
    static std::string Idfa() { return Fact("idfa"); }
    static std::string GameCenterId() { return Fact("gameCenterId"); }
    static std::string DeviceId();
};

}  // namespace Tavro::Brakk::Utility

namespace Tavro::Brakk::Varsk {

class AndroidDeviceInfo {
public:
    /// After a dot behind the application's identifier; empty for none.
    void SetSuffix(std::string suffix) { _suffix = std::move(suffix); }
    std::string GetAppId() const;
    /// As the device is now.
    std::string ToJson() const;

private:
    std::string _suffix;
};

struct IOSDeviceInfo {
    static std::string ToJson();
};

}  // namespace Tavro::Brakk::Varsk
