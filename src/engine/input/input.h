#pragma once

#include <algorithm>
#include <string>
#include <string_view>
#include <unordered_set>
#include <utility>
#include <vector>

#include "engine/core/game.h"
#include "engine/core/math.h"
#include "foundation/enum_names.h"

namespace Tavro::Engine {

/// The keys that the game knows. Characters have their own code; a phone's back key arrives as Escape.
TAVRO_ENUM(Key, int32_t, None = 0, Backspace = 8, Tab = 9, Return = 13, Escape = 27, Space = 32, Digit0 = 48, Digit1,
           Digit2, Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9, A = 97, B, C, D, E, F, G, H, I, J, K, L, M,
           N, O, P, Q, R, S, T, U, V, W, X, Y, Z, Delete = 127, Up = 273, Down, Right, Left, Insert, Home, End, PageUp,
           PageDown, F1 = 282, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12, LeftShift = 304, RightShift, LeftControl,
           RightControl, LeftAlt, RightAlt)

TAVRO_ENUM(TouchPhase, uint8_t, Began, Moved, Stationary, Ended, Cancelled)

/// A finger on the screen, or the mouse with its left button down.
struct Touch {
    int Id = 0;  // from 1
    TouchPhase Phase = TouchPhase::Began;
    Vec2 Position{0};  // pixels from the lower left corner
    Vec2 Delta{0};     // since the last frame
};

/// Buttons of one kind: which are down, and which went down or up in this frame. One that did both between two frames
/// counts as both.
template <class T>
class ButtonStates {
public:
    bool IsDown(T button) const { return _down.contains(button); }
    bool WentDown(T button) const { return _wentDown.contains(button); }
    bool WentUp(T button) const { return _wentUp.contains(button); }
    bool AnyIsDown() const { return !_down.empty(); }

    void Feed(T button, bool down) { _next.emplace_back(button, down); }
    /// Also by what the next frame will take.
    bool WasLastFedDown(T button) const {
        const auto last =
            std::find_if(_next.rbegin(), _next.rend(), [&](const auto& fed) { return fed.first == button; });
        return last == _next.rend() ? IsDown(button) : last->second;
    }
    void Take() {
        _wentDown.clear();
        _wentUp.clear();
        for (const auto& [button, down] : std::exchange(_next, {})) {
            if (down && _down.insert(button).second) _wentDown.insert(button);
            if (!down && _down.erase(button) > 0) _wentUp.insert(button);
        }
    }

private:
    std::unordered_set<T> _down, _wentDown, _wentUp;
    std::vector<std::pair<T, bool>> _next;
};

/// What the player does with screen, mouse and keys, as it stands in this frame. A window or a test feeds it.
class Input {
public:
    explicit Input(Game& game);

    static Input& Current() { return Game::Current().System<Input>(); }

    /// Whether more than one finger counts at a time.
    bool TakesSeveralTouches = true;

    /// Those on the screen, and those that left it in this frame.
    const std::vector<Touch>& Touches() const { return _touches; }
    const Touch* FindTouch(int id) const;

    /// The first touch, or where the mouse is.
    const Vec2& PointerPosition() const { return _pointer; }
    bool IsPointerDown() const { return !_touches.empty() && IsDown(_touches.front()); }
    bool PointerWentDown() const { return !_touches.empty() && _touches.front().Phase == TouchPhase::Began; }
    bool PointerWentUp() const { return !_touches.empty() && !IsDown(_touches.front()); }
    /// How far the wheel was turned in this frame, up is positive.
    float Wheel() const { return _wheel; }
    /// 0 left, 1 right, 2 middle.
    const ButtonStates<int>& MouseButtons() const { return _mouseButtons; }

    bool IsKeyDown(Key key) const { return _keys.IsDown(key); }
    bool WentDown(Key key) const { return _keys.WentDown(key); }
    bool WentUp(Key key) const { return _keys.WentUp(key); }
    /// A key, a button of the mouse or a finger.
    bool IsAnythingDown() const { return _keys.AnyIsDown() || _mouseButtons.AnyIsDown() || IsPointerDown(); }
    /// -1, 0 or 1, by the arrow keys or A, D, S and W.
    float HorizontalAxis() const { return AxisOf(Key::Left, Key::A, Key::Right, Key::D); }
    float VerticalAxis() const { return AxisOf(Key::Down, Key::S, Key::Up, Key::W); }

    /// What text fields get in this frame: keys that went down, again while they are held, and typed characters, in
    /// their order.
    struct Stroke {
        Key Pressed = Key::None;
        std::string Text;
        bool WithControl = false, WithShift = false;  // which may be up again by now
    };
    const std::vector<Stroke>& Strokes() const { return _strokes; }

    /// A text field copies; the device keeps it. What is pasted arrives like typed text.
    Event<std::string> OnCopied;

    /// The keyboard that a phone puts on its screen. While it is asked for, only strokes tell of the escape key.
    void ShowScreenKeyboard(bool show);
    bool IsScreenKeyboardVisible() const { return _keyboardIsVisible; }
    /// Asks the device for it; the device answers with SetScreenKeyboardVisible.
    Event<bool> OnScreenKeyboardAsked;
    void SetScreenKeyboardVisible(bool visible) { _keyboardIsVisible = visible; }

    // What was done since the last frame, in its order. It counts from the next frame on.
    void FeedTouch(int id, TouchPhase phase, const Vec2& position);
    void FeedPointer(const Vec2& position) { _nextPointer = position; }
    void FeedMouseButton(int button, bool down) { _mouseButtons.Feed(button, down); }
    void FeedWheel(float turns) { _nextWheel += turns; }
    void FeedKey(Key key, bool down, bool isRepeat = false);
    void FeedText(std::string_view text) { _nextStrokes.push_back({Key::None, std::string(text)}); }

    /// Before a frame's input is taken: the time to feed it.
    Event<> OnGather;
    /// It has been taken.
    Event<> OnTaken;

private:
    static bool IsDown(const Touch& touch) {
        return touch.Phase != TouchPhase::Ended && touch.Phase != TouchPhase::Cancelled;
    }
    float AxisOf(Key low, Key lowToo, Key high, Key highToo) const;
    void Take();
    void TakeTouches();

    std::vector<Touch> _touches, _nextTouches;
    std::vector<Stroke> _strokes, _nextStrokes;
    ButtonStates<Key> _keys;
    ButtonStates<int> _mouseButtons;
    Vec2 _pointer{0}, _nextPointer{0};
    float _wheel = 0, _nextWheel = 0;
    bool _keyboardIsVisible = false, _textIsTyped = false;
};

}  // namespace Tavro::Engine
