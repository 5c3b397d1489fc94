/*
 * Shows notices, questions and errors through one confirm dialog scene. Each entry point fills a
 * Question and hands it to OpenDialog, which fetches the dialog and sets its type, texts, button
 * names and events once it is there. The question is captured by value, since the dialog may
 * arrive after the caller has returned.
 */
#include "ui/dialog/ask.h"

#include "foundation/format.h"
#include "framework/delay_do_helper.h"
#include "framework/load_ui_scene_helper.h"
#include "framework/script_localization.h"
#include "framework/translated.h"
#include "ui/dialog/refusal.h"
#include "ui/dialog/ui_popup_confirm.h"

namespace Tavro::Gameplay::Core::UI {

namespace {

void OpenDialog(PopConfirmType type, const Question& question) {
    using namespace LoadUISceneSystem;
    using Framework::ScriptLocalization::Get;
    using Framework::ScriptLocalization::Translated;
    LoadUISceneHelper::GetUISceneInstance<IUIPopupConfirm>(UIName::UI_PopupConfirm, [=](IUIPopupConfirm* dialog) {
        auto* const shown = dynamic_cast<UIPopupConfirm*>(dialog);
        // A dialog that has been answered is not filled again; the whole request is put off and
        // tried anew with its own copies. Another implementation of the interface skips this check
        // and the danger mark.
        if (shown && shown->IsAnswered()) {
            Framework::DelayDoHelper::DelayDoAction([=] { OpenDialog(type, question); });
            return;
        }
        dialog->SetType(type);
        if (shown) shown->SetDangerous(question.IsDangerous);
        dialog->SetInfo(Translated(question.Title), Translated(question.Content));
        // Always, as the dialog may stand open with the names of another question.
        dialog->EditButtonName(question.ConfirmName.empty() ? Get("UI/Popup/Ok") : question.ConfirmName,
                               question.CancelName.empty() ? Get("UI/Popup/Cancel") : question.CancelName);
        dialog->RegistConfirmEvent(question.OnConfirm);
        dialog->RegistCancelEvent(question.OnCancel);
    });
}

}  // namespace

void ShowNotice(std::string title, std::string text, Action onOk, std::string okName) {
    // Should a later question take the dialog over, either of its buttons ends this wait.
    OpenDialog(PopConfirmType::GeneralSingleBtn,
               {std::move(title), std::move(text), std::move(okName), {}, onOk, onOk});
}

void Ask(std::string title, std::string text, Action onConfirm, Action onCancel) {
    // The two empty names make OpenDialog use the localised Ok and Cancel.
    Ask({std::move(title), std::move(text), {}, {}, std::move(onConfirm), std::move(onCancel)});
}

void Ask(Question question) { OpenDialog(PopConfirmType::GeneralDoubleBtn, question); }

void ShowError(std::string text, Action onOk) { ShowNotice("Error", RefusalText(text), std::move(onOk)); }

std::string RefusalText(const std::string& codeName) {
    // A code without a meaning is shown as it stands, so ShowError also takes plain text. A code
    // "Full" with the meaning "No room" becomes "No room (Full)".
    const std::string* meaning = Engine::Localisation::Current().Find("UI/Refusal/" + codeName);
    return meaning ? Foundation::Format("{0} ({1})", *meaning, codeName) : codeName;
}

}  // namespace Tavro::Gameplay::Core::UI
