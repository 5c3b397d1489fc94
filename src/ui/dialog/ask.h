#pragma once

#include <string>

#include "foundation/enum_names.h"
#include "ui/view/engine_names.h"

namespace Tavro::Gameplay::Core::UI {

// Asking and telling in the confirm dialog. Give an action its owner, {this, &Shop::Buy} or {this, [this] { ... }}: it
// then ends with the screen. Called from an action of the dialog itself, these wait until it has closed.

/// One button.
void ShowNotice(std::string title, std::string text, Action onOk = nullptr, std::string okName = {});

/// Two buttons.
void Ask(std::string title, std::string text, Action onConfirm, Action onCancel = nullptr);

/// Two buttons with names of their own.
struct Question {
    std::string Title, Content;
    std::string ConfirmName, CancelName;  // "OK" and "Cancel" without one
    Action OnConfirm = nullptr, OnCancel = nullptr;
    bool IsDangerous = false;  // the button that confirms warns by its colour
};
void Ask(Question question);

/// One button under the title "Error"; the text stands as it is.
void ShowError(std::string text, Action onOk = nullptr);

/// A server's refusal, by the name of its code.
template <Foundation::NamedEnum Ack>
void ShowError(Ack ack, Action onOk = nullptr) {
    ShowError(Foundation::EnumName(ack), std::move(onOk));
}

}  // namespace Tavro::Gameplay::Core::UI
