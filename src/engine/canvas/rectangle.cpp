#include "engine/canvas/rectangle.h"

#include <utility>

#include "engine/core/scene_object.h"

namespace Tavro::Engine {

void Rectangle::Describe(Type<Rectangle>& type) {
    type.Field("anchorMin", &Rectangle::_anchorMin);
    type.Field("anchorMax", &Rectangle::_anchorMax);
    type.Field("pivot", &Rectangle::_pivot);
    type.Field("position", &Rectangle::_position);
    type.Field("size", &Rectangle::_size);
    type.Animate("position", &Rectangle::Position, &Rectangle::SetPosition);
    type.Animate("size", &Rectangle::SizeDelta, &Rectangle::SetSizeDelta);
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
