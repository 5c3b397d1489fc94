#pragma once

#include <string>

// The descriptions of the device that go to the member platform. All values are facts of the device profile, under the
// names that a phone has for them; one that it lacks is empty.

namespace Tavro::Brakk::Utility {

struct AndroidDeviceInfoHandler {
    /// A device without one of its own gets a random one for each profile: it is all that a guest signs in with.
    static std::string AndroidId();
    /// A digest of build serial and AndroidId.
    static std::string DeviceId();
};

struct IOSDeviceInfoHandler {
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
