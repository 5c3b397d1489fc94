/*
 * Fills the confirm dialog and carries out its answer. Callers choose the layout, the texts and
 * the actions in whatever order they like, since each setter writes to its own objects. A press on
 * either button goes through Answer, which runs the actions registered for it and then unloads the
 * scene.
 */
#include "ui/dialog/ui_popup_confirm.h"

#include "engine/canvas/localised_text.h"
#include "engine/canvas/text.h"
#include "engine/core/guard.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Core::UI {

namespace {

/// The dialog is filled before its labels wake, and then they would show the terms of the scene again.
void Relabel(const Ref<Text>& label, const std::string& text) {
    if (!label) return;
    // The term is emptied before the text is set, so that the text has the last word.
    if (auto* localised = label->Object().Get<LocalisedText>()) localised->SetTerm({});
    label->SetContent(text);
}

}  // namespace

void UIPopupConfirm::SetType(PopConfirmType type) {
    _type = type;
    Halvane::UISafeSet::SetActive(_generalSingleButton, _type == PopConfirmType::GeneralSingleBtn);
    Halvane::UISafeSet::SetActive(_generalDoubleButton, _type == PopConfirmType::GeneralDoubleBtn);
}

void UIPopupConfirm::SetInfo(const std::string& title, const std::string& content) {
    Relabel(_title, title);
    Relabel(_content, content);
}

void UIPopupConfirm::EditButtonName(const std::string& first, const std::string& second) {
    // The first name goes to three labels, because SetType and SetDangerous decide which of them
    // is seen and may be called later.
    Relabel(_generalSingleButtonText, first);
    Relabel(_generalDoubleFirstButtonText, first);
    Relabel(_dangerButtonText, first);
    Relabel(_generalDoubleSecondButtonText, second);
}

void UIPopupConfirm::SetDangerous(bool isDangerous) {
    Halvane::UISafeSet::SetActive(_plainButton, !isDangerous);
    Halvane::UISafeSet::SetActive(_dangerButton, isDangerous);
}

void UIPopupConfirm::Answer(const Event<>& chain) {
    // The flag is set before the actions run, so a press that comes while they run is ignored too.
    if (std::exchange(_isAnswered, true)) return;  // a second finger, before the scene has gone
    // An action may destroy the dialog, so the reference is tested again before the unloading.
    const Ref<UIPopupConfirm> self = this;
    Engine::RaiseGuarded(chain);
    if (self) UnloadSceneAsync();
}

void UIPopupConfirm::Describe(Type<UIPopupConfirm>& type) {
    type.Inherit<UIScene>();
    type.Fields(TAVRO_MEMBERS(UIPopupConfirm, _title, _content, _generalSingleButton, _generalSingleButtonText,
                              _generalDoubleButton, _generalDoubleFirstButtonText, _generalDoubleSecondButtonText,
                              _plainButton, _dangerButton, _dangerButtonText));
    type.Operation("ConfirmButtonClick", &UIPopupConfirm::ConfirmButtonClick);
    type.Operation("CancelButtonClick", &UIPopupConfirm::CancelButtonClick);
}

}  // namespace Tavro::Gameplay::Core::UI
