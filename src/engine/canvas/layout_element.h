#pragma once

#include "engine/core/component.h"
#include "engine/core/type_registry.h"

namespace Tavro::Engine {

/// The two directions in which layouts work, each for itself: widths first, since heights of texts follow from them.
enum class Axis : uint8_t { Horizontal, Vertical };

inline int Index(Axis axis) { return static_cast<int>(axis); }

/// What something asks a layout for on one axis: never less than Min, rather Preferred, and this share of what is over.
struct LayoutSize {
    float Min = 0, Preferred = 0, Flexible = 0;
};

/// Something with a size of its own: a text, an image, a layout group.
class ILayoutContent {
public:
    virtual ~ILayoutContent() = default;
    virtual LayoutSize DesiredSize(Axis axis) const = 0;
};

/// Tells the layout around its object what size it shall have, whatever it contains. Negative values say nothing.
class LayoutElement : public Component {
public:
    Vec2 MinSize() const { return _min; }
    void SetMinSize(const Vec2& size);
    Vec2 PreferredSize() const { return _preferred; }
    void SetPreferredSize(const Vec2& size);
    Vec2 FlexibleSize() const { return _flexible; }
    /// Its share of the room that is left in an automatic row or column.
    float Grow() const { return _grow; }
    /// The layout leaves it where it is.
    bool IgnoresLayout() const { return _ignoresLayout; }

    static void Describe(Type<LayoutElement>& type);

private:
    void OnEnable() override;
    void OnDisable() override;

    void ReadWidth(float width) { Fix(0, width); }
    void ReadHeight(float height) { Fix(1, height); }
    void ReadFillsWidth(bool fills) { Free(0, fills); }
    void ReadFillsHeight(bool fills) { Free(1, fills); }
    void Fix(int axis, float size);
    void Free(int axis, bool fills);

    Vec2 _min{-1}, _preferred{-1}, _flexible{-1};
    float _grow = 0;
    bool _ignoresLayout = false;
};

/// What an object asks for, by its layout element or by what it contains.
LayoutSize DesiredSizeOf(const SceneObject& object, Axis axis);

}  // namespace Tavro::Engine
