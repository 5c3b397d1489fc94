#pragma once

#include <vector>

#include "ui/buttons/ui_button.h"
#include "ui/popup/ui_pop_up_base.h"

namespace Tavro::Engine {

class VerticalLayout;

}  // namespace Tavro::Engine

namespace Tavro::Gameplay::Core::UI {

class IUIPopUpPage {
public:
    virtual ~IUIPopUpPage() = default;

    /// The page's own module that is a T, or null.
    template <class T>
    T* GetModule() const {
        for (const auto& object : OwnModules()) {
            if (T* module = object ? object->template Get<T>() : nullptr) return module;
        }
        return nullptr;
    }
    /// The same; it takes the next place in the stack.
    template <class T>
    T* OpenModule() {
        T* module = GetModule<T>();
        if (auto* base = dynamic_cast<IUIPopUpBase*>(module)) Stack(*base);
        return module;
    }
    /// Somebody else's takes the next place; it is destroyed when the page closes.
    virtual void InsertModule(IUIPopUpBase* module) = 0;
    virtual void SetMaskButtonCallBack(Action callback) = 0;

protected:
    virtual const std::vector<Ref<SceneObject>>& OwnModules() const = 0;
    virtual void Stack(IUIPopUpBase& module) = 0;
};

/// Stacks modules from top to bottom on a board that it sizes to them, over a mask that covers the screen.
class UIPopUpPage : public UIBase, public IUIPopUpPage {
public:
    void OpenUI() override;
    void CloseUI() override;
    void InsertModule(IUIPopUpBase* module) override;
    void SetMaskButtonCallBack(Action callback) override { _onMaskClick = std::move(callback); }

    void ShowPage();
    void Clear();

    static void Describe(Type<UIPopUpPage>& type);

private:
    void OnStart() override;
    const std::vector<Ref<SceneObject>>& OwnModules() const override { return _popUpComponents; }
    void Stack(IUIPopUpBase& module) override { _currentOpenedModules.push_back(&module); }
    void OnMaskClick() { _onMaskClick.Notify(); }

    Ref<Engine::VerticalLayout> _containerLayoutGroup;
    std::vector<Ref<SceneObject>> _popUpComponents;
    Ref<CanvasImage> _board;
    int _boardOffSet = 0;  // its margin
    Ref<UIButton> _maskButton;
    std::vector<Ref<IUIPopUpBase>> _currentOpenedModules, _extraModules;
    float _minWidth = 420;
    Action _onMaskClick;
};

}  // namespace Tavro::Gameplay::Core::UI
