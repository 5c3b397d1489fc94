/*
 * Builds the text for an error code and shows it in a one-button notice. The table of texts is
 * static, so all callers share it, and it holds functions that run at each request, not finished
 * strings.
 */
#include "ui/dialog/error_helper.h"

#include <stdexcept>

#include "foundation/format.h"
#include "framework/script_localization.h"
#include "ui/dialog/ask.h"

namespace Tavro::Gameplay::Core::ErrorSystem {

void ErrorHelper::AddMessage(int32_t errorCode, std::function<std::string()> producer) {
    // emplace keeps the first producer when the code is taken, so the throw leaves the table as it
    // was.
    if (!_errorTips.emplace(errorCode, std::move(producer)).second)
        throw std::invalid_argument(Foundation::Format("The error code {0} has a text already.", errorCode));
}

std::string ErrorHelper::GetMessage(int32_t errorCode) {
    const auto tip = _errorTips.find(errorCode);
    const std::string codeLine = Foundation::Format(Framework::ScriptLocalization::Get("Error Code: {0}"), errorCode);
    return tip == _errorTips.end() ? codeLine : tip->second() + "\n\n" + codeLine;
}

void ErrorHelper::OpenUI(int32_t errorCode, const Foundation::Handler<void()>& onConfirm) {
    UI::ShowNotice(Title, GetMessage(errorCode), onConfirm);
}

}  // namespace Tavro::Gameplay::Core::ErrorSystem
