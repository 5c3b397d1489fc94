#include "ui/popup/ui_pop_up_bars.h"

#include <algorithm>
#include <stdexcept>

#include "engine/canvas/text.h"
#include "framework/debug_logger.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Core::UI {

using Framework::DebugLogger;

void UIPopUpTitleBar::OnStart() { _closeBtn->OnClickCallBack.Add(this, &UIPopUpTitleBar::OnCloseClickCallback); }

void UIPopUpTitleBar::SetTitle(const std::string& title) { Halvane::UISafeSet::SetText(_titleText, title); }

void UIPopUpTitleBar::Clear() {
    OnCloseClick.Clear();
    UIPopUpBase::Clear();
}

void UIPopUpTitleBar::FitBackGround(float width, float, float) {
    constexpr float margin = 20;
    Rectangle& button = Rectangle::Of(_closeBtn->Object());
    button.SetPosition({(width - button.Width()) / 2 - margin, 0});
}

void UIPopUpTitleBar::Describe(Type<UIPopUpTitleBar>& type) {
    type.Inherit<UIPopUpBase>();
    type.Fields(TAVRO_MEMBERS(UIPopUpTitleBar, _titleText));
    type.Required(TAVRO_MEMBERS(UIPopUpTitleBar, _closeBtn));
}

Handler<void(int32_t)> UIPopUpBottomButtonGroup::OnClickButtonEvent() const {
    throw std::logic_error("Each button of the group has a handler of its own.");
}

void UIPopUpBottomButtonGroup::AddButton(const ButtonInfo& info) {
    if (std::ranges::count(_btnIDList, info.Identify) > 0)
        return DebugLogger::LogError("AddButton: Button identify:{0} exist!", info.Identify);
    const auto config = std::ranges::find(_buttonConfigs, info.Style, &ButtonConfig::ButtonStyleID);
    if (config == _buttonConfigs.end()) return DebugLogger::LogError("Can't Find Style:{0} Button!", info.Style);

    auto& button = *config->ButtonObject->Object().Clone(&_buttonGroup->Object())->Get<UIGroupButtonWithName>();
    button.SetName(info.Content);
    button.SetActive(info.IsEnable);
    button.SetIsInteractable(info.IsInteractive);
    button.OnClickCallBack.Add(info.Handler);
    _buttonGroup->AddButton(info.Identify, &button);
    button.Object().SetLocalScale(_normallocalScale);
    _btnIDList.push_back(info.Identify);
}

void UIPopUpBottomButtonGroup::SetButton(int32_t identify, bool isEnable, const std::string& text) {
    if (std::ranges::count(_btnIDList, identify) == 0)
        return DebugLogger::LogError("SetButton: Button identify:{0} not exist!", identify);
    if (auto* button = dynamic_cast<UIGroupButtonWithName*>(_buttonGroup->GetButton(identify))) {
        button->SetActive(isEnable);
        button->SetName(text);
    }
}

void UIPopUpBottomButtonGroup::ClearButton() {
    for (const int32_t identify : std::exchange(_btnIDList, {})) {
        IUIButton* button = nullptr;
        _buttonGroup->RemoveButton(identify, button);
        if (auto* made = dynamic_cast<IUISceneBehaviour*>(button)) made->DestroySelf(/*isImmediate=*/true);
    }
}

void UIPopUpBottomButtonGroup::Clear() {
    ClearButton();
    UIPopUpBase::Clear();
}

void UIPopUpBottomButtonGroup::FitBackGround(float width, float, float) {
    SetLayoutWidth(Object().Get<LayoutElement>(), width);
}

void UIPopUpBottomButtonGroup::ButtonConfig::Describe(Type<ButtonConfig>& type) {
    type.Fields(TAVRO_MEMBERS(ButtonConfig, ButtonStyleID, ButtonObject));
}

void UIPopUpBottomButtonGroup::Describe(Type<UIPopUpBottomButtonGroup>& type) {
    using Self = UIPopUpBottomButtonGroup;
    type.Inherit<UIPopUpBase>();
    type.Required(TAVRO_MEMBERS(Self, _buttonGroup));
    type.Fields(TAVRO_MEMBERS(Self, _buttonConfigs, _normallocalScale));
}

}  // namespace Tavro::Gameplay::Core::UI
