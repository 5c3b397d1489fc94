#pragma once

#include <vector>

#include "engine/canvas/layout_element.h"
#include "engine/canvas/rectangle.h"
#include "engine/text/text_layout.h"

namespace Tavro::Engine {

/// Left, bottom, right, top.
using Padding = Vec4;

/// Places its object's active children. They keep their sizes where it doesn't control them.
class LayoutGroup : public Component, public ILayoutContent {
public:
    const Engine::Padding& Padding() const { return _padding.Value; }
    void SetPadding(const Engine::Padding& padding);
    void SetAlign(HorizontalAlign horizontal, VerticalAlign vertical);

    /// Whether it matters here what sizes the children ask for.
    virtual bool FollowsDesiredSizes() const { return false; }

    /// After the children have been placed, also when none of them moved.
    Event<> OnArranged;

    void Arrange(Axis axis);

    static void Describe(Type<LayoutGroup>& type);

protected:
    void OnEnable() override;
    void OnDisable() override;

    virtual void Place(const std::vector<Rectangle*>& children, Axis axis) = 0;

    std::vector<Rectangle*> Placed() const;
    void Changed();

    float PaddingBefore(Axis axis) const { return axis == Axis::Horizontal ? Padding().x : Padding().w; }
    float PaddingOn(Axis axis) const { return Padding()[Index(axis)] + Padding()[Index(axis) + 2]; }
    /// 0 at the left or top, 1 at the other end.
    float AlignOn(Axis axis) const;
    float OwnSize(Axis axis) const;
    /// `from` is the distance from the left or upper edge.
    static void PlaceChild(Rectangle& child, Axis axis, float from, float size);

private:
    void ReadAlign(Align align) { _horizontal = HorizontalOf(align), _vertical = VerticalOf(align); }

    Edges _padding;
    HorizontalAlign _horizontal = HorizontalAlign::Left;
    VerticalAlign _vertical = VerticalAlign::Top;
};

/// Children beside each other or below each other.
class LineLayout : public LayoutGroup {
public:
    float Spacing() const { return _spacing; }
    void SetSpacing(float spacing);

    bool FollowsDesiredSizes() const override { return _automatic || _controlWidth || _controlHeight; }
    LayoutSize DesiredSize(Axis axis) const override;

    static void Describe(Type<LineLayout>& type);

protected:
    explicit LineLayout(Axis along) : _along(along) {}
    void Place(const std::vector<Rectangle*>& children, Axis axis) override;

private:
    LayoutSize ChildSize(const Rectangle& child, Axis axis) const;
    LayoutSize AutomaticSize(const Rectangle& child, Axis axis) const;
    bool Controls(Axis axis) const { return _automatic || (axis == Axis::Horizontal ? _controlWidth : _controlHeight); }
    bool Expands(Axis axis) const { return axis == Axis::Horizontal ? _expandWidth : _expandHeight; }

    Axis _along;
    float _spacing = 0;
    // Children get the sizes that they ask for, those that grow share the rest; a column stretches them to its width.
    bool _automatic = false;
    bool _controlWidth = false, _controlHeight = false;  // gives children the sizes that they ask for
    bool _expandWidth = false, _expandHeight = false;    // and shares what is over among them
};

class HorizontalLayout : public LineLayout {
public:
    HorizontalLayout() : LineLayout(Axis::Horizontal) {}
    static void Describe(Type<HorizontalLayout>& type) { type.Inherit<LineLayout>(); }
};

class VerticalLayout : public LineLayout {
public:
    VerticalLayout() : LineLayout(Axis::Vertical) {}
    static void Describe(Type<VerticalLayout>& type) { type.Inherit<LineLayout>(); }
};

/// Children in cells of one size, row after row.
class GridLayout : public LayoutGroup {
public:
    const Vec2& CellSize() const { return _cellSize; }
    void SetCellSize(const Vec2& size);
    const Vec2& Spacing() const { return _spacing; }
    void SetSpacing(const Vec2& spacing);
    /// 0 takes as many as the width holds.
    int ColumnCount() const { return _columnCount; }
    void SetColumnCount(int count);

    LayoutSize DesiredSize(Axis axis) const override;

    static void Describe(Type<GridLayout>& type);

protected:
    void Place(const std::vector<Rectangle*>& children, Axis axis) override;

private:
    int Columns() const;

    Vec2 _cellSize{100};
    Vec2 _spacing{0};
    int _columnCount = 0;
};

/// Scales its children, texts and all, so that they just fit into its middle: one card serves cells of every size.
class ScaleLayout : public LayoutGroup {
public:
    LayoutSize DesiredSize(Axis) const override { return {}; }

    static void Describe(Type<ScaleLayout>&) {}

protected:
    void Place(const std::vector<Rectangle*>& children, Axis axis) override;
};

/// Gives its object the size that its content asks for.
class ContentFitter : public Component {
public:
    void Arrange(Axis axis);

    static void Describe(Type<ContentFitter>& type);

private:
    void OnEnable() override;

    bool _fitWidth = false, _fitHeight = false;
};

}  // namespace Tavro::Engine
