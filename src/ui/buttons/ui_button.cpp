/*
 * Passes a canvas button's click on to OnClickCallBack and, when auto recovery is on, disables
 * that button until a deadline. Clicked sets the deadline once the callback has returned; OnUpdate
 * waits for it and enables the button again. The canvas button is looked up at first use and then
 * kept.
 */
#include "ui/buttons/ui_button.h"

#include "engine/canvas/button.h"
#include "engine/canvas/text.h"
#include "foundation/clock.h"
#include "framework/debug_logger.h"

namespace Tavro::Gameplay::Core::UI {

namespace {

double RealSeconds() { return std::chrono::duration<double>(Foundation::Clock::Current().Monotonic()).count(); }

}  // namespace

Button* UIButton::CanvasButton() const {
    if (!_canvasButton) _canvasButton = Object().Get<Button>();
    if (!_canvasButton)
        Framework::DebugLogger::Object::LogError(&Object(), "[UIButton.CanvasButton_get]Not found Button.");
    return _canvasButton.Get();
}

bool UIButton::IsInteractable() const {
    const Button* button = CanvasButton();
    return button && button->IsInteractable();
}

void UIButton::SetIsInteractable(bool interactable) {
    if (Button* button = CanvasButton()) button->SetInteractable(interactable);
}

void UIButton::SetAutoRecoverTime(float seconds) {
    _autoRecoverTime = std::max(seconds, 0.0f);
    // A positive time doesn't touch a lock that is already running: its deadline stays, and the
    // new time counts from the next click.
    if (seconds <= 0) SetIsInteractable(true);
}

void UIButton::OnStart() {
    if (Button* button = CanvasButton()) button->OnClick.Add(this, &UIButton::Clicked);
}

void UIButton::Clicked() {
    // The callback may destroy this component. The reference then turns null, and it has to be
    // tested before any member is read.
    const Ref<UIButton> self = this;
    Engine::RaiseGuarded(OnClickCallBack);
    if (!self || !_isAutoRecover) return;
    // Both settings are read after the callback, which can thus still change them for this click.
    // With 5 seconds, a callback that ends at 100.0 locks the button until the first update at
    // 105.0 or later.
    _recoverTime = RealSeconds() + _autoRecoverTime;
    SetIsInteractable(false);
}

void UIButton::OnUpdate() {
    if (!_recoverTime || RealSeconds() < *_recoverTime) return;
    _recoverTime.reset();
    SetIsInteractable(true);
}

void UIButton::Describe(Type<UIButton>& type) {
    type.Fields(TAVRO_MEMBERS(UIButton, _isAutoRecover, _autoRecoverTime));
    type.Operation("SetIsInteractable", &UIButton::SetIsInteractable);
    type.Operation("SetAutoRecoverTime", &UIButton::SetAutoRecoverTime);
}

void UIGroupButton::Describe(Type<UIGroupButton>& type) { type.Inherit<UIButton>(); }

void UIGroupButtonWithName::SetName(const std::string& name) {
    // The text is optional; without it the name is dropped.
    if (_buttonName) _buttonName->SetContent(name);
}

void UIGroupButtonWithName::Describe(Type<UIGroupButtonWithName>& type) {
    type.Inherit<UIGroupButton>();
    type.Fields(TAVRO_MEMBERS(UIGroupButtonWithName, _buttonName));
}

}  // namespace Tavro::Gameplay::Core::UI
