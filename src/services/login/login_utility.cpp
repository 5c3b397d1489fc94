#include "services/login/login_utility.h"

#include "engine/device/device.h"
#include "foundation/digest.h"

namespace Tavro::Gameplay::Core::Login::LoginUtility {

std::string GetMD5(std::string_view text) { return Foundation::Hex(Foundation::Md5(Foundation::AsBytes(text))); }

std::string GetDeviceId() {
    // Some devices answer with a value that they all share.
    const auto fact = [](std::string_view name, std::string_view sharedByAll) {
        const std::string value = Engine::Device::Current().Fact(name);
        return value == sharedByAll ? std::string() : value;
    };
    const std::string serial = fact("SERIAL", "unknown"), systemId = fact("android_id", "9774d56d682e549c");
    if (!serial.empty() && !systemId.empty()) return GetMD5(serial + systemId);
    for (const std::string& id : {fact("imei", ""), fact("macAddress", "02:00:00:00:00:00")}) {
        if (!id.empty()) return GetMD5(id);
    }
    return "Not_Login.";
}

}  // namespace Tavro::Gameplay::Core::Login::LoginUtility
