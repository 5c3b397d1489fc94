/*
 * Shows and hides a module by its scale and its children's active state. The page calls
 * HideChildren and ActiveHideChildren as a pair while it sizes the board.
 */
#include "ui/popup/ui_pop_up_base.h"

#include "engine/canvas/layout_element.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Core::UI {

void UIPopUpBase::Clear() {
    OnClosePage.Clear();
    Object().SetLocalScale(Vec3(0));
}

void UIPopUpBase::HideChildren() {
    for (size_t i = 0; i < Object().ChildCount(); ++i) {
        SceneObject* child = Object().Child(i);
        // A child that was already off isn't recorded, so it stays off afterwards.
        if (!child->IsActiveSelf()) continue;
        _tempHideChildren.push_back(child);
        child->SetActive(false);
    }
    Object().SetLocalScale(Vec3(0));
}

void UIPopUpBase::ActiveHideChildren() {
    // The list is emptied before the loop, so a second call switches on nothing.
    for (const auto& child : std::exchange(_tempHideChildren, {}))
        Halvane::UISafeSet::SetActive(child, true);
    Object().SetLocalScale(Vec3(1));
}

void UIPopUpBase::SetLayoutWidth(LayoutElement* element, float width) {
    if (!element) return;
    element->SetEnabled(true);
    // Both sizes keep their height.
    element->SetMinSize({width, element->MinSize().y});
    element->SetPreferredSize({width, element->PreferredSize().y});
}

void UIPopUpBase::Describe(Type<UIPopUpBase>& type) {
    type.Inherit<UIBase>();
    type.Operation("ClosePage", &UIPopUpBase::ClosePage);
}

}  // namespace Tavro::Gameplay::Core::UI
