#include "ui/tabs/ui_tab_helper.h"

#include "engine/core/type_registry.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

void UITabHelper::TabOpen() {
    UISafeSet::SetActive(Tab_Content, true);
    if (!Button_Tab_Close) return;
    Button_Tab_Close->SetActive(true);
    UISafeSet::SetActive(Button_Tab_Open, false);
}

void UITabHelper::TabClose() {
    UISafeSet::SetActive(Tab_Content, false);
    UISafeSet::SetActive(Button_Tab_Close, false);
    UISafeSet::SetActive(Button_Tab_Open, true);
}

void UITabHelper::TabOpenFromButton() { GroupHelper ? GroupHelper->SwitchTab(this) : TabOpen(); }

void UITabHelper::Describe(Engine::Type<UITabHelper>& type) {
    type.Fields(TAVRO_MEMBERS(UITabHelper, GroupHelper, Tab_Content, Button_Tab_Open, Button_Tab_Close));
    type.Operation("TabOpen", &UITabHelper::TabOpen).Operation("TabClose", &UITabHelper::TabClose);
    type.Operation("TabOpenFromButton", &UITabHelper::TabOpenFromButton);
}

void UITabGroupHelper::SwitchTab(UITabHelper* target) {
    if (TabHelpers.empty()) return;
    for (const auto& helper : TabHelpers) {
        if (helper) helper->TabClose();
    }
    if (target) target->TabOpen();
}

void UITabGroupHelper::Describe(Engine::Type<UITabGroupHelper>& type) {
    type.Fields(TAVRO_MEMBERS(UITabGroupHelper, TabHelpers));
    type.Operation("SwitchTab", &UITabGroupHelper::SwitchTab);
}

}  // namespace Tavro::Gameplay::Halvane
