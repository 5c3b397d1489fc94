#include "ui/tabs/ui_tabs_controller.h"

#include <algorithm>

#include "engine/canvas/text.h"
#include "framework/debug_logger.h"
#include "framework/object_extension.h"

namespace Tavro::Gameplay::Core::UI {

UITabData::UITabData(std::string name, SceneObject* content, const Listener& onActivate, const Listener& onDeactivate,
                     SceneObject* parent) {
    Name = std::move(name);
    TabObject = content;
    OnActivateEvent.Add(onActivate);
    OnDeactivateEvent.Add(onDeactivate);
    SetData(parent);
}

void UITabData::SetData(SceneObject* parent) {
    if (!TabObject) TabObject = SceneObject::Create("EmptyTabObject", parent);
    transfer = Framework::GameObjectExtension::GetOrAddComponent<TabEventTransfer>(*TabObject);
    transfer->OnActivateEvent = {this, &UITabData::OnActivateAction};
    transfer->OnDeactivateEvent = {this, &UITabData::OnDeactivateAction};
}

auto UITabsController::TabList() const -> std::vector<Record> {
    std::vector<Record> list;
    for (const auto& tab : Tabs())
        list.push_back(std::static_pointer_cast<UITabData>(tab));
    return list;
}

bool UITabsController::AddTab(const Record& tab) {
    if (!tab || GetTabIndex(tab) >= 0) return false;
    auto tabs = Tabs();
    tabs.push_back(tab);
    SetTabs(std::move(tabs));
    return true;
}

bool UITabsController::RemoveTab(const Record& tab) {
    auto tabs = Tabs();
    if (std::erase(tabs, tab) == 0) return false;
    SetTabs(std::move(tabs));
    return true;
}

auto UITabsController::GetTab(int index) const -> Record {
    if (index < 0 || std::cmp_greater_equal(index, Tabs().size())) return nullptr;
    return std::static_pointer_cast<UITabData>(Tabs()[static_cast<size_t>(index)]);
}

int UITabsController::GetTabIndex(const std::string& name) const {
    const auto found = std::ranges::find(Tabs(), name, &Tab::Name);
    return found == Tabs().end() ? -1 : static_cast<int>(found - Tabs().begin());
}

int UITabsController::GetTabIndex(const Record& tab) const {
    const auto found = std::find(Tabs().begin(), Tabs().end(), tab);
    return found == Tabs().end() ? -1 : static_cast<int>(found - Tabs().begin());
}

void UITabsController::SetButtonData(TabButton& button, int index) {
    const Record tab = GetTab(index);
    if (auto* own = button.Object().Get<ITabButtonComponent>()) {
        own->SetButtonData(*tab);
    } else {
        button.Object().SetActive(true);
        if (auto* label = button.Object().GetInChildren<Text>(/*includeInactive=*/true)) label->SetContent(tab->Name);
    }
    tab->SetData(&Object());
}

void UITabTester::AddTab() {
    SceneObject* parent = &_controller->Object();
    _tabDatas.push_back(std::make_shared<UITabData>(Foundation::Format("TesterTab_{0}", _counter++),
                                                    _baseObject->Clone(parent), nullptr, nullptr, parent));
    _controller->AddTab(_tabDatas.back());
}

void UITabTester::RemoveTab() {
    if (_tabDatas.empty()) return Framework::DebugLogger::LogWarning("[UITabTester.RemoveTab]_tabDatas is empty");
    _controller->RemoveTab(_tabDatas.back());
    if (const auto& content = _tabDatas.back()->TabObject) content->Destroy();
    _tabDatas.pop_back();
}

void UITabTester::Describe(Type<UITabTester>& type) {
    type.Fields(TAVRO_MEMBERS(UITabTester, _controller, _baseObject));
    type.Operation("AddTab", &UITabTester::AddTab).Operation("RemoveTab", &UITabTester::RemoveTab);
}

}  // namespace Tavro::Gameplay::Core::UI
