#pragma once

#include <filesystem>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <string_view>

#include "engine/core/math.h"
#include "foundation/enum_names.h"
#include "foundation/event.h"

namespace Tavro::Engine {

TAVRO_ENUM(ScreenOrientation, int32_t, Portrait = 1, PortraitUpsideDown, LandscapeLeft, LandscapeRight, AutoRotation)
/// What the way into the network is: none, the carrier's, or a cable or wireless one of the place.
TAVRO_ENUM(NetworkReach, uint8_t, None, Carrier, LocalArea)

/// What the program may know of the machine it runs on. Tests and the author's desktop set its answers in a file.
struct DeviceProfile {
    int ScreenWidth = 720;
    int ScreenHeight = 1280;
    ScreenOrientation Orientation = ScreenOrientation::Portrait;
    /// What the game has asked for last, if anything; a window on a desk stays as it is.
    int RequestedWidth = 0, RequestedHeight = 0;
    bool IsFullScreenRequested = false;
    std::string SystemLanguage;  // "English", "ChineseTraditional", "Japanese", or empty when unknown
    std::string ApplicationId = "tavro.client";
    std::string Version = "0.3.0";
    std::string OperatingSystem;  // "Linux 6.1.0 x86_64"
    NetworkReach Network = NetworkReach::LocalArea;
    /// What its sensors read: radians a second, none without a gyroscope; and multiples of gravity.
    std::optional<Vec3> RotationRate;
    Vec3 Acceleration{0, -1, 0};
    /// Models, build numbers and identifiers as a phone has them, by name.
    std::map<std::string, std::string, std::less<>> Facts;

    /// As this machine is, with the language of the environment.
    static DeviceProfile OfThisMachine();
    /// The same with the members of a JSON file in their place; a file that is missing or broken is an error.
    static DeviceProfile Load(const std::filesystem::path& file);
};

/// The device's answers and notices.
class Device {
public:
    explicit Device(DeviceProfile profile = DeviceProfile::OfThisMachine()) : _profile(std::move(profile)) {}
    virtual ~Device() = default;
    /// The running game's.
    static Device& Current();

    const DeviceProfile& Profile() const { return _profile; }
    void SetProfile(DeviceProfile profile) { _profile = std::move(profile); }
    /// One of the profile's facts; empty when the device doesn't have it.
    std::string Fact(std::string_view name) const;
    /// The device's own address in its network, "192.168.1.7"; empty when it has none.
    virtual std::string NetworkAddress() const;

    /// How the screen stands, or AutoRotation when the player's hand decides among those that are allowed. A window on
    /// a desk stays as it is.
    ScreenOrientation Orientation() const { return _profile.Orientation; }
    void SetOrientation(ScreenOrientation orientation) { _profile.Orientation = orientation; }
    bool MayRotateTo(ScreenOrientation orientation) const { return !_refused.contains(orientation); }
    void AllowRotationTo(ScreenOrientation orientation, bool allowed);

    /// The window has changed its size.
    void SetScreenSize(int width, int height);
    /// Only recorded in the profile.
    void RequestResolution(int width, int height, bool fullScreen);

    /// Whether the screen may go dark while nobody touches it.
    bool ScreenMaySleep = true;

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
    std::set<ScreenOrientation> _refused;
};

}  // namespace Tavro::Engine
