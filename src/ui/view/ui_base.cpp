/*
 * Puts opening, closing and clicking under names in the type descriptions. UIHelper inherits what
 * UIBase describes, so its own part adds just DoClick.
 */
#include "ui/view/ui_base.h"

#include "engine/canvas/button.h"
#include "engine/core/type_registry.h"

namespace Tavro::Gameplay::Core::UI {

void UIBase::Describe(Type<UIBase>& type) {
    type.Operation("OpenUI", &UIBase::OpenUI).Operation("CloseUI", &UIBase::CloseUI);
}

}  // namespace Tavro::Gameplay::Core::UI

namespace Tavro::Gameplay::Halvane {

void UIHelper::DoClick(Engine::Button* button) {
    if (button) button->Click();
}

void UIHelper::Describe(Engine::Type<UIHelper>& type) {
    type.Inherit<UIBase>();
    type.Operation("DoClick", &UIHelper::DoClick);
}

}  // namespace Tavro::Gameplay::Halvane
