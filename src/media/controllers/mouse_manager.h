#pragma once

#include <array>
#include <optional>

#include "engine/core/scene_event.h"
#include "framework/singleton.h"

namespace Tavro::Framework {

TAVRO_ENUM(MouseButton, int32_t, Left, Right, Middle, None)

struct MouseEventArgs {
    MouseButton Button = MouseButton::None;
    float DeltaX = 0, DeltaY = 0;  // pixels since the last frame
    float DeltaWheel = 0;          // 0.1 for each notch
};

/// Turns the mouse into events. A click is told when it can no longer become a double click; a long press is neither.
class MouseManager : public Singleton<MouseManager> {
public:
    using MouseEvent = Engine::Event<MouseManager&, const MouseEventArgs&>;

    MouseEvent MouseClicked, MouseDoubleClicked, MousePressed, MouseReleased, MouseMoved, MouseWheeled;

    const Engine::Vec2& MousePosition() const { return _mousePosition; }
    bool GetMouseButton(MouseButton button) const;

    static void Describe(Engine::Type<MouseManager>&) {}

private:
    static constexpr size_t _buttonCount = 3;
    static constexpr double _maxDoubleClickTime = 0.2, _maxClickTime = 1;

    void OnStart() override;
    void OnUpdate() override;
    void CheckClick(size_t button);

    Engine::Vec2 _mousePosition{0};
    MouseEventArgs _eventArgs;
    // Unscaled times of each button's last press, and of a release that waits for a second one.
    std::array<double, _buttonCount> _buttonDownPhaseStart{};
    std::array<std::optional<double>, _buttonCount> _doubleClickPhaseStart;
};

/// Raises its event in each frame in which a key or a button is held.
class AnyKeyTrigger : public Engine::Component {
public:
    Engine::SceneEvent<> OnAnyKey;

    static void Describe(Engine::Type<AnyKeyTrigger>& type) { type.Fields(TAVRO_MEMBERS(AnyKeyTrigger, OnAnyKey)); }

private:
    void OnUpdate() override;
};

}  // namespace Tavro::Framework
