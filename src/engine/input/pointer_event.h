#pragma once

#include <memory>
#include <vector>

#include "engine/input/pointer_caster.h"

namespace Tavro::Engine {

/// A pointer from its press to its release. All who hear of it share one: handlers may rewrite its hit for those that
/// come after them, and whoever keeps it keeps it as it was at last. The next press is another one.
struct PointerEvent {
    int PointerId = 0;  // from 1, while the pointer is down
    Vec2 Position{0};   // pixels from the lower left corner
    Vec2 Delta{0};      // since the last frame
    Vec2 PressPosition{0};

    /// What it meets now; without an object when that is nothing.
    PointerHit Hit;
    PointerHit PressHit;
    /// Everything under it, topmost first.
    std::vector<PointerHit> Hits;
    /// The object that it meets and the ancestors of that, innermost first.
    std::vector<Ref<SceneObject>> Hovered;

    Ref<SceneObject> Pressed;  // who took the press
    Ref<SceneObject> Dragged;  // who gets or would get the drag
    bool IsDragging = false;
    bool MayClick = true;  // no longer once it drags
};

using Pointer = std::shared_ptr<PointerEvent>;

// What components implement to hear of pointers. The nearest object with one of the kind, from the topmost thing under
// the pointer upwards, gets the call; there every component of that kind does.

class IPressHandler {
public:
    virtual ~IPressHandler() = default;
    virtual void OnPointerDown(const Pointer&) {}
    /// Wherever the pointer is by then; also when the press has turned into a drag of something else or was cancelled.
    virtual void OnPointerUp(const Pointer&) {}
};

class IClickHandler {
public:
    virtual ~IClickHandler() = default;
    /// Pressed and released on the same object.
    virtual void OnPointerClick(const Pointer&) = 0;
};

/// These reach the object under the pointer and all its ancestors.
class IHoverHandler {
public:
    virtual ~IHoverHandler() = default;
    virtual void OnPointerEnter(const Pointer&) {}
    virtual void OnPointerExit(const Pointer&) {}
};

class IDragHandler {
public:
    virtual ~IDragHandler() = default;
    /// A press from which a drag may follow.
    virtual void OnDragReady(const Pointer&) {}
    /// Asked just before a drag begins, from the pressed handler upwards: the first that claims it gets it, and else
    /// the pressed one keeps it. So a list gets the drags along its axis, unless an item in it insists.
    virtual bool ClaimsDrag(const Pointer&) const { return false; }
    virtual void OnDragBegin(const Pointer&) {}
    virtual void OnDrag(const Pointer&) {}
    /// Follows every begin, also when the object itself goes away.
    virtual void OnDragEnd(const Pointer&) {}
};

class IDropHandler {
public:
    virtual ~IDropHandler() = default;
    virtual void OnDrop(const Pointer&) = 0;
};

class IWheelHandler {
public:
    virtual ~IWheelHandler() = default;
    virtual void OnWheel(float turns) = 0;
};

/// For the one object that the event system has selected.
class ISelectHandler {
public:
    virtual ~ISelectHandler() = default;
    virtual void OnSelect() {}
    virtual void OnDeselect() {}
    /// The return key.
    virtual void OnSubmit() {}
    /// The escape key.
    virtual void OnCancel() {}
};

}  // namespace Tavro::Engine
