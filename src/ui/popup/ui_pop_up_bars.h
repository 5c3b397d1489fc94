#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "ui/buttons/ui_button_group.h"
#include "ui/popup/ui_pop_up_base.h"

namespace Tavro::Gameplay::Core::UI {

class IUITitleBar {
public:
    virtual ~IUITitleBar() = default;
    /// Its handlers go when the pop-up closes.
    Event<> OnCloseClick;
    virtual void SetTitle(const std::string& title) = 0;
};

/// The top of the modular pop-up: a title and a close button.
class UIPopUpTitleBar : public UIPopUpBase, public IUITitleBar {
public:
    void SetTitle(const std::string& title) override;
    void Clear() override;
    void FitBackGround(float width, float height, float offset) override;

    static void Describe(Type<UIPopUpTitleBar>& type);

private:
    void OnStart() override;
    void OnCloseClickCallback() { OnCloseClick(); }

    Ref<Text> _titleText;
    Ref<UIButton> _closeBtn;
};

struct ButtonInfo {
    /// Its identity in its row.
    int32_t Identify = 0;
    /// Picks its template: 1 the main action, 2 a quiet one, 3 danger.
    int32_t Style = 1;
    std::string Content;
    Action Handler = nullptr;
    bool IsEnable = true;
    bool IsInteractive = true;
};

class IUIPopUpBottomModule {
public:
    virtual ~IUIPopUpBottomModule() = default;

    virtual Handler<void(int32_t)> OnClickButtonEvent() const = 0;
    virtual void SetOnClickButtonEvent(Handler<void(int32_t)> handler) = 0;
    void AddButton(int32_t identify, int32_t style, std::string label, Action handler, bool enable,
                   bool isInteractive) {
        AddButton({identify, style, std::move(label), std::move(handler), enable, isInteractive});
    }
    virtual void AddButton(const ButtonInfo& info) = 0;
    virtual void SetButton(int32_t identify, bool isEnable, const std::string& text) = 0;
};

/// The bottom of the modular pop-up: a row of buttons.
class UIPopUpBottomButtonGroup : public UIPopUpBase, public IUIPopUpBottomModule {
public:
    struct ButtonConfig {
        int32_t ButtonStyleID = 0;
        Ref<UIGroupButtonWithName> ButtonObject;
        static void Describe(Type<ButtonConfig>& type);
    };

    // Each button has its own handler: these two throw std::logic_error.
    Handler<void(int32_t)> OnClickButtonEvent() const override;
    void SetOnClickButtonEvent(Handler<void(int32_t)>) override { OnClickButtonEvent(); }

    using IUIPopUpBottomModule::AddButton;
    void AddButton(const ButtonInfo& info) override;
    void SetButton(int32_t identify, bool isEnable, const std::string& text) override;
    void ClearButton();
    void Clear() override;
    void FitBackGround(float width, float height, float offset) override;

    static void Describe(Type<UIPopUpBottomButtonGroup>& type);

private:
    Ref<UIButtonGroup> _buttonGroup;
    std::vector<ButtonConfig> _buttonConfigs;
    std::vector<int32_t> _btnIDList;
    Vec3 _normallocalScale{1};
};

}  // namespace Tavro::Gameplay::Core::UI
