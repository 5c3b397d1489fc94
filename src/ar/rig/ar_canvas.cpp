/*
 * Connects the widgets of the AR screen with the AR session. The canvas hands its controls to the
 * initializer, a label shows the present scale in each update, and a seat turns the view for the
 * second player and turns it back when it is destroyed. Canvas and seat look the initializer up
 * themselves and carry on without one.
 */
#include "ar/rig/ar_canvas.h"

#include "ar/ar_ability.h"
#include "ar/rig/ar_initializer.h"
#include "ar/rig/ar_utility.h"
#include "battle/views/viewpoint.h"
#include "engine/core/game.h"

namespace Tavro::Gameplay::AR {

void UIARCanvas::Describe(Engine::Type<UIARCanvas>& type) {
    using Self = UIARCanvas;
    type.Field("_switchARCalibration", &Self::_switchARCalibration).Field("_inputField", &Self::_inputField);
    type.Field("_switchUseAnchorCenter", &Self::_switchUseAnchorCenter)
        .Field("_btnRotateAround", &Self::_btnRotateAround);
    type.Field("_btnRotateRight", &Self::_btnRotateRight).Field("_btnRotateLeft", &Self::_btnRotateLeft);
    type.Field("_btnZoomIn", &Self::_btnZoomIn).Field("_btnZoomOut", &Self::_btnZoomOut);
}

void UIARCanvas::OnCreate() {
    // The entries carry no names, so keep their order: the canvas itself comes first, and the
    // button for rotating around stands before the anchor switch, unlike in Describe.
    Component* const widgets[] = {this,
                                  _switchARCalibration.Get(),
                                  _inputField.Get(),
                                  _btnRotateAround.Get(),
                                  _switchUseAnchorCenter.Get(),
                                  _btnRotateRight.Get(),
                                  _btnRotateLeft.Get(),
                                  _btnZoomIn.Get(),
                                  _btnZoomOut.Get()};
    if (ARInitializer* initializer = ARInitializer::Find()) initializer->SetWidget(widgets);
}

void UIUnitScaleRate::Describe(Engine::Type<UIUnitScaleRate>& type) {
    type.Field("_inputField", &UIUnitScaleRate::_inputField).Field("_currentValue", &UIUnitScaleRate::_currentValue);
    type.Field("_divided100", &UIUnitScaleRate::_divided100);
    type.Operation("ClearInputField", &UIUnitScaleRate::ClearInputField);
}

void UIUnitScaleRate::OnUpdate() {
    if (!_currentValue) return;
    const float scale = ARUtility::GetScaleNow();
    // A scale of 150 reads "1.5" when divided and "150" otherwise.
    _currentValue->SetContent(_divided100 ? Foundation::Format("{0:F1}", scale / 100)
                                          : Foundation::Format("{0:F0}", scale));
}

// The argument is ignored; the field is emptied whatever text comes with the call.
void UIUnitScaleRate::ClearInputField(const std::string&) {
    if (_inputField) _inputField->SetContent({});
}

Engine::Routine ARSeat::TakeSeat() {
    // Held as a reference across the frames of the wait, so that the loop also ends if the
    // initializer is destroyed meanwhile.
    const Engine::Ref<ARInitializer> initializer = ARInitializer::Find();
    while (initializer && initializer->IsStarting())
        co_await Engine::NextFrame();
    if (!ARAbility::HasCalibrate()) ARInitializer::SetTrigger(true);
    // Keeps the result of the turn, so that OnDestroy undoes only one that took place.
    if (Halvane::SeenFromCamp() == Halvane::HVCamp::Player2) _hasTurned = ARAbility::AccumulateRotate(180);
}

// A second half turn makes the full 360 degrees, which restores the direction. It is left out
// while the game quits.
void ARSeat::OnDestroy() {
    if (_hasTurned && !Engine::Game::Current().IsQuitting()) ARAbility::AccumulateRotate(180);
}

}  // namespace Tavro::Gameplay::AR
