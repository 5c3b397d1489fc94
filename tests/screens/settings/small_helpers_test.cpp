/*
 * Checks three small helpers: the text shown for an enumerator, the reading of a comma-separated
 * list of numbers, and the choice between an installed app and the web for a link. The first two
 * are called directly. The third builds a headless game for each case and gathers what the app
 * list, the launcher, the console and the device logger report into one string, so a single
 * comparison covers both what happened and in which order.
 */
#include <gtest/gtest.h>

#include <array>

#include "engine/device/installed_apps.h"
#include "foundation/enum_attributes.h"
#include "foundation/string_extension.h"
#include "support/headless_game.h"
#include "support/recording_logger.h"
#include "ui/buttons/open_url_helper.h"

namespace Tavro {
namespace {

TAVRO_ENUM(Weather, int32_t, Sun, Fog)
constexpr auto EnumDescriptions(Weather) {
    // Sun has no entry here, so its text has to come from the enumerator's own name.
    return std::array{Foundation::EnumDescription<Weather>{Weather::Fog, "Thick fog"}};
}

TEST(SmallHelpers, AnEnumeratorWithoutADescriptionReadsAsItsName) {
    EXPECT_EQ(Foundation::EnumExt::GetDescription(Weather::Fog), "Thick fog");
    EXPECT_EQ(Foundation::EnumExt::GetDescription(Weather::Sun), "Sun");
    EXPECT_EQ(Foundation::EnumExt::GetDescription(Engine::Key::Tab), "Tab");
}

TEST(SmallHelpers, AListOfNumbersIsReadWholeOrNotAtAll) {
    using namespace Foundation::StringExtension;
    EXPECT_EQ(ToStr(ToIntAry("4,-1,6")), "4,-1,6");
    // The last four begin with a valid 4 that must not survive the fault behind it; 2147483648 is
    // one more than an int32_t holds.
    for (const char* broken : {"", "4,,6", "4,", "4,x", "4,2147483648"})
        EXPECT_TRUE(ToIntAry(broken).empty()) << broken;
}

TEST(SmallHelpers, ALinkLeadsToTheAppOnlyWhereThatIsInstalled) {
    // The package "theatre" is merely the beginning of the installed "theatre.app", so whole names
    // must be compared. The last three links are refused after the question, and neither a launch
    // nor the web follows.
    const struct {
        bool WithApp, CanBeAsked;
        std::string Package, Link, Outcome;
    } cases[] = {{true, true, "theatre.app", "theatre://play", "asked opened"},
                 {true, true, "theatre", "theatre://play", "asked web"},
                 {true, false, "theatre.app", "theatre://play", "asked error web"},
                 {false, true, "theatre.app", "theatre://play", "web"},
                 {true, true, "theatre.app", "FILE:///a", "asked refused"},
                 {true, true, "theatre.app", "--help:", "asked refused"},
                 {true, true, "theatre.app", "", "asked refused"}};
    for (const auto& c : cases) {
        Engine::HeadlessGame game;
        std::string outcome;
        auto& apps = Engine::InstalledApps::Current();
        apps.Packages = [&] {
            outcome += "asked ";
            if (!c.CanBeAsked) throw std::runtime_error("no answer");
            return std::vector<std::string>{"other.app", "theatre.app"};
        };
        // A link that differs from the case's is logged as it is, so a change to it shows up in
        // the comparison. The log already holds "asked ", so the launch reports success.
        apps.Launch = [&](const std::string& link) { return !(outcome += link == c.Link ? "opened" : link).empty(); };
        game.Game.Console.OnEntry.Add([&](const Engine::ConsoleEntry& entry) {
            outcome += entry.Type == Engine::ConsoleEntryType::Error ? "error " : "refused";
        });
        game.Game.Types.Add<Gameplay::Halvane::OpenUrlHelper>();
        game.Build(R"([{"OpenUrlHelper": {}}])");
        auto& button = *game.Game.Scenes.FindFirst<Gameplay::Halvane::OpenUrlHelper>();
        button.IsOpenWithApp = c.WithApp;
        button.AndroidPackageName = c.Package;
        button.AppUrl = c.Link;
        Foundation::RecordingLogger device;
        Foundation::ShareLogger::Instance().SetInner(&device);
        button.Open();  // its page is none, so the device warns and starts no browser
        // The logger lives for one round of the loop, so the shared one must let go of it before
        // the round ends.
        Foundation::ShareLogger::Instance().SetInner(nullptr);
        if (device.Count(Foundation::LogLevel::Warn, "web addresses") > 0) outcome += "web";
        EXPECT_EQ(outcome, c.Outcome) << c.Package << " " << c.Link;
    }
}

}  // namespace
}  // namespace Tavro
