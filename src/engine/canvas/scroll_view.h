#pragma once

#include "engine/canvas/rectangle.h"
#include "engine/canvas/scrollbar.h"
#include "engine/core/scene_event.h"
#include "engine/input/pointer_event.h"

namespace Tavro::Engine {

/// Moves a content behind a viewport, which has the mask. A finger carries it along; let go, it runs on and comes to
/// rest, and springs back where it was pulled too far.
class ScrollView : public Component, public IDragHandler, public IWheelHandler {
public:
    /// With the normalised position, whenever content or viewport have moved or changed their size: by a finger, by
    /// code or by a layout.
    SceneEvent<Vec2> OnValueChanged;

    Rectangle* Content() const { return _content.Get(); }
    void SetContent(Rectangle* content) { _content = content; }
    Rectangle& Viewport() const { return _viewport ? *_viewport : Rectangle::Of(Object()); }

    /// Whether a finger may move it in that direction.
    bool IsHorizontal() const { return _horizontal; }
    bool IsVertical() const { return _vertical; }
    bool HasInertia() const { return _inertia; }
    void SetInertia(bool inertia) { _inertia = inertia; }

    /// 0 shows the left and lower end, 1 the right and upper one. Setting it lays out and moves the content at once.
    Vec2 Position() const;
    void SetPosition(const Vec2& position);
    void SetHorizontalPosition(float position);
    void SetVerticalPosition(float position);

    /// In the viewport's units a second.
    const Vec2& Velocity() const { return _velocity; }
    void SetVelocity(const Vec2& velocity) { _velocity = velocity; }
    bool IsDragged() const { return _dragged; }

    void OnDragReady(const Pointer& pointer) override;
    bool ClaimsDrag(const Pointer& pointer) const override;
    void OnDragBegin(const Pointer& pointer) override;
    void OnDrag(const Pointer& pointer) override;
    void OnDragEnd(const Pointer&) override { _dragged = false; }
    void OnWheel(float turns) override;

    static void Describe(Type<ScrollView>& type);

private:
    /// Content and viewport, both in the viewport's space.
    struct Extents {
        Vec2 ContentMin{0}, ContentSize{0}, ViewMin{0}, ViewSize{0};
        bool operator==(const Extents&) const = default;

        Vec2 Position() const;
        /// How far the content has to move to cover the viewport again.
        Vec2 Missing() const;
    };

    void OnEnable() override;
    void OnDisable() override;
    void OnLateUpdate() override;

    Extents Measure() const;
    void MoveContent(Vec2 by);
    void Glide(float seconds);
    void Report();
    void ShowBars(const Extents& extents);

    Ref<Rectangle> _content, _viewport;
    bool _horizontal = false, _vertical = true;
    bool _inertia = true;
    bool _elastic = true;
    float _keptSpeed = 0.135f;    // the part of its speed that is left after a second
    float _springSeconds = 0.1f;  // about as long it takes to come back
    float _wheelStep = 80;
    Ref<Scrollbar> _horizontalBar, _verticalBar;

    Vec2 _velocity{0};
    bool _dragged = false;
    Vec2 _grabbedAt{0};  // the pointer's place on the viewport when the drag began
    Vec2 _startedAt{0};  // and the content's lower left corner
    Vec2 _before{0};     // that corner in the last frame
    Extents _reported;
};

}  // namespace Tavro::Engine
