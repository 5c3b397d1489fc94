#pragma once

#include <string>

#include "ui/popup/ui_pop_up_bars.h"

namespace Tavro::Gameplay::Core::UI {

/// Shows the modular pop-up, one at a time: a newer one takes the place of the one that is shown.
class PopUpManager {
public:
    using AddButtons = Handler<void(IUIPopUpBottomModule&)>;

    /// Loads the page, once. Until then nothing is shown.
    static void Load();
    /// The same, as a start hook.
    static void OnMethodLoad() { Load(); }
    static void LoadModule();
    static void UnLoad();

    /// Around a middle module that the caller has made; it is destroyed when the pop-up closes.
    static void PopUp(bool haveTitle, const std::string& title, const Action& onTitleClose, IUIPopUpBase* middleModule,
                      const AddButtons& addButtons);
    static void ClosePopUp();
    static bool IsOpening();

    /// A message with "OK".
    static void ShowMessageBox(const std::string& title, const std::string& message);
    static void ShowMessageBox(const std::string& message) { ShowMessageBox({}, message); }
    /// A message with two buttons. It stays until a handler closes it, or the mask is pressed.
    static void OpenSimpleConfirm(bool haveTitle, const std::string& title, const Action& onTitleClose,
                                  const std::string& message, const ButtonInfo& yes, const ButtonInfo& no);
    static void OpenSimpleConfirm(const std::string& message, const ButtonInfo& yes, const ButtonInfo& no) {
        OpenSimpleConfirm(false, {}, nullptr, message, yes, no);
    }

private:
    static void ShowMessage(bool haveTitle, const std::string& title, const Action& onTitleClose,
                            const std::string& message, const std::vector<ButtonInfo>& buttons);
};

}  // namespace Tavro::Gameplay::Core::UI
