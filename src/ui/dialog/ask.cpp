#include "ui/dialog/ask.h"

#include "framework/delay_do_helper.h"
#include "framework/load_ui_scene_helper.h"
#include "ui/dialog/ui_popup_confirm.h"

namespace Tavro::Gameplay::Core::UI {

namespace {

void OpenDialog(PopConfirmType type, const Question& question) {
    using namespace LoadUISceneSystem;
    LoadUISceneHelper::GetUISceneInstance<IUIPopupConfirm>(UIName::UI_PopupConfirm, [=](IUIPopupConfirm* dialog) {
        if (const auto* shown = dynamic_cast<UIPopupConfirm*>(dialog); shown && shown->IsAnswered()) {
            Framework::DelayDoHelper::DelayDoAction([=] { OpenDialog(type, question); });
            return;
        }
        dialog->SetType(type);
        dialog->SetInfo(question.Title, question.Content);
        if (!question.ConfirmName.empty() || !question.CancelName.empty())
            dialog->EditButtonName(question.ConfirmName, question.CancelName);
        dialog->RegistConfirmEvent(question.OnConfirm);
        dialog->RegistCancelEvent(question.OnCancel);
    });
}

}  // namespace

void ShowNotice(std::string title, std::string text, Action onOk) {
    // Should a later question take the dialog over, either of its buttons ends this wait.
    OpenDialog(PopConfirmType::GeneralSingleBtn, {std::move(title), std::move(text), {}, {}, onOk, onOk});
}

void Ask(std::string title, std::string text, Action onConfirm, Action onCancel) {
    Ask({std::move(title), std::move(text), {}, {}, std::move(onConfirm), std::move(onCancel)});
}

void Ask(Question question) { OpenDialog(PopConfirmType::GeneralDoubleBtn, question); }

void ShowError(std::string text, Action onOk) { ShowNotice("Error", std::move(text), std::move(onOk)); }

}  // namespace Tavro::Gameplay::Core::UI
