#include "engine/canvas/rectangle.h"

#include <utility>

#include "engine/core/scene_object.h"

namespace Tavro::Engine {

void FieldTraits<Edges>::Read(Edges& edges, const Foundation::Json& json, FieldReader& reader) {
    if (json.IsNumber()) {
        edges.Value = Vec4(static_cast<float>(json.AsNumber()));
    } else if (json.Items().size() == 2) {
        Vec2 axes;
        FieldTraits<Vec2>::Read(axes, json, reader);
        edges.Value = Vec4(axes, axes);
    } else {
        FieldTraits<Vec4>::Read(edges.Value, json, reader);
    }
}

void Rectangle::Describe(Type<Rectangle>& type) {
    type.Setting("anchor", &Rectangle::ReadAnchor);
    type.Field("anchorMin", &Rectangle::_anchorMin);
    type.Setting("anchorMax", &Rectangle::ReadAnchorMax).Copied("_anchorMax", &Rectangle::_anchorMax);
    type.Field("pivot", &Rectangle::_pivot);
    type.Field("size", &Rectangle::_size);
    type.Setting("width", &Rectangle::ReadWidth).Setting("height", &Rectangle::ReadHeight);
    type.Setting("margin", &Rectangle::ReadMargin);
    type.Field("position", &Rectangle::_position);
    type.Animate("position", &Rectangle::Position, &Rectangle::SetPosition);
    type.Animate("size", &Rectangle::SizeDelta, &Rectangle::SetSizeDelta);
}

void Rectangle::ReadAnchor(Anchor anchor) {
    // The lower left and the upper right anchor, in the order of the names.
    static constexpr float anchors[][4] = {{.5, .5, .5, .5}, {.5, 1, .5, 1}, {.5, 0, .5, 0}, {0, .5, 0, .5},
                                           {1, .5, 1, .5},   {0, 1, 0, 1},   {1, 1, 1, 1},   {0, 0, 0, 0},
                                           {1, 0, 1, 0},     {0, 0, 1, 1},   {0, 1, 1, 1},   {0, 0, 1, 0},
                                           {0, 0, 0, 1},     {1, 0, 1, 1},   {0, .5, 1, .5}, {.5, 0, .5, 1}};
    const auto& chosen = anchors[static_cast<size_t>(anchor)];
    _anchorMin = {chosen[0], chosen[1]};
    ReadAnchorMax({chosen[2], chosen[3]});
    _pivot = (_anchorMin + _anchorMax) / 2.0f;
    _position.Value = Vec2(0);
}

void Rectangle::ReadAnchorMax(const Vec2& max) {
    _anchorMax = max;
    for (int i = 0; i < 2; ++i) {
        if (_anchorMin[i] != _anchorMax[i]) _size[i] = 0;  // it fills what it is stretched over
    }
}

void Rectangle::ReadMargin(const Edges& margin) {
    for (int i = 0; i < 2; ++i) {
        const float low = margin.Value[i], high = margin.Value[i + 2];
        if (_anchorMin[i] != _anchorMax[i]) _size[i] = -low - high;
        _position.Value[i] = glm::mix(low, -high, _pivot[i]);
    }
}

Rectangle& Rectangle::Of(SceneObject& object) {
    auto* found = object.Get<Rectangle>();
    return found ? *found : *object.AddComponent<Rectangle>();
}

void Rectangle::SetAnchors(const Vec2& min, const Vec2& max) {
    if (min == _anchorMin && max == _anchorMax) return;
    Settle();
    _anchorMin = min;
    _anchorMax = max;
    Changed();
}

void Rectangle::SetPivot(const Vec2& pivot) {
    if (pivot == _pivot) return;
    Settle();
    _pivot = pivot;
    Changed();
}

Vec2 Rectangle::Position() const {
    Settle();
    return _position.Value;
}

void Rectangle::SetPosition(const Vec2& position) {
    Settle();
    if (position == _position.Value) return;
    _position.Value = position;
    Changed();
}

void Rectangle::SetSizeDelta(const Vec2& delta) {
    if (delta == _size) return;
    Settle();
    _size = delta;
    Changed();
}

Vec2 Rectangle::Size() const {
    const Rect local = Local();
    return {local.Width, local.Height};
}

void Rectangle::SetSize(const Vec2& size) {
    const Rect parent = ParentRect();
    SetSizeDelta(size - (_anchorMax - _anchorMin) * Vec2(parent.Width, parent.Height));
}

void Rectangle::SetOnAxis(int axis, float anchor, float position, float size) {
    Settle();
    const auto set = [&](Vec2& value, float to) { return std::exchange(value[axis], to) != to; };
    bool changed = set(_anchorMin, anchor);
    changed |= set(_anchorMax, anchor);
    changed |= set(_size, size);
    changed |= set(_position.Value, position);
    if (changed) Changed();
}

Rect Rectangle::Local() const {
    Settle();
    return _local;
}

std::array<Vec3, 4> Rectangle::WorldCorners() const {
    const Rect local = Local();
    const Mat4& world = Object().LocalToWorld();
    const auto corner = [&](float x, float y) { return Vec3(world * Vec4(x, y, 0, 1)); };
    return {corner(local.X, local.Y), corner(local.X, local.Top()), corner(local.Right(), local.Top()),
            corner(local.Right(), local.Y)};
}

Rectangle* Rectangle::ParentRectangle() const {
    const SceneObject* parent = Object().Parent();
    return parent ? parent->Get<Rectangle>() : nullptr;
}

Rect Rectangle::ParentRect() const {
    const Rectangle* parent = ParentRectangle();
    return parent ? parent->Local() : Rect{};
}

void Rectangle::Settle() const { SettleIn(ParentRect()); }

bool Rectangle::WasMoved() const {
    if (!_position.Applied) return false;
    SceneObject* parent = Object().Parent();
    const Ref<SceneObject> before = _below;
    if (before != parent) _below = parent;
    if (Vec2(Object().LocalPosition()) != *_position.Applied) return true;
    // Taken from one parent to another in the same place, it has been kept where it stands without any number telling.
    return before && parent && before != parent && before->LocalToWorld() == parent->LocalToWorld();
}

bool Rectangle::SettleIn(const Rect& parent) const {
    const Vec2 parentSize(parent.Width, parent.Height);
    const Vec2 anchor = Vec2(parent.X, parent.Y) + parentSize * glm::mix(_anchorMin, _anchorMax, _pivot);
    const Vec3 stands = Object().LocalPosition();
    const bool wasMoved = WasMoved();
    // At the top of a tree the object's own place is as good as one among anchors.
    const bool isNewAtTop = !_position.Applied && _position.Value == Vec2(0) && !ParentRectangle();
    if (wasMoved || isNewAtTop) _position.Value = Vec2(stands) - anchor;
    const Vec2 wanted = anchor + _position.Value;
    if (Vec2(stands) != wanted) Object().SetLocalPosition(Vec3(wanted, stands.z));
    if (!_position.Applied) _below = Object().Parent();
    _position.Applied = wanted;

    const Vec2 size = (_anchorMax - _anchorMin) * parentSize + _size;
    const Rect local{-_pivot.x * size.x, -_pivot.y * size.y, size.x, size.y};
    if (local == _local) return false;
    _local = local;
    ++_version;
    return true;
}

void Rectangle::Changed() {
    const uint32_t before = _version;
    Settle();
    if (_version != before) SettleBelow(false);
}

void Rectangle::SettleBelow(bool all) const {
    for (const auto& child : Object().Children()) {
        const auto* rectangle = child->Get<Rectangle>();
        if (!rectangle) continue;
        const bool changed = rectangle->SettleIn(_local);
        if (changed || all) rectangle->SettleBelow(all);
    }
}

void Rectangle::SettleTree() const {
    Settle();
    SettleBelow(true);
}

}  // namespace Tavro::Engine
