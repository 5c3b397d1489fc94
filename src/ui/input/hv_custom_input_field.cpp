/*
 * Focuses a text field as soon as it is enabled and repeats the end of each edit as one event with
 * the text and a submitted flag.
 */
#include "ui/input/hv_custom_input_field.h"

#include "engine/canvas/button.h"

namespace Tavro::Gameplay::Halvane {

void HVCustomInputField::OnCreate() {
    InputField::OnCreate();
    OnEndEdit.Add(this, [this](const std::string&) { OnCustomEndEdit(std::string(Content()), !WasCancelled()); });
    CheckClick();
}

void HVCustomInputField::OnEnable() {
    InputField::OnEnable();
    Activate();
    Select();
}

void HVCustomInputField::CheckClick() {
    // Late updates repeat this, so a button that is added afterwards is found too.
    if (!_submitButton) _submitButton = Object().GetInChildren<Engine::Button>(/*includeInactive=*/true);
}

void HVCustomInputField::Describe(Engine::Type<HVCustomInputField>& type) {
    type.Inherit<InputField>();
    type.Operation("CheckClick", &HVCustomInputField::CheckClick);
}

}  // namespace Tavro::Gameplay::Halvane
