#include "engine/canvas/layout_element.h"

#include <algorithm>

#include "engine/canvas/layout_queue.h"
#include "engine/core/scene_object.h"

namespace Tavro::Engine {

void LayoutElement::Describe(Type<LayoutElement>& type) {
    type.Setting("width", &LayoutElement::ReadWidth).Setting("height", &LayoutElement::ReadHeight);
    type.Setting("fillsWidth", &LayoutElement::ReadFillsWidth).Setting("fillsHeight", &LayoutElement::ReadFillsHeight);
    type.Field("grow", &LayoutElement::_grow);
    type.Field("min", &LayoutElement::_min);
    type.Field("preferred", &LayoutElement::_preferred);
    type.Field("flexible", &LayoutElement::_flexible);
    type.Field("ignoresLayout", &LayoutElement::_ignoresLayout);
}

void LayoutElement::Fix(int axis, float size) {
    _min[axis] = _preferred[axis] = size;
    _flexible[axis] = 0;
}

void LayoutElement::Free(int axis, bool fills) {
    _min[axis] = _preferred[axis] = -1;
    _flexible[axis] = fills ? 1.0f : 0.0f;
}

void LayoutElement::SetMinSize(const Vec2& size) {
    _min = size;
    RequestLayout(Object());
}

void LayoutElement::SetPreferredSize(const Vec2& size) {
    _preferred = size;
    RequestLayout(Object());
}

void LayoutElement::OnEnable() { RequestLayout(Object()); }
void LayoutElement::OnDisable() { RequestLayout(Object()); }

LayoutSize DesiredSizeOf(const SceneObject& object, Axis axis) {
    LayoutSize size;
    const LayoutElement* element = nullptr;
    for (const auto& component : object.Components()) {
        if (!component->IsEnabled()) continue;
        if (const auto* content = ComponentCast<ILayoutContent>(component.get())) {
            const LayoutSize desired = content->DesiredSize(axis);
            size.Min = std::max(size.Min, desired.Min);
            size.Preferred = std::max(size.Preferred, desired.Preferred);
            size.Flexible = std::max(size.Flexible, desired.Flexible);
        }
        if (!element) element = ComponentCast<LayoutElement>(component.get());
    }
    if (element) {
        const int i = Index(axis);
        if (element->MinSize()[i] >= 0) size.Min = element->MinSize()[i];
        if (element->PreferredSize()[i] >= 0) size.Preferred = element->PreferredSize()[i];
        if (element->FlexibleSize()[i] >= 0) size.Flexible = element->FlexibleSize()[i];
    }
    size.Preferred = std::max(size.Preferred, size.Min);
    return size;
}

}  // namespace Tavro::Engine
