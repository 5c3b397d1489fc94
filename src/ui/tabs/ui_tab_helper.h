#pragma once

#include <vector>

#include "ui/view/engine_names.h"

namespace Tavro::Gameplay::Halvane {

class UITabGroupHelper;

/// A tab made of scene objects alone; each of them may be missing. It begins closed.
class UITabHelper : public Engine::Component {
public:
    Engine::Ref<UITabGroupHelper> GroupHelper;
    /// Shown while it is closed, and while it is open.
    Engine::Ref<Engine::SceneObject> Button_Tab_Open, Button_Tab_Close;
    Engine::Ref<Engine::SceneObject> Tab_Content;

    void TabOpen();
    void TabClose();
    /// Closes the others of its group.
    void TabOpenFromButton();

    static void Describe(Engine::Type<UITabHelper>& type);

private:
    void OnCreate() override { TabClose(); }
};

/// Keeps one of its tabs open at most.
class UITabGroupHelper : public Engine::Component {
public:
    std::vector<Engine::Ref<UITabHelper>> TabHelpers;

    void SwitchTab(UITabHelper* target);

    static void Describe(Engine::Type<UITabGroupHelper>& type);
};

}  // namespace Tavro::Gameplay::Halvane
