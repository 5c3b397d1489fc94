#include "engine/device/device.h"

#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <stdexcept>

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

std::string LanguageOf(std::string_view locale) {
    if (locale.starts_with("en")) return "English";
    if (locale.starts_with("ja")) return "Japanese";
    if (locale.starts_with("zh_TW") || locale.starts_with("zh_HK")) return "ChineseTraditional";
    if (locale.starts_with("zh")) return "ChineseSimplified";
    return {};
}

}  // namespace

DeviceProfile DeviceProfile::OfThisMachine() {
    DeviceProfile profile;
    for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const std::string locale = Environment(name);
        if (locale.empty()) continue;
        profile.SystemLanguage = LanguageOf(locale);
        break;
    }
    profile.DataFolder = Foundation::PersistentDataPath();
    return profile;
}

DeviceProfile DeviceProfile::Load(const std::filesystem::path& file) {
    const auto content = Foundation::ReadFile(file);
    if (!content) throw std::runtime_error("The device profile " + file.string() + " can't be read.");
    const Foundation::Json json = Foundation::Json::Parse(*content);
    DeviceProfile profile = OfThisMachine();
    profile.ScreenWidth = static_cast<int>(json["screenWidth"].AsInteger(profile.ScreenWidth));
    profile.ScreenHeight = static_cast<int>(json["screenHeight"].AsInteger(profile.ScreenHeight));
    if (json.Find("orientation")) {
        const auto orientation = Foundation::ParseEnum<ScreenOrientation>(json["orientation"].AsString());
        if (!orientation) throw std::runtime_error("The device profile names an unknown orientation.");
        profile.Orientation = *orientation;
    }
    if (json.Find("systemLanguage")) profile.SystemLanguage = json["systemLanguage"].AsString();
    if (json.Find("version")) profile.Version = json["version"].AsString();
    if (json.Find("dataFolder")) profile.DataFolder = json["dataFolder"].AsString();
    return profile;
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

bool Device::Launch(const std::string& address) {
    // setsid returns at once and leaves the browser to live on its own.
    std::string words[] = {"setsid", "--fork", "xdg-open", address};
    char* const arguments[] = {words[0].data(), words[1].data(), words[2].data(), words[3].data(), nullptr};
    pid_t child = 0;
    if (posix_spawnp(&child, arguments[0], nullptr, nullptr, arguments, environ) != 0) return false;
    int status = 0;
    return waitpid(child, &status, 0) == child && WIFEXITED(status) && WEXITSTATUS(status) == 0;
}

}  // namespace Tavro::Engine
