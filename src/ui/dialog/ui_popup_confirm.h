#pragma once

#include <string>

#include "foundation/enum_names.h"
#include "framework/ui_scene.h"
#include "ui/view/engine_names.h"

namespace Tavro::Gameplay::Core::UI {

TAVRO_ENUM(PopConfirmType, int32_t, GeneralSingleBtn, GeneralDoubleBtn)

/// The confirm dialog as its callers see it. Most want ShowNotice or Ask, see ask.h.
class IUIPopupConfirm {
public:
    virtual ~IUIPopupConfirm() = default;

    virtual void SetType(PopConfirmType type) = 0;
    virtual void SetInfo(const std::string& title, const std::string& content) = 0;
    /// The first is the name of the button that confirms.
    virtual void EditButtonName(const std::string& first, const std::string& second) = 0;
    virtual void RegistConfirmEvent(const Action& action) = 0;
    virtual void UnRegistConfirmEvent(const Action& action) = 0;
    virtual void RegistCancelEvent(const Action& action) = 0;
    virtual void UnRegistCancelEvent(const Action& action) = 0;
};

/// The screen "UI_PopupConfirm": a question or a notice, which unloads itself at the first press. Whoever asks for it
/// while it is open gets the same one: the newer texts stand, and a press runs the actions of both.
class UIPopupConfirm : public LoadUISceneSystem::UIScene, public IUIPopupConfirm {
public:
    void SetType(PopConfirmType type) override;
    void SetInfo(const std::string& title, const std::string& content) override;
    void EditButtonName(const std::string& first, const std::string& second) override;
    /// Of two buttons, the one that confirms warns by its colour.
    void SetDangerous(bool isDangerous);
    void RegistConfirmEvent(const Action& action) override { _onConfirm.Add(action); }
    void UnRegistConfirmEvent(const Action& action) override { _onConfirm.Remove(action); }
    void RegistCancelEvent(const Action& action) override { _onCancel.Add(action); }
    void UnRegistCancelEvent(const Action& action) override { _onCancel.Remove(action); }

    void ConfirmButtonClick() { Answer(_onConfirm); }
    void CancelButtonClick() { Answer(_onCancel); }
    /// A button was pressed: whatever is put into it now is never seen.
    bool IsAnswered() const { return _isAnswered; }

    static void Describe(Type<UIPopupConfirm>& type);

private:
    void Answer(const Event<>& chain);

    Ref<Text> _title, _content;
    Ref<SceneObject> _generalSingleButton;
    Ref<Text> _generalSingleButtonText;
    Ref<SceneObject> _generalDoubleButton;
    Ref<Text> _generalDoubleFirstButtonText, _generalDoubleSecondButtonText;
    Ref<SceneObject> _plainButton, _dangerButton;  // one of them is the first
    Ref<Text> _dangerButtonText;
    PopConfirmType _type = PopConfirmType::GeneralDoubleBtn;
    Event<> _onConfirm, _onCancel;
    bool _isAnswered = false;
};

}  // namespace Tavro::Gameplay::Core::UI
