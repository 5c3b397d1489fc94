#include "engine/input/input.h"

#include <algorithm>

#include "engine/core/guard.h"

namespace Tavro::Engine {

Input::Input(Game& game) { game.During(FrameStep::Input).Add(this, &Input::Take); }

const Touch* Input::FindTouch(int id) const {
    const auto found =
        std::find_if(_touches.begin(), _touches.end(), [&](const Touch& touch) { return touch.Id == id; });
    return found == _touches.end() ? nullptr : &*found;
}

float Input::AxisOf(Key low, Key lowToo, Key high, Key highToo) const {
    return static_cast<float>(IsKeyDown(high) || IsKeyDown(highToo)) -
           static_cast<float>(IsKeyDown(low) || IsKeyDown(lowToo));
}

void Input::FeedTouch(int id, TouchPhase phase, const Vec2& position) {
    _nextTouches.push_back({.Id = id, .Phase = phase, .Position = position});
}

void Input::FeedKey(Key key, bool down, bool isRepeat) {
    // As on a phone, the back key then puts the keyboard away and does nothing else.
    const bool isForKeyboard = key == Key::Escape && down && _textIsTyped;
    if (!isRepeat && !isForKeyboard) _keys.Feed(key, down);
    if (!down) return;
    const auto isHeld = [&](Key left, Key right) { return _keys.WasLastFedDown(left) || _keys.WasLastFedDown(right); };
    _nextStrokes.push_back(
        {key, {}, isHeld(Key::LeftControl, Key::RightControl), isHeld(Key::LeftShift, Key::RightShift)});
}

void Input::ShowScreenKeyboard(bool show) {
    _textIsTyped = show;
    OnScreenKeyboardAsked(show);
}

void Input::Take() {
    RaiseGuarded(OnGather);
    TakeTouches();

    _keys.Take();
    _mouseButtons.Take();
    _strokes = std::exchange(_nextStrokes, {});
    _wheel = std::exchange(_nextWheel, 0.0f);
    RaiseGuarded(OnTaken);
}

void Input::TakeTouches() {
    std::erase_if(_touches, [](const Touch& touch) { return !IsDown(touch); });
    for (Touch& touch : _touches) {
        touch.Phase = TouchPhase::Stationary;
        touch.Delta = Vec2(0);
    }
    // A touch has one phase a frame: one that came and went between two frames goes in the second.
    std::vector<Touch> later;
    std::vector<int> full;
    for (const Touch& next : std::exchange(_nextTouches, {})) {
        const auto known =
            std::find_if(_touches.begin(), _touches.end(), [&](const Touch& touch) { return touch.Id == next.Id; });
        const bool waits = std::find(full.begin(), full.end(), next.Id) != full.end();
        if (waits) {
            later.push_back(next);
        } else if (next.Phase == TouchPhase::Began) {
            const bool isFurther = std::any_of(_touches.begin(), _touches.end(), IsDown);
            if (known != _touches.end() || (isFurther && !TakesSeveralTouches)) continue;
            _touches.push_back(next);
            full.push_back(next.Id);
        } else if (known != _touches.end()) {
            known->Delta += next.Position - known->Position;
            known->Position = next.Position;
            known->Phase = next.Phase;
            if (!IsDown(next)) full.push_back(next.Id);
        }
    }
    _nextTouches = std::move(later);
    _pointer = _touches.empty() ? _nextPointer : _touches.front().Position;
    if (!_touches.empty()) _nextPointer = _pointer;
}

}  // namespace Tavro::Engine
