/*
 * Gathers what the game may know of its device into a profile and answers from it. The profile
 * starts from the locale variables and uname, and a JSON file can then replace single members, so
 * what the file leaves out keeps the machine's answer or the struct's default. The network address
 * is asked of the system at each call, and web pages are handed to another program.
 */
#include "engine/device/device.h"

#include <arpa/inet.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <sys/utsname.h>

#include <algorithm>
#include <array>
#include <cstdlib>
#include <memory>
#include <stdexcept>

#include "engine/core/game.h"
#include "engine/device/launch.h"
#include "foundation/files.h"
#include "foundation/json.h"
#include "foundation/log.h"
#include "foundation/text.h"

namespace Tavro::Engine {

namespace {

std::string Environment(const char* name) {
    const char* value = std::getenv(name);
    return value ? value : "";
}

// The order matters: the two traditional locales must be tested before the bare "zh", or
// "zh_TW.UTF-8" would come out as ChineseSimplified. Other languages, and the plain "C" locale,
// give an empty string.
std::string LanguageOf(std::string_view locale) {
    if (locale.starts_with("en")) return "English";
    if (locale.starts_with("ja")) return "Japanese";
    if (locale.starts_with("zh_TW") || locale.starts_with("zh_HK")) return "ChineseTraditional";
    if (locale.starts_with("zh")) return "ChineseSimplified";
    return {};
}

template <class T>
void ReadName(const Foundation::Json& json, T& value) {
    if (json.IsNull()) return;
    const auto named = Foundation::ParseEnum<T>(json.AsString());
    if (!named) throw std::runtime_error("The device profile has an unknown name: " + json.AsString());
    value = *named;
}

}  // namespace

DeviceProfile DeviceProfile::OfThisMachine() {
    DeviceProfile profile;
    // The first variable that isn't empty decides, even when its language is unknown: with
    // LC_ALL=de_DE and LANG=ja_JP the result is empty, not Japanese.
    for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const std::string locale = Environment(name);
        if (locale.empty()) continue;
        profile.SystemLanguage = LanguageOf(locale);
        break;
    }
    utsname system{};
    if (uname(&system) == 0)
        profile.OperatingSystem = std::string(system.sysname) + " " + system.release + " " + system.machine;
    return profile;
}

// The try block spans the whole body, so an error from reading, parsing or converting leaves as
// one runtime_error that names the file. The handler can use the parameter but none of the locals.
DeviceProfile DeviceProfile::Load(const std::filesystem::path& file) try {
    const auto content = Foundation::ReadFile(file);
    if (!content) throw std::invalid_argument("It is no file.");
    const Foundation::Json json = Foundation::Json::Parse(*content);
    DeviceProfile profile = OfThisMachine();
    profile.ScreenWidth = static_cast<int>(json["screenWidth"].AsInteger(profile.ScreenWidth));
    profile.ScreenHeight = static_cast<int>(json["screenHeight"].AsInteger(profile.ScreenHeight));
    ReadName(json["orientation"], profile.Orientation);
    ReadName(json["network"], profile.Network);
    const auto readText = [&](std::string_view name, auto& text) {
        if (json.Find(name)) text = json[name].AsString();
    };
    readText("systemLanguage", profile.SystemLanguage);
    readText("applicationId", profile.ApplicationId);
    readText("version", profile.Version);
    readText("operatingSystem", profile.OperatingSystem);
    const auto readVector = [&](std::string_view name, auto& vector) {
        const auto& parts = json[name].Items();
        // Other lengths are passed over without an error: a list of two numbers leaves
        // Acceleration at (0, -1, 0) and RotationRate without a value.
        if (parts.size() == 3) vector = Vec3(parts[0].AsNumber(), parts[1].AsNumber(), parts[2].AsNumber());
    };
    readVector("rotationRate", profile.RotationRate);
    readVector("acceleration", profile.Acceleration);
    for (const auto& [name, fact] : json["facts"].Members())
        profile.Facts[name] = fact.AsString();
    return profile;
} catch (const std::exception& error) {
    throw std::runtime_error(
        Foundation::Format("The device profile {0} can't be read: {1}", file.string(), error.what()));
}

Device& Device::Current() { return Game::Current().System<Device>(); }

void Device::SetScreenSize(int width, int height) {
    _profile.ScreenWidth = width;
    _profile.ScreenHeight = height;
}

void Device::RequestResolution(int width, int height, bool fullScreen) {
    _profile.RequestedWidth = width;
    _profile.RequestedHeight = height;
    _profile.IsFullScreenRequested = fullScreen;
}

std::string Device::Fact(std::string_view name) const {
    const auto found = _profile.Facts.find(name);
    return found == _profile.Facts.end() ? std::string() : found->second;
}

// Takes the first IPv4 address of an interface that is up and isn't loopback, so with several the
// system's order decides, and a machine with IPv6 alone gets an empty string.
std::string Device::NetworkAddress() const {
    ifaddrs* all = nullptr;
    if (getifaddrs(&all) != 0) return {};
    const std::unique_ptr<ifaddrs, decltype(&freeifaddrs)> owned(all, &freeifaddrs);
    for (const ifaddrs* one = all; one; one = one->ifa_next) {
        const bool isOutside = (one->ifa_flags & IFF_UP) && !(one->ifa_flags & IFF_LOOPBACK);
        // An interface without an address has a null ifa_addr, so that test must come before the
        // family is read.
        if (!isOutside || !one->ifa_addr || one->ifa_addr->sa_family != AF_INET) continue;
        std::array<char, INET_ADDRSTRLEN> text{};
        if (inet_ntop(AF_INET, &reinterpret_cast<const sockaddr_in*>(one->ifa_addr)->sin_addr, text.data(),
                      text.size()))
            return text.data();
    }
    return {};
}

// Keeps the refusals, not the permissions, so a new Device allows every orientation and repeating
// a call changes nothing.
void Device::AllowRotationTo(ScreenOrientation orientation, bool allowed) {
    if (allowed) {
        _refused.erase(orientation);
    } else {
        _refused.insert(orientation);
    }
}

bool Device::OpenAddress(const std::string& address) {
    const std::string lower = Foundation::ToLowerAscii(address);
    const bool isWeb = lower.starts_with("http://") || lower.starts_with("https://");
    const bool isClean = std::all_of(address.begin(), address.end(), [](char c) { return c > ' ' && c != '\x7F'; });
    if (!isWeb || !isClean) {
        Foundation::ShareLogger::Instance().Warn("Only web addresses can be opened.");
        return false;
    }
    return Launch(address);
}

bool Device::Launch(const std::string& address) { return LaunchProgram({"xdg-open", address}); }

}  // namespace Tavro::Engine
