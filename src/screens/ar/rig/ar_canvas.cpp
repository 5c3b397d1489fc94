/*
 * Connects the AR canvas and the player's seat to the rig. The canvas passes its widgets to the
 * scene's ARInitializer as it is created, and a text shows the current display scale in each
 * frame. The seat waits until the initializer has started, opens the calibration if there is none
 * yet, and turns the field for the second camp until it is destroyed.
 */
#include "screens/ar/rig/ar_canvas.h"

#include "battle/screens/sides.h"
#include "battle/session/hand/card_game_manager.h"
#include "battle/views/viewpoint.h"
#include "engine/core/game.h"
#include "screens/ar/ar_ability.h"
#include "screens/ar/rig/ar_initializer.h"
#include "screens/ar/rig/ar_utility.h"

namespace Tavro::Gameplay::AR {

void UIARCanvas::Describe(Engine::Type<UIARCanvas>& type) {
    using Self = UIARCanvas;
    type.Fields(TAVRO_MEMBERS(Self, _switchARCalibration, _inputField, _switchUseAnchorCenter, _btnRotateAround,
                              _btnRotateRight, _btnRotateLeft, _btnZoomIn, _btnZoomOut));
}

void UIARCanvas::OnCreate() {
    // SetWidget reads these by position, so the order must stay, and an absent widget has to keep
    // its place as null.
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
    type.Fields(TAVRO_MEMBERS(UIUnitScaleRate, _inputField, _currentValue, _divided100));
    type.Operation("ClearInputField", &UIUnitScaleRate::ClearInputField);
}

void UIUnitScaleRate::OnUpdate() {
    if (!_currentValue) return;
    const float scale = ARUtility::GetScaleNow();
    // A scale of 1234 shows as 12.3 when divided, and as 1234 otherwise.
    _currentValue->SetContent(_divided100 ? Foundation::Format("{0:F1}", scale / 100)
                                          : Foundation::Format("{0:F0}", scale));
}

void UIUnitScaleRate::ClearInputField(const std::string&) {
    if (_inputField) _inputField->SetContent({});
}

Engine::Routine ARSeat::TakeSeat() {
    const Engine::Ref<ARInitializer> initializer = ARInitializer::Find();
    // The reference is tested again in each frame, so the wait also ends when the initializer goes
    // away, or at once when there is none.
    while (initializer && initializer->IsStarting())
        co_await Engine::NextFrame();
    if (!ARAbility::HasCalibrate()) ARInitializer::SetTrigger(true);
    // The result is kept, since only a turn that took place may be undone in OnDestroy.
    if (Halvane::SeenFromCamp() == Halvane::HVCamp::Player2) _hasTurned = ARAbility::AccumulateRotate(180);
}

void ARSeat::LetGoOfCard() {
    // Without a hand or its cards there is nothing to let go of.
    const auto* hand = Halvane::PlayersHand();
    if (auto* cards = hand ? hand->HandCardUI() : nullptr) cards->Select(-1);
}

bool ARSeat::IsAtFarEnd() {
    const auto* seat = Engine::Game::Current().Scenes.FindFirst<ARSeat>();
    return seat && seat->_hasTurned;
}

void ARSeat::OnDestroy() {
    // A second half turn completes 360 degrees, so the next battle finds the placement as it was
    // before this seat.
    if (_hasTurned && !Engine::Game::Current().IsQuitting()) ARAbility::AccumulateRotate(180);
}

}  // namespace Tavro::Gameplay::AR
