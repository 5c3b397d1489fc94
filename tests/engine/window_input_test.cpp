/*
 * Feeds SDL events to a headless game and checks what the engine's input and device systems make
 * of them. The helpers push one event and run one frame, so one-frame states such as WentDown are
 * read in the very frame of their event. The expected positions show a screen of 720 by 1280 with
 * y counted from the bottom, whereas SDL counts from the top. The last tests follow the order of
 * pause and quit when the game ends.
 */
#include "engine/input/window_input.h"

#include <SDL2/SDL.h>

#include "engine/device/device.h"
#include "engine/render/render_system.h"
#include "support/headless_game.h"

namespace Tavro::Engine {
namespace {

/// Events as the system hands them over, without a window.
struct WindowInputTest : testing::Test {
    // Must stay above Read: members are initialised in order of declaration, and the current input
    // is looked up once the game exists.
    HeadlessGame Game;
    Input& Read = Input::Current();

    WindowInputTest() {
        SDL_Init(SDL_INIT_EVENTS);
        // The result is dropped; the call is there to have the system in the game before the first
        // event is pushed.
        Game.Game.System<WindowInput>();
    }
    // SDL counts the starts of a subsystem, so this gives back the one made by the constructor.
    ~WindowInputTest() override { SDL_QuitSubSystem(SDL_INIT_EVENTS); }

    // An SDL_Event is a union, so the position has to go into the member that belongs to the event
    // type.
    void Mouse(Uint32 type, int x, int y) {
        SDL_Event event{};
        event.type = type;
        if (type == SDL_MOUSEMOTION) {
            event.motion.x = x;
            event.motion.y = y;
        } else {
            event.button.button = SDL_BUTTON_LEFT;
            event.button.x = x;
            event.button.y = y;
        }
        SDL_PushEvent(&event);
        Game.Frame();
    }
    // SDL gives finger positions as fractions of the window, from 0 to 1, not in pixels.
    void Finger(Uint32 type, SDL_FingerID finger, float x, float y) {
        SDL_Event event{};
        event.type = type;
        event.tfinger.fingerId = finger;
        event.tfinger.x = x;
        event.tfinger.y = y;
        SDL_PushEvent(&event);
        Game.Frame();
    }
};

TEST_F(WindowInputTest, TheMouseIsTheFirstTouch) {
    Mouse(SDL_MOUSEMOTION, 10, 20);
    // Moving without a pressed button moves the pointer but is no touch.
    EXPECT_TRUE(Read.Touches().empty());
    // 1280 less 20 gives 1260, as y is turned upside down.
    EXPECT_EQ(Read.PointerPosition(), Vec2(10, 1260));
    Mouse(SDL_MOUSEBUTTONDOWN, 10, 20);
    ASSERT_TRUE(Read.FindTouch(1));
    EXPECT_EQ(Read.FindTouch(1)->Phase, TouchPhase::Began);
    EXPECT_TRUE(Read.MouseButtons().WentDown(0));
    Mouse(SDL_MOUSEMOTION, 30, 20);
    // The delta is that of this frame: from x 10 to x 30.
    EXPECT_EQ(Read.FindTouch(1)->Delta, Vec2(20, 0));
    Mouse(SDL_MOUSEBUTTONUP, 30, 20);
    EXPECT_TRUE(Read.PointerWentUp());
    EXPECT_TRUE(Read.MouseButtons().WentUp(0));
    EXPECT_FALSE(Read.IsAnythingDown());
    // The touch must be gone one frame after the release, not in the frame that reports it.
    Game.Frame();
    EXPECT_TRUE(Read.Touches().empty());
}

TEST_F(WindowInputTest, FingersAreNumberedFromOneAndNumbersComeBack) {
    Finger(SDL_FINGERDOWN, 7001, 0.5f, 0.25f);
    Finger(SDL_FINGERDOWN, 7002, 0.1f, 0.1f);
    ASSERT_TRUE(Read.FindTouch(1) && Read.FindTouch(2));
    // Half of 720 is 360, and a quarter from the top of 1280 leaves 960 from the bottom.
    EXPECT_EQ(Read.FindTouch(1)->Position, Vec2(360, 960));
    Finger(SDL_FINGERUP, 7001, 0.5f, 0.25f);
    // Number 1 is free again while finger 7002 still holds 2, so the new finger takes the lowest
    // free number instead of 3.
    Finger(SDL_FINGERDOWN, 7003, 0.5f, 0.5f);
    EXPECT_EQ(Read.FindTouch(1)->Position, Vec2(360, 640));
}

TEST_F(WindowInputTest, KeysTextAndTheBackKeyArrive) {
    // Sends presses without a release, so a key stays down for the rest of the test, which the
    // later check of A relies on.
    const auto key = [&](SDL_Keycode code) {
        SDL_Event event{};
        event.type = SDL_KEYDOWN;
        event.key.keysym.sym = code;
        SDL_PushEvent(&event);
        Game.Frame();
    };
    key(SDLK_a);
    EXPECT_TRUE(Read.WentDown(Key::A));
    EXPECT_EQ(Read.HorizontalAxis(), -1);
    // The back key of Android arrives as Escape, so game code needs to ask for one key only.
    key(SDLK_AC_BACK);
    EXPECT_TRUE(Read.WentDown(Key::Escape));
    EXPECT_TRUE(Read.IsKeyDown(Key::A));
    key(SDLK_F12);
    EXPECT_TRUE(Read.WentDown(Key::F12));
}

TEST_F(WindowInputTest, WhatWasCopiedIsPastedAsText) {
    // SDL's clipboard needs the video subsystem, and the dummy driver provides that without a
    // display. The variable must be set before video starts.
    setenv("SDL_VIDEODRIVER", "dummy", 1);
    ASSERT_EQ(SDL_InitSubSystem(SDL_INIT_VIDEO), 0);
    Read.OnCopied("魔力");
    SDL_Event event{};
    event.type = SDL_KEYDOWN;
    event.key.keysym.sym = SDLK_v;
    event.key.keysym.mod = KMOD_LCTRL;
    SDL_PushEvent(&event);
    Game.Frame();
    // Stopped ahead of the assertion below, which would leave the test early on failure and keep
    // video running for later tests.
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    ASSERT_FALSE(Read.Strokes().empty());
    EXPECT_EQ(Read.Strokes().back().Text, "魔力");
}

TEST_F(WindowInputTest, ClosingTheWindowPausesThenQuits) {
    std::string told;
    auto& device = Game.Game.System<Device>();
    device.OnPause.Add([&](bool paused) { told += paused ? "pause " : "run "; });
    device.OnQuit.Add([&] { told += "quit"; });
    // The first frame reports that the game is running, so "run " comes before anything caused by
    // the quit event.
    Game.Frame();
    SDL_Event event{};
    event.type = SDL_QUIT;
    SDL_PushEvent(&event);
    Game.Frame();
    EXPECT_EQ(told, "run pause quit");
    EXPECT_TRUE(Game.Game.QuitAsked());
}

// Does without the fixture because the game has to be destroyed in the middle of the test; the
// string lies outside the block since the handler still writes to it during that destruction.
TEST(WindowInput, AGameThatQuitsByItselfPausesBeforeItsScenesEnd) {
    std::string told;
    {
        HeadlessGame game;
        game.Game.System<WindowInput>();
        // The handler is tied to the object of scene "A". If the scenes ended before the pause was
        // told, it would no longer be called.
        game.Game.System<Device>().OnPause.Add(game.Build(R"([{"name": "A"}])")->Roots().front().get(),
                                               [&](bool paused) { told += paused ? "pause " : "run "; });
        game.Frame(2);
        EXPECT_EQ(told, "run ");
    }
    EXPECT_EQ(told, "run pause ");
}

}  // namespace
}  // namespace Tavro::Engine
