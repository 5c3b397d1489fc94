#pragma once

#include <gtest/gtest.h>

#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

#include "engine/canvas/canvas.h"
#include "engine/core/game.h"
#include "engine/input/input.h"
#include "foundation/clock.h"
#include "foundation/files.h"
#include "support/temporary_folder.h"

namespace Tavro::Engine {

/// A game without a window, whose frames a test steps by hand. Errors that the engine caught fail the test, unless it
/// takes them.
class HeadlessGame {
public:
    explicit HeadlessGame(double frameTime = 1.0 / 64) : FrameTime(frameTime) {
        Foundation::SetPersistentDataPath(Data.Path());
        ListenToConsole();
    }
    ~HeadlessGame() {
        for (const auto& entry : Entries) {
            if (entry.Type == ConsoleEntryType::Exception) ADD_FAILURE() << entry.Text;
        }
    }

    /// Ends the game and puts a new one in its place; the clock, the data and the entries stay.
    void RenewGame() {
        std::destroy_at(&Game);
        std::construct_at(&Game);
        ListenToConsole();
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
        return Game.Scenes.Build(name, Foundation::Json::Parse(json, Foundation::Json::Duplicates::AreErrors),
                                 name + ".json");
    }
    /// The first active object of that name, or what stands below it at the rest of the path; one more name may
    /// stand at any depth.
    SceneObject* Find(std::string_view nameOrPath) const {
        const size_t slash = nameOrPath.find('/');
        SceneObject* object = Game.Scenes.FindObject(nameOrPath.substr(0, slash));
        if (!object || slash == nameOrPath.npos) return object;
        const std::string_view rest = nameOrPath.substr(slash + 1);
        SceneObject* child = object->Find(rest);
        return child ? child : object->FindRecursively(rest);
    }

    /// For messages: which object that is, of those which share its name, or which was searched for it in vain.
    std::string WhereIs(std::string_view nameOrPath) const {
        const std::string name(nameOrPath.substr(0, nameOrPath.find('/')));
        const SceneObject* object = Find(nameOrPath);
        const SceneObject* searched = object ? object : Find(name);
        if (!searched) return "there is no active object \"" + name + "\"";
        const std::string place = searched->Path() + " in the scene " + searched->Scene()->Name();
        return object ? place : place + " has no \"" + std::string(nameOrPath.substr(name.size() + 1)) + "\" below it";
    }

    // What a player does with the screen, in pixels from its lower left corner, and with the keys.

    void Press(const Vec2& at, int touch = 1) { Touch(TouchPhase::Began, at, touch); }
    void Release(const Vec2& at, int touch = 1) { Touch(TouchPhase::Ended, at, touch); }
    void MoveTo(const Vec2& at, int touch = 1) { Touch(TouchPhase::Moved, at, touch); }
    void Touch(TouchPhase phase, const Vec2& at, int touch = 1) {
        Input::Current().FeedTouch(touch, phase, at);
        Frame();
    }
    void Tap(const Vec2& at) {
        Press(at);
        Release(at);
    }
    void Tap(std::string_view nameOrPath) { Tap(PlaceOf(nameOrPath)); }
    /// Presses, moves there in some frames, and lets go if told so.
    void Drag(const Vec2& from, const Vec2& to, bool release = true, int frames = 8) {
        Press(from);
        for (int i = 1; i <= frames; ++i)
            MoveTo(glm::mix(from, to, static_cast<float>(i) / static_cast<float>(frames)));
        if (release) Release(to);
    }
    void Type(std::string_view text) {
        Input::Current().FeedText(text);
        Frame();
    }
    void Press(Key key) {
        Input::Current().FeedKey(key, true);
        Frame();
        Input::Current().FeedKey(key, false);
        Frame();
    }
    /// The middle of an object's rectangle on the screen.
    Vec2 PlaceOf(std::string_view nameOrPath) const {
        const SceneObject* object = Find(nameOrPath);
        if (!object || !object->Get<Rectangle>()) {
            ADD_FAILURE() << "There is no rectangle: " << WhereIs(nameOrPath) << ".";
            return Vec2(-1);
        }
        return CanvasToScreen(*object, object->Get<Rectangle>()->WorldCenter());
    }

    /// How many console entries of that kind contain the text; they no longer fail the test.
    int Take(ConsoleEntryType type, std::string_view text = {}) {
        return static_cast<int>(std::erase_if(Entries, [&](const ConsoleEntry& entry) {
            return entry.Type == type && entry.Text.find(text) != std::string::npos;
        }));
    }

    double FrameTime;
    TemporaryFolder Data;  // what the game keeps between its runs
    Foundation::ManualClock Clock;
    std::vector<ConsoleEntry> Entries;

private:
    void ListenToConsole() {
        Game.Console.OnEntry.Add([this](const ConsoleEntry& entry) { Entries.push_back(entry); });
    }

    Foundation::ClockScope _clockScope{Clock};

public:
    Engine::Game Game;
};

}  // namespace Tavro::Engine
