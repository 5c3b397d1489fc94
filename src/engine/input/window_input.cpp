#include "engine/input/window_input.h"

#include <SDL.h>

#include <algorithm>
#include <array>
#include <memory>
#include <utility>

#include "engine/core/guard.h"
#include "engine/device/device.h"
#include "engine/input/input.h"
#include "engine/render/render_system.h"
#include "engine/render/window_picture.h"

namespace Tavro::Engine {

namespace {

constexpr int mouseTouch = 1, mirroredTouch = 2;

Key KeyOf(SDL_Keycode code) {
    // Characters, and the control characters that have a key, have one number on both sides.
    if (code > 0 && code <= 127) return static_cast<Key>(code);
    if (code >= SDLK_F1 && code <= SDLK_F12)
        return static_cast<Key>(static_cast<int>(Key::F1) + static_cast<int>(code - SDLK_F1));
    constexpr std::array<std::pair<SDL_Keycode, Key>, 17> others = {{
        {SDLK_AC_BACK, Key::Escape},
        {SDLK_KP_ENTER, Key::Return},
        {SDLK_UP, Key::Up},
        {SDLK_DOWN, Key::Down},
        {SDLK_RIGHT, Key::Right},
        {SDLK_LEFT, Key::Left},
        {SDLK_INSERT, Key::Insert},
        {SDLK_HOME, Key::Home},
        {SDLK_END, Key::End},
        {SDLK_PAGEUP, Key::PageUp},
        {SDLK_PAGEDOWN, Key::PageDown},
        {SDLK_LSHIFT, Key::LeftShift},
        {SDLK_RSHIFT, Key::RightShift},
        {SDLK_LCTRL, Key::LeftControl},
        {SDLK_RCTRL, Key::RightControl},
        {SDLK_LALT, Key::LeftAlt},
        {SDLK_RALT, Key::RightAlt},
    }};
    const auto found =
        std::find_if(others.begin(), others.end(), [&](const auto& other) { return other.first == code; });
    return found == others.end() ? Key::None : found->second;
}

}  // namespace

WindowInput::WindowInput(Game& game) : _game(game) {
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    auto& input = game.System<Input>();
    input.OnGather.Add(this, &WindowInput::Gather);
    input.OnScreenKeyboardAsked.Add(this, &WindowInput::ShowKeyboard);
    input.OnCopied.Add([](const std::string& text) { SDL_SetClipboardText(text.c_str()); });
    game.Scenes.OnQuitting.Add([this] { TellPause(true); });  // the game may quit without its window being closed
}

void WindowInput::Gather() {
    if (!std::exchange(_started, true)) TellPause(false);
    SDL_Event event;
    while (SDL_PollEvent(&event))
        TakeEvent(event);
    FollowDevice();
    SDL_Window* window = SDL_GetKeyboardFocus();
    _game.System<Input>().SetScreenKeyboardVisible(window && SDL_IsScreenKeyboardShown(window));
}

void WindowInput::FollowDevice() {
    auto& device = _game.System<Device>();
    const glm::ivec2 screen = _game.System<RenderSystem>().Size();
    device.SetScreenSize(screen.x, screen.y);
    if (device.ScreenMaySleep) {
        SDL_EnableScreenSaver();
    } else {
        SDL_DisableScreenSaver();
    }
}

void WindowInput::TellPause(bool paused) {
    if (std::exchange(_isPaused, paused) != paused) RaiseGuarded(_game.System<Device>().OnPause, paused);
}

void WindowInput::ShowKeyboard(bool show) {
    if (show) {
        SDL_StartTextInput();
    } else {
        SDL_StopTextInput();
    }
}

void WindowInput::TakeEvent(const SDL_Event& event) {
    switch (event.type) {
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
        case SDL_MOUSEMOTION: TakeMouse(event); break;
        case SDL_MOUSEWHEEL: _game.System<Input>().FeedWheel(static_cast<float>(event.wheel.y)); break;
        case SDL_FINGERDOWN:
        case SDL_FINGERUP:
        case SDL_FINGERMOTION: TakeFinger(event); break;
        case SDL_KEYDOWN:
        case SDL_KEYUP: TakeKey(event); break;
        case SDL_TEXTINPUT: _game.System<Input>().FeedText(event.text.text); break;
        case SDL_WINDOWEVENT:
            if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) TellPause(true);
            if (event.window.event == SDL_WINDOWEVENT_RESTORED) TellPause(false);
            break;
        case SDL_QUIT:
            TellPause(true);
            RaiseGuarded(_game.System<Device>().OnQuit);
            _game.Quit();
            break;
        default: break;
    }
}

Vec2 WindowInput::ToScreen(uint32_t window, const Vec2& place) const {
    const Vec2 screen(_game.System<RenderSystem>().Size());
    int width = 0, height = 0;
    if (SDL_Window* known = SDL_GetWindowFromID(window)) SDL_GetWindowSize(known, &width, &height);
    if (width <= 0 || height <= 0) return {place.x, screen.y - place.y};
    const Rect picture = PictureInWindow({width, height});
    const Vec2 inPicture(place.x - picture.X, static_cast<float>(height) - place.y - picture.Y);
    return inPicture * screen / Vec2(picture.Width, picture.Height);
}

void WindowInput::TakeMouse(const SDL_Event& event) {
    auto& input = _game.System<Input>();
    const bool moves = event.type == SDL_MOUSEMOTION, down = event.type == SDL_MOUSEBUTTONDOWN;
    const Vec2 place = moves ? ToScreen(event.motion.windowID, Vec2(event.motion.x, event.motion.y))
                             : ToScreen(event.button.windowID, Vec2(event.button.x, event.button.y));
    input.FeedPointer(place);
    if (!moves) {
        const int button = event.button.button == SDL_BUTTON_LEFT ? 0 : event.button.button == SDL_BUTTON_RIGHT ? 1 : 2;
        input.FeedMouseButton(button, down);
        if (button != 0) return;
    }
    if (moves && !_mouseIsDown) return;

    const TouchPhase phase = moves ? TouchPhase::Moved : down ? TouchPhase::Began : TouchPhase::Ended;
    _mouseIsDown = moves || down;
    if (down) _mirrored = (SDL_GetModState() & KMOD_CTRL) != 0;
    input.FeedTouch(mouseTouch, phase, place);
    if (_mirrored) input.FeedTouch(mirroredTouch, phase, Vec2(_game.System<RenderSystem>().Size()) - place);
}

void WindowInput::TakeFinger(const SDL_Event& event) {
    const SDL_TouchFingerEvent& finger = event.tfinger;
    glm::ivec2 window = _game.System<RenderSystem>().Size();
    if (SDL_Window* known = SDL_GetWindowFromID(finger.windowID)) SDL_GetWindowSize(known, &window.x, &window.y);
    const Vec2 place = ToScreen(finger.windowID, Vec2(finger.x, finger.y) * Vec2(window));
    if (event.type == SDL_FINGERDOWN) {
        int number = 1;  // the lowest that is free
        while (std::any_of(_fingers.begin(), _fingers.end(), [&](const auto& one) { return one.second == number; }))
            ++number;
        _fingers[finger.fingerId] = number;
    }
    const auto known = _fingers.find(finger.fingerId);
    if (known == _fingers.end()) return;
    const TouchPhase phase = event.type == SDL_FINGERDOWN ? TouchPhase::Began
                             : event.type == SDL_FINGERUP ? TouchPhase::Ended
                                                          : TouchPhase::Moved;
    _game.System<Input>().FeedTouch(known->second, phase, place);
    if (phase == TouchPhase::Ended) _fingers.erase(known);
}

void WindowInput::TakeKey(const SDL_Event& event) {
    const Key key = KeyOf(event.key.keysym.sym);
    const bool down = event.type == SDL_KEYDOWN;
    if (key != Key::None) _game.System<Input>().FeedKey(key, down, event.key.repeat != 0);
    if (down && key == Key::V && (event.key.keysym.mod & KMOD_CTRL) != 0) {
        const std::unique_ptr<char, decltype(&SDL_free)> copied(SDL_GetClipboardText(), &SDL_free);
        _game.System<Input>().FeedText(copied.get());
    }
}

}  // namespace Tavro::Engine
