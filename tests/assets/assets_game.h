/*
 * Gives the asset tests a running game whose content folder is temporary and written by the test
 * itself. AssetsGame registers the types, writes default configuration and templates, lays the
 * test's files over them and then runs the two start hooks. Tests drive routines to their end with
 * Finish and read the console through Errors and Warnings, while Pawn reports how and when objects
 * come to life.
 */
#pragma once

#include "assets/assets_types.h"
#include "assets/start_hooks.h"
#include "engine/render/image.h"
#include "framework/framework.h"
#include "support/headless_game.h"

namespace Tavro::Framework {

/// Counts its hooks, and takes a time of its own to be created.
class Pawn : public Engine::Component {
public:
    // Read from the template's JSON through Describe, and spent on the clock when the object is
    // created.
    int Milliseconds = 0;
    int Enabled = 0;
    Engine::Vec3 EnabledAt{0};

    static void Describe(Engine::Type<Pawn>& type) { type.Fields(TAVRO_MEMBERS(Pawn, Milliseconds)); }

private:
    void OnCreate() override {
        // The cast is unchecked, so a Pawn may be created only while the current clock is a
        // ManualClock, which it moves forward instead of waiting.
        static_cast<Foundation::ManualClock&>(Foundation::Clock::Current())
            .Advance(std::chrono::milliseconds(Milliseconds));
    }
    void OnEnable() override {
        ++Enabled;
        // Overwritten on each enabling, so it tells where the object stood the last time.
        EnabledAt = Object().Position();
    }
};

// Height and colour are fixed, so tests tell pictures apart by their width.
inline void WritePicture(const std::filesystem::path& file, int width) {
    ASSERT_TRUE(Engine::Image(width, 4, {200, 100, 0}).WritePng(file));
}

/// A started game whose whole content is what the test writes, and two templates.
class AssetsGame : public Engine::HeadlessGame {
public:
    using Files = std::initializer_list<std::pair<std::string, std::string>>;

    explicit AssetsGame(Files files = {}) {
        RegisterFrameworkTypes(Game.Types);
        RegisterAssetsTypes(Game.Types);
        Game.Types.Add<Pawn>();
        Game.Content.AddRoot(Content.Path());
        Write("Framework/Config/LoadConfig.json", R"({"LoadSequence": ["ResourcesAB", "Resources"]})");
        Write("Framework/Config/GameObjectManagerConfig.json", "{}");
        Write("Framework/Config/KessarinConfig.json", "{}");
        Write("things/pawn.json", R"({"name": "Pawn", "Pawn": {}})");
        Write("things/rock.json", R"({"name": "Rock"})");
        // Written after the defaults, so a test's file with the same path replaces the default, as
        // the bundle tests do with LoadConfig.json.
        for (const auto& [path, text] : files)
            Write(path, text);
        StartAssetsBeforeFirstScene();
        StartAssetsAfterFirstScene();
    }

    void Write(const std::string& path, std::string_view text) { Foundation::WriteFile(Content.Path() / path, text); }

    /// Steps frames until the routine has ended, and tells how many.
    int Finish(const Engine::Routine& routine) {
        Game.Routines.Start(routine);
        // The limit is real time, because a test may set the game's frame time to zero. A routine
        // that is already done after Start gives 0 frames.
        const auto end = std::chrono::steady_clock::now() + std::chrono::minutes(5);
        int frames = 0;
        for (; !routine.IsDone() && std::chrono::steady_clock::now() < end; ++frames) {
            Frame();
        }
        EXPECT_TRUE(routine.IsDone());
        return frames;
    }

    // Taking entries also uses them up, so a repeated check counts just what was logged since the
    // last one.
    int Errors(std::string_view text = {}) { return Take(Engine::ConsoleEntryType::Error, text); }
    int Warnings(std::string_view text = {}) { return Take(Engine::ConsoleEntryType::Warning, text); }

    TemporaryFolder Content;
};

}  // namespace Tavro::Framework
