#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/canvas/button.h"
#include "ui/view/engine_names.h"

namespace Tavro::Gameplay::Core::UI {

/// A name, and the object that is shown while it is chosen.
struct Tab : Foundation::Tracked {
    std::string Name;
    Ref<SceneObject> TabObject;

    virtual ~Tab() = default;
};

using TabButton = Button;

/// On a tab's button, when that shows more of its tab than the name.
class ITabButtonComponent {
public:
    virtual ~ITabButtonComponent() = default;
    virtual void SetButtonData(const Tab& tab) = 0;
};

/// A strip of tabs. Each has two buttons, made from two templates: one that is shown while it is chosen, and one that
/// chooses it. The first tab is chosen until another is.
class TabContainerBase : public Component {
public:
    /// With the index of the tab that was chosen.
    Engine::SceneEvent<int> OnTabSelect;

    static void Describe(Type<TabContainerBase>& type);

protected:
    const std::vector<std::shared_ptr<Tab>>& Tabs() const { return _tabs; }
    /// Makes all buttons anew.
    void SetTabs(std::vector<std::shared_ptr<Tab>> tabs);
    /// -1 while there is no tab.
    int SelectedIndex() const { return _selected; }
    /// An index that no tab has changes nothing.
    void Select(int index);

    /// For every button that was made.
    virtual void SetButtonData(TabButton& button, int index) = 0;

private:
    void OnCreate() override;
    Ref<SceneObject> MakeButton(const TabButton& source, int index);
    void ShowSelection();

    Ref<SceneObject> _container;
    Ref<TabButton> _defaultTabButton, _activeTabButton;

    std::vector<std::shared_ptr<Tab>> _tabs;
    std::vector<std::pair<Ref<SceneObject>, Ref<SceneObject>>> _buttons;  // the one that chooses, the chosen one
    int _selected = -1;
};

}  // namespace Tavro::Gameplay::Core::UI
