#pragma once

#include "ui/view/engine_names.h"

namespace Tavro::Gameplay::Halvane {

/// Yes and no, for a question that a screen asks in its own place.
class UIPopUpTwoBtn : public Engine::Component {
public:
    Engine::Event<> OnConfrimClick, OnCancelClick;

    void OnOkClickHandler() { OnConfrimClick(); }
    void OnNoClickHandler() { OnCancelClick(); }

    static void Describe(Engine::Type<UIPopUpTwoBtn>& type);

private:
    void OnStart() override;
    void OnDestroy() override;

    Engine::Ref<Engine::Button> _ConfrimBtn, _CancelBtn;
};

}  // namespace Tavro::Gameplay::Halvane
