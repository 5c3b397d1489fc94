#pragma once

#include "engine/canvas/input_field.h"
#include "ui/view/engine_names.h"

namespace Tavro::Gameplay::Halvane {

/// An input field that takes the keys as soon as it is shown, and tells whether an edit was submitted or cancelled.
class HVCustomInputField : public Engine::InputField {
public:
    /// The text, and whether it was submitted.
    Engine::Event<const std::string&, bool> OnCustomEndEdit;
    /// The first button below it.
    Engine::Ref<Engine::Button> _submitButton;

    /// Looks for the submit button, if it has none yet.
    void CheckClick();

    static void Describe(Engine::Type<HVCustomInputField>& type);

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    void OnLateUpdate() override { CheckClick(); }
};

}  // namespace Tavro::Gameplay::Halvane
