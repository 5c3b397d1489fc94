#pragma once

#include <gtest/gtest.h>

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/game.h"
#include "foundation/clock.h"

namespace Tavro::Engine {

/// A game without a window, whose frames a test steps by hand. Errors that the engine caught fail the test, unless it
/// takes them.
class HeadlessGame {
public:
    explicit HeadlessGame(double frameTime = 1.0 / 64) : FrameTime(frameTime) {
        Game.Console.OnEntry.Add([this](const ConsoleEntry& entry) { Entries.push_back(entry); });
    }
    ~HeadlessGame() {
        for (const auto& entry : Entries) {
            if (entry.Type == ConsoleEntryType::Exception) ADD_FAILURE() << entry.Text;
        }
    }

    void Frame(int count = 1) {
        for (int i = 0; i < count; ++i) {
            Clock.AdvanceSeconds(FrameTime);
            Game.Frame();
        }
    }
    /// Frames until at least that much time has passed.
    void Run(double seconds) {
        const auto end = Clock.Monotonic() + std::chrono::nanoseconds(static_cast<int64_t>(seconds * 1e9));
        while (Clock.Monotonic() < end)
            Frame();
    }

    /// A scene from its JSON text, at once.
    Engine::Scene* Build(std::string_view json, std::string name = "Test") {
        return Game.Scenes.Build(name, Foundation::Json::Parse(json), name + ".json");
    }
    SceneObject* Find(std::string_view nameOrPath) const { return Game.Scenes.FindObject(nameOrPath); }

    /// How many console entries of that kind contain the text; they no longer fail the test.
    int Take(ConsoleEntryType type, std::string_view text = {}) {
        return static_cast<int>(std::erase_if(Entries, [&](const ConsoleEntry& entry) {
            return entry.Type == type && entry.Text.find(text) != std::string::npos;
        }));
    }

    double FrameTime;
    Foundation::ManualClock Clock;
    std::vector<ConsoleEntry> Entries;

private:
    Foundation::ClockScope _clockScope{Clock};

public:
    Engine::Game Game;
};

}  // namespace Tavro::Engine
