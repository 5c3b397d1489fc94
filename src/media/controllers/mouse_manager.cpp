/*
 * Polls the pointer, the wheel and three buttons once a frame and raises events for what has
 * changed. Movement and wheel come first, then each button in turn, all sharing one argument
 * object whose Button is filled in just before the button events. Times are unscaled, so clicks
 * work the same while the game is slowed or paused.
 */
#include "media/controllers/mouse_manager.h"

#include "engine/input/input.h"

namespace Tavro::Framework {

using Engine::Input;

bool MouseManager::GetMouseButton(MouseButton button) const {
    return Input::Current().MouseButtons().IsDown(static_cast<int>(button));
}

void MouseManager::OnStart() {
    // Without this the first frame would report a move all the way from (0, 0).
    _mousePosition = Input::Current().PointerPosition();
    _buttonDownPhaseStart.fill(Foundation::Clock::Current().UnscaledTime());
}

void MouseManager::OnUpdate() {
    const Engine::Vec2 position = Input::Current().PointerPosition();
    const Engine::Vec2 moved = position - std::exchange(_mousePosition, position);
    _eventArgs = {MouseButton::None, moved.x, moved.y, Input::Current().Wheel() * 0.1f};
    if (moved != Engine::Vec2(0)) MouseMoved(*this, _eventArgs);
    if (_eventArgs.DeltaWheel != 0) MouseWheeled(*this, _eventArgs);
    for (size_t button = 0; button < _buttonCount; ++button)
        CheckClick(button);
}

void MouseManager::CheckClick(size_t button) {
    const auto& buttons = Input::Current().MouseButtons();
    const double now = Foundation::Clock::Current().UnscaledTime();
    std::optional<double>& waiting = _doubleClickPhaseStart[button];
    _eventArgs.Button = static_cast<MouseButton>(button);
    if (buttons.WentDown(static_cast<int>(button))) {
        MousePressed(*this, _eventArgs);
        _buttonDownPhaseStart[button] = now;
    }
    // A release at 1.00 s waits here: with no other by 1.25 s it becomes a click, while a second
    // at 1.15 s makes a double click instead. This test precedes the release below, so a late
    // second release starts a wait of its own.
    if (waiting && now - *waiting > _maxDoubleClickTime) {
        waiting.reset();
        MouseClicked(*this, _eventArgs);
    }
    if (!buttons.WentUp(static_cast<int>(button))) return;
    MouseReleased(*this, _eventArgs);
    if (now - _buttonDownPhaseStart[button] > _maxClickTime) {
        waiting.reset();
    } else if (waiting && now - *waiting < _maxDoubleClickTime) {
        waiting.reset();
        MouseDoubleClicked(*this, _eventArgs);
    } else {
        waiting = now;
    }
}

void AnyKeyTrigger::OnUpdate() {
    if (Input::Current().IsAnythingDown()) OnAnyKey();
}

}  // namespace Tavro::Framework
