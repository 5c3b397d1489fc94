#include "ui/tabs/tab_container.h"

#include <algorithm>

#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Core::UI {

void TabContainerBase::OnCreate() {
    Halvane::UISafeSet::SetActive(_defaultTabButton, false);
    Halvane::UISafeSet::SetActive(_activeTabButton, false);
}

void TabContainerBase::SetTabs(std::vector<std::shared_ptr<Tab>> tabs) {
    const std::shared_ptr<Tab> chosen = _selected < 0 ? nullptr : _tabs[static_cast<size_t>(_selected)];
    _tabs = std::move(tabs);
    for (const auto& [choosing, showing] : std::exchange(_buttons, {})) {
        for (const auto& button : {choosing, showing}) {
            if (button) button->DestroyNow();
        }
    }
    for (int index = 0; std::cmp_less(index, _tabs.size()); ++index) {
        const auto choosing = MakeButton(*_defaultTabButton, index);
        _buttons.emplace_back(choosing, MakeButton(*_activeTabButton, index));
    }

    if (const auto kept = std::ranges::find(_tabs, chosen); kept != _tabs.end()) {
        _selected = static_cast<int>(kept - _tabs.begin());
        return ShowSelection();
    }
    if (chosen) Halvane::UISafeSet::SetActive(chosen->TabObject, false);
    _selected = -1;
    Select(0);
}

Ref<SceneObject> TabContainerBase::MakeButton(const TabButton& source, int index) {
    SceneObject* object = source.Object().Clone(_container ? _container.Get() : &Object());
    TabButton& button = *object->Get<TabButton>();
    button.OnClick.Add(this, [this, index] { Select(index); });
    SetButtonData(button, index);
    return object;
}

void TabContainerBase::Select(int index) {
    if (index < 0 || std::cmp_greater_equal(index, _tabs.size())) return;
    _selected = index;
    ShowSelection();
    OnTabSelect(index);
}

void TabContainerBase::ShowSelection() {
    using Halvane::UISafeSet;
    const auto tabs = _tabs;  // a content that is shown may add others
    const auto chosen = static_cast<size_t>(_selected);
    for (size_t i = 0; i < tabs.size(); ++i) {
        UISafeSet::SetActive(_buttons[i].first, i != chosen);
        UISafeSet::SetActive(_buttons[i].second, i == chosen);
    }
    for (size_t i = 0; i < tabs.size(); ++i) {
        if (i != chosen) UISafeSet::SetActive(tabs[i]->TabObject, false);
    }
    UISafeSet::SetActive(tabs[chosen]->TabObject, true);
}

void TabContainerBase::Describe(Type<TabContainerBase>& type) {
    type.Field("Container", &TabContainerBase::_container);
    type.Fields(TAVRO_MEMBERS(TabContainerBase, OnTabSelect));
    type.Field("DefaultTabButton", &TabContainerBase::_defaultTabButton);
    type.Field("ActiveTabButton", &TabContainerBase::_activeTabButton);
}

}  // namespace Tavro::Gameplay::Core::UI
