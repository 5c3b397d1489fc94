#include <gtest/gtest.h>
#include <sys/resource.h>
#include <sys/stat.h>

#include <csignal>
#include <fstream>

#include "engine/device/device.h"
#include "engine/store/settings_store.h"
#include "foundation/files.h"
#include "support/headless_game.h"
#include "support/temporary_folder.h"

namespace Tavro::Engine {

TEST(SettingsStore, ReadsBackAtOnceAndAfterARestart) {
    const TemporaryFolder folder;
    const auto file = folder.Path() / "settings.json";
    {
        SettingsStore store(file);
        store.SetInt("volume", 7);
        store.SetFloat("scale", 2);
        store.SetText("name", "火 \"x\"");
        EXPECT_EQ(store.GetInt("volume"), 7);
        EXPECT_FALSE(std::filesystem::exists(file)) << "a write without a flush stays in memory";
    }
    SettingsStore store(file);
    EXPECT_EQ(store.GetInt("volume"), 7);
    EXPECT_EQ(store.GetFloat("scale"), 2.0f) << "a float without a fraction stays a float";
    EXPECT_EQ(store.GetText("name"), "火 \"x\"");
    EXPECT_EQ(store.GetInt("scale", -1), -1) << "another kind reads as the default";
    store.Delete("volume");
    EXPECT_FALSE(store.Has("volume"));
}

TEST(SettingsStore, ABrokenFileCountsAsEmpty) {
    const TemporaryFolder folder;
    const auto file = folder.Path() / "settings.json";
    std::ofstream(file) << "{\"a\": ";
    SettingsStore store(file);
    EXPECT_EQ(store.GetInt("a", 3), 3);
    store.SetInt("a", 4);
    EXPECT_TRUE(store.Flush());
    EXPECT_EQ(SettingsStore(file).GetInt("a"), 4);
}

TEST(ProtectedStore, HidesItsValuesAndNoticesAChangedByte) {
    const TemporaryFolder folder;
    const auto file = folder.Path() / "protected.json";
    const auto key = folder.Path() / "key";
    {
        ProtectedStore store(file, key);
        store.SetText("token", "very secret");
        store.SetText("account", "me@example.org");
    }
    std::string content = *Foundation::ReadFile(file);
    EXPECT_EQ(content.find("secret"), std::string::npos);
    struct stat status {};
    stat(key.c_str(), &status);
    EXPECT_EQ(status.st_mode & 0777, 0600u);
    EXPECT_EQ(ProtectedStore(file, key).GetText("token"), "very secret");

    const size_t at = content.find("\"token\": \"") + 40;
    content[at] = content[at] == '0' ? '1' : '0';
    Foundation::WriteFile(file, content);
    const ProtectedStore changed(file, key);
    EXPECT_FALSE(changed.Has("token"));
    EXPECT_EQ(changed.GetText("account"), "me@example.org");
}

TEST(ProtectedStore, WritesNothingRatherThanAPlainFile) {
    const TemporaryFolder folder;
    const auto file = folder.Path() / "protected.json";
    rlimit before{};
    getrlimit(RLIMIT_FSIZE, &before);
    const auto oldHandler = signal(SIGXFSZ, SIG_IGN);
    {
        ProtectedStore store(file, folder.Path() / "key");
        store.SetText("token", std::string(1000, 'x'));
        const rlimit tooSmall{1500, before.rlim_max};  // for what is sealed, not for the plain text
        setrlimit(RLIMIT_FSIZE, &tooSmall);
        EXPECT_FALSE(store.Flush());
    }
    setrlimit(RLIMIT_FSIZE, &before);
    signal(SIGXFSZ, oldHandler);
    EXPECT_FALSE(std::filesystem::exists(file));
}

TEST(SettingsStore, ComponentsFindTheGamesOwn) {
    HeadlessGame game;
    SettingsStore::Current().SetInt("TutorialFinish", 1);
    ProtectedStore::Current().SetText("HV_LoginPwd", "secret");
    EXPECT_TRUE(SettingsStore::Current().Flush() && ProtectedStore::Current().Flush());
    EXPECT_EQ(SettingsStore(game.Data.Path() / "settings.json").GetInt("TutorialFinish"), 1);
    EXPECT_FALSE(SettingsStore::Current().Has("HV_LoginPwd"));
}

TEST(Device, OpensWebAddressesOnly) {
    struct Recorder : Device {
        using Device::Device;
        std::vector<std::string> Opened;
        bool Launch(const std::string& address) override {
            Opened.push_back(address);
            return true;
        }
    } device;
    EXPECT_TRUE(device.OpenAddress("https://example.org/a?b=1&c=$(id)"));
    for (const char* refused : {"file:///etc/passwd", "-h", "", "http://a b", "javascript:alert(1)"}) {
        EXPECT_FALSE(device.OpenAddress(refused)) << refused;
    }
    EXPECT_EQ(device.Opened.size(), 1u);
}

TEST(Device, TakesItsAnswersFromAProfile) {
    const TemporaryFolder folder;
    Foundation::WriteFile(folder.Path() / "device.json", R"({"screenWidth": 1080, "systemLanguage": "Japanese",
        "orientation": "LandscapeLeft", "network": "None", "facts": {"Model": "Slate 7"}})");
    const auto profile = DeviceProfile::Load(folder.Path() / "device.json");
    const Device device(profile);
    EXPECT_EQ(device.Orientation(), ScreenOrientation::LandscapeLeft);
    EXPECT_EQ(device.Profile().Network, NetworkReach::None);
    EXPECT_EQ(device.Fact("Model") + device.Fact("Serial"), "Slate 7");
    EXPECT_EQ(profile.ScreenWidth, 1080);
    EXPECT_EQ(profile.ScreenHeight, 1280);
    EXPECT_EQ(profile.SystemLanguage, "Japanese");
    EXPECT_THROW(DeviceProfile::Load(folder.Path() / "missing.json"), std::runtime_error);
    Foundation::WriteFile(folder.Path() / "device.json", R"({"network": "Telegraph"})");
    EXPECT_THROW(DeviceProfile::Load(folder.Path() / "device.json"), std::runtime_error);
}

}  // namespace Tavro::Engine
