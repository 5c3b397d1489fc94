#pragma once

#include <filesystem>
#include <string>

#include "foundation/enum_names.h"
#include "foundation/event.h"

namespace Tavro::Engine {

TAVRO_ENUM(ScreenOrientation, uint8_t, Portrait, PortraitUpsideDown, LandscapeLeft, LandscapeRight)

/// What the program may know of the machine it runs on. Tests and the author's desktop set its answers in a file.
struct DeviceProfile {
    int ScreenWidth = 720;
    int ScreenHeight = 1280;
    ScreenOrientation Orientation = ScreenOrientation::Portrait;
    std::string SystemLanguage;  // "English", "ChineseTraditional", "Japanese", or empty when unknown
    std::string Version = "0.1.0";
    std::filesystem::path DataFolder;  // where this user's settings and logs are kept

    /// As this machine is: language and data folder from the environment.
    static DeviceProfile OfThisMachine();
    /// The same with the members of a JSON file in their place; a file that is missing or broken is an error.
    static DeviceProfile Load(const std::filesystem::path& file);
};

/// The device's answers and notices.
class Device {
public:
    explicit Device(DeviceProfile profile = DeviceProfile::OfThisMachine()) : _profile(std::move(profile)) {}
    virtual ~Device() = default;

    const DeviceProfile& Profile() const { return _profile; }
    void SetProfile(DeviceProfile profile) { _profile = std::move(profile); }

    /// Opens a web page in the user's browser; only http and https addresses, and never through a shell.
    bool OpenAddress(const std::string& address);

    /// False once after the start; true when the window is minimised and before it closes, false when it comes back.
    Foundation::Event<bool> OnPause;
    /// The player closes the window, or the system asks the program to end.
    Foundation::Event<> OnQuit;

protected:
    virtual bool Launch(const std::string& address);

private:
    DeviceProfile _profile;
};

}  // namespace Tavro::Engine
