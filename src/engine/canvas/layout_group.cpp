/*
 * Works out where the children of a layout group stand and how large they are, one axis at a time.
 * Arrange gathers the children that take part and hands them to the subclass's Place; lines and
 * grids write the result through PlaceChild, while ScaleLayout only sets scales. DesiredSize goes
 * the other way and tells what room a group asks for, from the same children and the same padding.
 * The horizontal pass has to come first, since a grid's rows and a scaled child's fit depend on
 * the finished width. Setters move nothing themselves: they end in Changed, which asks the layout
 * queue for a new pass.
 */
#include "engine/canvas/layout_group.h"

#include <algorithm>
#include <cmath>

#include "engine/canvas/layout_queue.h"

namespace Tavro::Engine {

// ---- What all groups share

void LayoutGroup::Describe(Type<LayoutGroup>& type) {
    type.Field("padding", &LayoutGroup::_padding);
    // Sets both axes at once through ReadAlign, while the two fields below set one each.
    type.Setting("align", &LayoutGroup::ReadAlign);
    type.Field("horizontal", &LayoutGroup::_horizontal);
    type.Field("vertical", &LayoutGroup::_vertical);
}

void LayoutGroup::SetPadding(const Engine::Padding& padding) {
    _padding.Value = padding;
    Changed();
}

void LayoutGroup::SetAlign(HorizontalAlign horizontal, VerticalAlign vertical) {
    _horizontal = horizontal;
    _vertical = vertical;
    Changed();
}

void LayoutGroup::Changed() { RequestLayout(Object()); }
void LayoutGroup::OnEnable() { Changed(); }
void LayoutGroup::OnDisable() { Changed(); }

// The result keeps the order of the children, which is the order of a line or the cells of a grid.
// A disabled LayoutElement can't take its object out of the layout, and a child without a
// Rectangle is passed over.
std::vector<Rectangle*> LayoutGroup::Placed() const {
    std::vector<Rectangle*> placed;
    for (const auto& child : Object().Children()) {
        if (!child->IsActiveSelf()) continue;
        auto* rectangle = child->Get<Rectangle>();
        const auto* element = child->Get<LayoutElement>();
        if (rectangle && !(element && element->IsEnabled() && element->IgnoresLayout())) placed.push_back(rectangle);
    }
    return placed;
}

void LayoutGroup::Arrange(Axis axis) { Place(Placed(), axis); }

// Counts on both enums running 0, 1, 2 from the left or top, which gives 0, 0.5 and 1. Reordering
// either of them would move children.
float LayoutGroup::AlignOn(Axis axis) const {
    return static_cast<float>(axis == Axis::Horizontal ? static_cast<int>(_horizontal) : static_cast<int>(_vertical)) /
           2;
}

float LayoutGroup::OwnSize(Axis axis) const { return Rectangle::Of(Object()).Size()[Index(axis)]; }

// Turns an edge distance into the place of the child's pivot. With from 10, size 100 and a pivot
// in the middle, x becomes 60 and y becomes -60, because heights count downwards from the upper
// edge while y grows upwards.
void LayoutGroup::PlaceChild(Rectangle& child, Axis axis, float from, float size) {
    if (axis == Axis::Horizontal) {
        child.SetOnAxis(0, 0, from + size * child.Pivot().x, size);
    } else {
        child.SetOnAxis(1, 1, -from - size * (1 - child.Pivot().y), size);
    }
}

// ---- Lines

void LineLayout::Describe(Type<LineLayout>& type) {
    type.Inherit<LayoutGroup>();
    type.Field("spacing", &LineLayout::_spacing);
    type.Field("automatic", &LineLayout::_automatic);
    type.Field("controlWidth", &LineLayout::_controlWidth);
    type.Field("controlHeight", &LineLayout::_controlHeight);
    type.Field("expandWidth", &LineLayout::_expandWidth);
    type.Field("expandHeight", &LineLayout::_expandHeight);
}

void LineLayout::SetSpacing(float spacing) {
    _spacing = spacing;
    Changed();
}

LayoutSize LineLayout::AutomaticSize(const Rectangle& child, Axis axis) const {
    LayoutSize size = DesiredSizeOf(child.Object(), axis);
    const auto* element = child.Object().Get<LayoutElement>();
    // -1 stands for an element that says nothing, so that an explicit 0 can still forbid
    // stretching.
    const float said = element ? element->FlexibleSize()[Index(axis)] : -1;
    if (axis == _along) {
        // Along the line only the element decides about growing; what DesiredSizeOf gave as
        // flexible is overwritten.
        size.Flexible = std::max({0.0f, said, element ? element->Grow() : 0});
    } else if (said < 0) {
        // Across the line a child that says nothing is stretched in a column, and in a row only if
        // it asks for no height of its own.
        size.Flexible = _along == Axis::Vertical || size.Preferred == 0 ? 1 : 0;
    }
    return size;
}

LayoutSize LineLayout::ChildSize(const Rectangle& child, Axis axis) const {
    if (_automatic) return AutomaticSize(child, axis);
    LayoutSize size;
    if (Controls(axis)) {
        size = DesiredSizeOf(child.Object(), axis);
    } else {
        // Equal minimum and preferred sizes keep Place from squeezing a child whose size isn't
        // controlled.
        size.Min = size.Preferred = child.Size()[Index(axis)];
    }
    if (Expands(axis)) size.Flexible = std::max(size.Flexible, 1.0f);
    return size;
}

// Sums up along the line and takes the largest across it. Three children of 50 with spacing 10 and
// padding 5 on each side prefer 150 + 20 + 10 = 180 along, and 50 + 10 = 60 across.
LayoutSize LineLayout::DesiredSize(Axis axis) const {
    LayoutSize total;
    const auto children = Placed();
    for (const auto* child : children) {
        const LayoutSize size = ChildSize(*child, axis);
        if (axis == _along) {
            total.Min += size.Min;
            total.Preferred += size.Preferred;
            total.Flexible += size.Flexible;
        } else {
            total.Min = std::max(total.Min, size.Min);
            total.Preferred = std::max(total.Preferred, size.Preferred);
            total.Flexible = std::max(total.Flexible, size.Flexible);
        }
    }
    float around = PaddingOn(axis);
    // Without the check for children, the unsigned size less 1 would wrap around to a huge number.
    if (axis == _along && !children.empty()) around += _spacing * static_cast<float>(children.size() - 1);
    total.Min += around;
    total.Preferred += around;
    return total;
}

void LineLayout::Place(const std::vector<Rectangle*>& children, Axis axis) {
    const float room = OwnSize(axis) - PaddingOn(axis);
    // Across the line each child is placed on its own: flexible ones fill the room, others are
    // aligned in it. With room 100, a preferred size of 60 and centring, 20 are left before the
    // child.
    if (axis != _along) {
        for (auto* child : children) {
            const LayoutSize size = ChildSize(*child, axis);
            const float wanted = size.Flexible > 0 ? room : size.Preferred;
            // The upper limit is never below the minimum, as std::clamp demands. A child that
            // needs more than the room gets its minimum and sticks out.
            const float given =
                Controls(axis) ? std::clamp(wanted, size.Min, std::max(size.Min, room)) : size.Preferred;
            PlaceChild(*child, axis, PaddingBefore(axis) + (room - given) * AlignOn(axis), given);
        }
        return;
    }

    const float around = PaddingOn(axis) + _spacing * (static_cast<float>(children.size()) - 1);
    LayoutSize total{.Min = around, .Preferred = around};
    std::vector<LayoutSize> sizes;
    for (const auto* child : children) {
        LayoutSize& size = sizes.emplace_back(ChildSize(*child, axis));
        // What grows in a row begins with nothing: equal shares are equally wide, whatever they say.
        if (_automatic && axis == Axis::Horizontal && size.Flexible > 0) size.Min = size.Preferred = 0;
        total = {total.Min + size.Min, total.Preferred + size.Preferred, total.Flexible + size.Flexible};
    }
    // Padding and spacing are already part of both totals, so they are compared with the whole
    // size of the object.
    float over = OwnSize(axis) - total.Preferred;
    // Too little room takes from what children would rather have, down to what they need.
    float squeeze = 1;
    if (over < 0 && total.Preferred > total.Min) {
        // With a minimum of 100, a preferred 200 and a size of 150 this is 0.5, and each child
        // ends halfway between its two sizes. Below the total minimum it stays 0 and the line runs
        // over its end.
        squeeze = std::max(0.0f, (OwnSize(axis) - total.Min) / (total.Preferred - total.Min));
        over = 0;
    }
    // What one unit of flexible size receives: 60 left over for children with 1 and 2 makes 20 a
    // unit, so 20 and 40.
    const float share = over > 0 && total.Flexible > 0 ? over / total.Flexible : 0;
    // Shares use up all that is over, so alignment only matters without them. If nothing could be
    // squeezed, over is still negative here, and a centred line sticks out equally on both sides.
    float from = PaddingBefore(axis) + (share == 0 ? over * AlignOn(axis) : 0);
    for (size_t i = 0; i < children.size(); ++i) {
        const LayoutSize& size = sizes[i];
        const float slot = glm::mix(size.Min, size.Preferred, squeeze) + share * size.Flexible;
        // A child that isn't controlled keeps its size and is aligned within its larger slot.
        const float given = Controls(axis) ? slot : size.Preferred;
        PlaceChild(*children[i], axis, from + (slot - given) * AlignOn(axis), given);
        from += slot + _spacing;
    }
}

// ---- The grid

void GridLayout::Describe(Type<GridLayout>& type) {
    type.Inherit<LayoutGroup>();
    type.Field("cellSize", &GridLayout::_cellSize);
    type.Field("spacing", &GridLayout::_spacing);
    type.Field("columnCount", &GridLayout::_columnCount);
}

void GridLayout::SetCellSize(const Vec2& size) {
    _cellSize = size;
    Changed();
}

void GridLayout::SetSpacing(const Vec2& spacing) {
    _spacing = spacing;
    Changed();
}

void GridLayout::SetColumnCount(int count) {
    _columnCount = count;
    Changed();
}

// Needs the object's width to be final unless the count is fixed. There is one spacing less than
// there are columns, so one is added to the room: 320 with cells of 100 and spacing 10 gives 330 /
// 110 = 3. The added 0.01 keeps rounding errors from losing a column that fits exactly.
int GridLayout::Columns() const {
    if (_columnCount > 0) return _columnCount;
    const float room = OwnSize(Axis::Horizontal) - PaddingOn(Axis::Horizontal);
    // At least 1, so that cells and spacing that add up to nothing don't divide by zero.
    const float step = std::max(1.0f, _cellSize.x + _spacing.x);
    return std::max(1, static_cast<int>(std::floor((room + _spacing.x + 0.01f) / step)));
}

LayoutSize GridLayout::DesiredSize(Axis axis) const {
    const int children = static_cast<int>(Placed().size());
    const int columns = std::min(Columns(), std::max(1, children));
    // Rows are rounded up: 7 children in 3 columns take (7 + 2) / 3 = 3 rows. An empty grid still
    // asks for the width of one column, but for no rows.
    const int cells = axis == Axis::Horizontal ? columns : (children + columns - 1) / columns;
    const int i = Index(axis);
    const float size = PaddingOn(axis) + static_cast<float>(cells) * _cellSize[i] +
                       static_cast<float>(std::max(0, cells - 1)) * _spacing[i];
    // With a free column count the grid can wrap down to a single column, so one cell is all the
    // width it needs.
    return {.Min = axis == Axis::Horizontal && _columnCount == 0 ? PaddingOn(axis) + _cellSize.x : size,
            .Preferred = size};
}

void GridLayout::Place(const std::vector<Rectangle*>& children, Axis axis) {
    if (children.empty()) return;
    const int columns = Columns();
    const int count = static_cast<int>(children.size());
    const int cells = axis == Axis::Horizontal ? std::min(columns, count) : (count + columns - 1) / columns;
    const float size = _cellSize[Index(axis)], step = size + _spacing[Index(axis)];
    // The cells are aligned as one block, without the spacing after the last. An incomplete last
    // row therefore keeps to the columns above it.
    const float filled = static_cast<float>(cells) * step - _spacing[Index(axis)];
    const float start = PaddingBefore(axis) + (OwnSize(axis) - PaddingOn(axis) - filled) * AlignOn(axis);
    for (int i = 0; i < count; ++i) {
        // With 3 columns the child at index 4 goes to column 1 of row 1, both counted from 0.
        const int cell = axis == Axis::Horizontal ? i % columns : i / columns;
        PlaceChild(*children[static_cast<size_t>(i)], axis, start + static_cast<float>(cell) * step, size);
    }
}

// ---- Scaling

void ScaleLayout::Place(const std::vector<Rectangle*>& children, Axis axis) {
    if (axis == Axis::Horizontal) return;  // its height isn't known yet
    const Vec2 room = Rectangle::Of(Object()).Size();
    for (auto* child : children) {
        // The smaller ratio fits both ways: a child of 100 by 100 in a room of 200 by 100 gets
        // scale 1, not 2. Sizes below 1 count as 1, which avoids dividing by zero.
        const Vec2 ratio = room / glm::max(child->Size(), 1.0f);
        const Vec3 scale(std::max(0.0f, std::min(ratio.x, ratio.y)));
        if (child->Object().LocalScale() != scale) child->Object().SetLocalScale(scale);
    }
}

// ---- The fitter

void ContentFitter::Describe(Type<ContentFitter>& type) {
    type.Field("fitWidth", &ContentFitter::_fitWidth);
    type.Field("fitHeight", &ContentFitter::_fitHeight);
}

void ContentFitter::OnEnable() { RequestLayout(Object()); }

// Changes the size on this axis only, and leaves it alone where fitting is off. A group on the
// same object must be arranged afterwards to see the new size.
void ContentFitter::Arrange(Axis axis) {
    if (!(axis == Axis::Horizontal ? _fitWidth : _fitHeight)) return;
    auto& own = Rectangle::Of(Object());
    Vec2 size = own.Size();
    size[Index(axis)] = DesiredSizeOf(Object(), axis).Preferred;
    own.SetSize(size);
}

}  // namespace Tavro::Engine
