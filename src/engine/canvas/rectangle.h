#pragma once

#include <array>
#include <optional>

#include "engine/core/component.h"
#include "engine/core/type_registry.h"
#include "engine/render/image.h"

namespace Tavro::Engine {

/// Where a rectangle's pivot stands from its anchors, and the local position that followed from it when it was last
/// applied: another one since then means that somebody moved the object itself.
struct AnchoredPosition {
    Vec2 Value{0};
    std::optional<Vec2> Applied;
};

template <>
struct FieldTraits<AnchoredPosition> : PlainField {
    static void Read(AnchoredPosition& position, const Foundation::Json& json, FieldReader& reader) {
        FieldTraits<Vec2>::Read(position.Value, json, reader);
    }
};

/// Distances from the left, lower, right and upper edge. Files may give one for all, or one for each axis.
struct Edges {
    Vec4 Value{0};
};

template <>
struct FieldTraits<Edges> : PlainField {
    static void Read(Edges& edges, const Foundation::Json& json, FieldReader& reader);
};

/// Where in its parent a rectangle is held, by its own side or corner of that name. Those that begin with Fill stretch:
/// over all of the parent, along one of its edges, or through its middle.
TAVRO_ENUM(Anchor, uint8_t, Centre, Top, Bottom, Left, Right, TopLeft, TopRight, BottomLeft, BottomRight, Fill, FillTop,
           FillBottom, FillLeft, FillRight, FillWidth, FillHeight)

/// The place of an object on a canvas. Its edges keep their distance from the anchors, which are parts (0 to 1) of the
/// parent's rectangle; one that has the anchors of an axis in one point has a size of its own there. Every setter takes
/// effect at once, for everything below, too. The object may also be moved itself.
class Rectangle final : public Component {
public:
    /// That of an object; one that has none gets one.
    static Rectangle& Of(SceneObject& object);

    const Vec2& AnchorMin() const { return _anchorMin; }
    const Vec2& AnchorMax() const { return _anchorMax; }
    /// Keeps position and size delta, so that the rectangle moves with its anchors.
    void SetAnchors(const Vec2& min, const Vec2& max);

    /// The point, in parts of the rectangle, that is its position and about which it turns and scales.
    const Vec2& Pivot() const { return _pivot; }
    void SetPivot(const Vec2& pivot);

    /// Of the pivot, from the anchors.
    Vec2 Position() const;
    void SetPosition(const Vec2& position);

    /// What its size has over the distance of its anchors.
    const Vec2& SizeDelta() const { return _size; }
    void SetSizeDelta(const Vec2& delta);

    Vec2 Size() const;
    float Width() const { return Size().x; }
    float Height() const { return Size().y; }
    /// Whatever the anchors are.
    void SetSize(const Vec2& size);
    void SetWidth(float width) { SetSize({width, Size().y}); }
    void SetHeight(float height) { SetSize({Size().x, height}); }

    /// Everything of one axis (0 or 1) at once, for layouts: both anchors in one point.
    void SetOnAxis(int axis, float anchor, float position, float size);

    /// In the object's own space, whose origin is the pivot.
    Rect Local() const;
    /// Lower left, upper left, upper right, lower right.
    std::array<Vec3, 4> WorldCorners() const;
    Vec3 WorldCenter() const { return Object().ToWorld(Vec3(Local().Center(), 0)); }

    /// The rectangle of the parent object, if it has one.
    Rectangle* ParentRectangle() const;

    /// Brings the object and all below it to their places. Needed only before something reads the places of objects
    /// whose rectangles nobody has asked since the tree was built or moved.
    void SettleTree() const;

    /// Grows when the size or the pivot has changed.
    uint32_t Version() const { return _version; }

    static void Describe(Type<Rectangle>& type);

private:
    void OnCreate() override { SettleTree(); }

    // As files set them, before anything has settled.
    void ReadAnchor(Anchor anchor);
    void ReadAnchorMax(const Vec2& max);
    void ReadWidth(float width) { _size.x = width; }
    void ReadHeight(float height) { _size.y = height; }
    void ReadMargin(const Edges& margin);

    void Settle() const;
    bool WasMoved() const;
    bool SettleIn(const Rect& parent) const;  // whether its own rectangle has changed by it
    void SettleBelow(bool all) const;
    void Changed();
    Rect ParentRect() const;

    Vec2 _anchorMin{0.5f}, _anchorMax{0.5f};
    Vec2 _pivot{0.5f};
    Vec2 _size{100};
    mutable AnchoredPosition _position;
    mutable Ref<SceneObject> _below;  // the parent that this was applied below

    mutable Rect _local{0, 0, -1, -1};  // none has this, so the first is a change
    mutable uint32_t _version = 0;
};

}  // namespace Tavro::Engine
