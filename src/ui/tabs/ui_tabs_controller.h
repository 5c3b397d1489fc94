#pragma once

#include <memory>
#include <string>
#include <vector>

#include "ui/tabs/tab_container.h"

namespace Tavro::Gameplay::Core::UI {

/// Stands on a tab's content and tells when that is shown and hidden.
class TabEventTransfer : public Component {
public:
    Action OnActivateEvent, OnDeactivateEvent;

    static void Describe(Type<TabEventTransfer>&) {}

private:
    void OnEnable() override { OnActivateEvent.Notify(); }
    void OnDisable() override { OnDeactivateEvent.Notify(); }
};

/// A tab that tells, by its name, when its content is shown and hidden.
struct UITabData : Tab {
    using Listener = Handler<void(const std::string&)>;

    UITabData() = default;
    UITabData(std::string name, SceneObject* content, const Listener& onActivate, const Listener& onDeactivate,
              SceneObject* parent);

    Ref<TabEventTransfer> transfer;
    Event<const std::string&> OnActivateEvent, OnDeactivateEvent;

    /// Hooks the content; without one it makes an empty one below the parent.
    void SetData(SceneObject* parent);
    void OnActivateAction() { OnActivateEvent(Name); }
    void OnDeactivateAction() { OnDeactivateEvent(Name); }
};

/// Tabs as screens see them. Look-ups answer null or -1; a record is found by its identity.
template <class T, class TButton>
class IUITabsController {
public:
    using Record = std::shared_ptr<T>;

    virtual ~IUITabsController() = default;
    virtual Event<int>& OnTabSelectEvent() = 0;
    virtual Record SelectedTab() const = 0;
    virtual void SelectTab(const std::string& name) = 0;
    virtual void SelectTab(const Record& tab) = 0;
    /// False when it has that record already.
    virtual bool AddTab(const Record& tab) = 0;
    virtual bool RemoveTab(const std::string& name) = 0;
    virtual bool RemoveTab(int index) = 0;
    virtual bool RemoveTab(const Record& tab) = 0;
    virtual void ClearTabs() = 0;
    virtual Record GetTab(const std::string& name) const = 0;
    virtual Record GetTab(int index) const = 0;
    virtual int GetTabIndex(const std::string& name) const = 0;
    virtual int GetTabIndex(const Record& tab) const = 0;
};

/// A strip whose tabs code adds, removes and finds while it runs.
class UITabsController : public TabContainerBase, public IUITabsController<UITabData, TabButton> {
public:
    /// For its subscribers to raise.
    Event<int> OnTabButtonClickEvent;

    std::vector<Record> TabList() const;

    Event<int>& OnTabSelectEvent() override { return OnTabSelect; }
    Record SelectedTab() const override { return GetTab(SelectedIndex()); }
    void SelectTab(const std::string& name) override { Select(GetTabIndex(name)); }
    void SelectTab(const Record& tab) override { Select(GetTabIndex(tab)); }
    bool AddTab(const Record& tab) override;
    bool RemoveTab(const std::string& name) override { return RemoveTab(GetTab(name)); }
    bool RemoveTab(int index) override { return RemoveTab(GetTab(index)); }
    bool RemoveTab(const Record& tab) override;
    void ClearTabs() override { SetTabs({}); }
    Record GetTab(const std::string& name) const override { return GetTab(GetTabIndex(name)); }
    Record GetTab(int index) const override;
    int GetTabIndex(const std::string& name) const override;
    int GetTabIndex(const Record& tab) const override;

    static void Describe(Type<UITabsController>& type) { type.Inherit<TabContainerBase>(); }

protected:
    void SetButtonData(TabButton& button, int index) override;
};

/// Adds and removes tabs at the press of a button, for trying a strip out.
class UITabTester : public Component {
public:
    void AddTab();
    /// The latest.
    void RemoveTab();

    static void Describe(Type<UITabTester>& type);

private:
    void OnStart() override { _baseObject->SetActive(false); }

    Ref<UITabsController> _controller;
    Ref<SceneObject> _baseObject;
    std::vector<UITabsController::Record> _tabDatas;
    int _counter = 0;
};

}  // namespace Tavro::Gameplay::Core::UI
