/*
 * Starts the game from the command line and runs it until it is asked to quit. ReadOptions checks
 * the arguments, and Play sets up the data path, the lock, the content, the window, the sound and
 * the logs, in that order, before it starts the game and enters the main loop. Failures on the way
 * are thrown and end in main, which prints them and exits with 1; a command line that can't be
 * read shows the usage and exits with 2.
 */
#include <algorithm>
#include <cctype>
#include <cstdio>
#include <string_view>

#include "app/main_loop.h"
#include "app/probe.h"
#include "app/profile_lock.h"
#include "app/start_game.h"
#include "engine/core/game.h"
#include "engine/device/device.h"
#include "engine/device/notification_bridge.h"
#include "engine/input/window_input.h"
#include "engine/render/gles_backend.h"
#include "engine/render/render_system.h"
#include "engine/render/texture.h"
#include "engine/sound/sound_output.h"
#include "engine/sound/sound_system.h"
#include "engine/store/settings_store.h"
#include "foundation/files.h"
#include "framework/console_logger.h"
#include "framework/debug_logger.h"
#include "framework/exception_logger.h"

namespace {

using namespace Tavro;
using namespace Tavro::Engine;

constexpr const char* Usage =
    "tavro [--profile NAME] [--scene NAME] [--device FILE] [--probe]\n"
    "--profile keeps another player's settings and saves apart; its name has letters, digits, - and _.\n"
    "--scene opens a scene for developers: a viewer, a tester, a gallery.\n"
    "--device takes what the device answers from a profile in JSON: its language, its permissions, its AR service.\n"
    "--probe tells a script where the objects are whose names it writes to the standard input.\n";

struct Options {
    std::string Profile, Scene, DeviceFile;
    bool HasProbe = false;
};

// Gives nothing for an unknown argument or one whose value is missing, and throws for a profile
// name with other characters. The word after an option is taken as its value whatever it looks
// like, and a repeated option keeps the last.
std::optional<Options> ReadOptions(int count, char** arguments) {
    Options options;
    for (int i = 1; i < count; ++i) {
        const std::string_view name = arguments[i];
        if (name == "--probe") {
            options.HasProbe = true;
        } else if ((name == "--profile" || name == "--scene") && i + 1 < count) {
            (name == "--profile" ? options.Profile : options.Scene) = arguments[++i];
        } else if (name == "--device" && i + 1 < count) {
            options.DeviceFile = arguments[++i];
        } else {
            return std::nullopt;
        }
    }
    // The name becomes a folder, so slashes and dots have no place in it. It takes an unsigned
    // char because isalnum is undefined for negative values, which bytes beyond ASCII can have. An
    // empty name passes and means the common player.
    const auto isPlain = [](unsigned char c) { return std::isalnum(c) || c == '-' || c == '_'; };
    if (!std::ranges::all_of(options.Profile, isPlain))
        throw std::runtime_error("A profile's name has only the letters A to Z, digits, - and _, unlike \"" +
                                 options.Profile + "\".");
    return options;
}

void Play(const Options& options) {
    const StartSettings settings{Framework::LocalServers::Load(), options.Scene};  // all profiles share the servers
    // Whatever asks for the data path after this gets the profile's folder, the lock included, so
    // profile "two" can run beside the common one.
    if (!options.Profile.empty())
        Foundation::SetPersistentDataPath(Foundation::PersistentDataPath() / "Profiles" / options.Profile);
    // Two windows would each write over what the other saves, a new guest's account among it.
    if (!LockProfile(Foundation::PersistentDataPath()))
        throw std::runtime_error("This player's window is open already; ./play --profile NAME opens another player's.");

    // Made only once the lock is held, so a second start for the same player ends before it opens
    // a window or a sound device.
    Game game;
    // Also what comes before the first scene has something to say: the settings, the sound device.
    Foundation::ShareLogger::Instance().SetInner(&Framework::VexoConsoleLogger::Instance());
    if (!options.DeviceFile.empty()) Device::Current().SetProfile(DeviceProfile::Load(options.DeviceFile));
    // The program stands beside the content that was built with it.
    game.Content.AddRoot(std::filesystem::canonical("/proc/self/exe").parent_path().parent_path() / "content");
    const std::string title = options.Profile.empty() ? "Tavro" : "Tavro: " + options.Profile;
    // Can be loaded only now that the content's root is known. A missing icon isn't an error; the
    // window then gets an empty image.
    const auto icon = game.Assets.Load<Texture>("sprites/other/window_icon");
    game.System<RenderSystem>().SetBackend(OpenWindow(title, icon ? icon->Image() : Image()));
    game.System<WindowInput>();
    game.System<SoundSystem>().SetOutput(SoundOutput::OpenDevice());
    Framework::DebugLogger::SetOutputToFile(true);
    Framework::ExceptionLogger::SetEnabled(true);
    NotificationBridge::Current().OnShown.Add(&NotificationBridge::ShowOnDesktop);
    StartGame(game, settings);
    // Asking for the system is enough, as the probe's constructor hooks it into the input step of
    // each frame.
    if (options.HasProbe) game.System<Probe>();
    // A phone may end a paused program without another word. What is written later is saved when the game ends.
    Device::Current().OnPause.Add([](bool isPaused) {
        // The event also comes when the program goes on again, and then there is nothing to save.
        if (!isPaused) return;
        SettingsStore::Current().Flush();
        ProtectedStore::Current().Flush();
    });
    RunMainLoop(game);
}

}  // namespace

int main(int count, char** arguments) {
    // Reading the options belongs inside too, since a bad profile name throws.
    try {
        const auto options = ReadOptions(count, arguments);
        if (!options) {
            std::fputs(Usage, stderr);
            return 2;
        }
        Play(*options);
    } catch (const std::exception& error) {
        // Messages go to the standard error, which keeps them apart from the probe's answers on
        // the standard output.
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
