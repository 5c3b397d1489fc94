/*
 * Runs the screen on which the field is placed, turned and scaled before a match. Start launches
 * two routines that wait for the rig: one leaves the screen when AR cannot be used, the other sets
 * the placing toggle. OnUpdate watches the plane count and the calibration flag to move from the
 * first step to the second, and feeds the press time that the Hold routine reads. Turning and
 * zooming go out through ARAbility, match requests through MatchSearch. A second component hides
 * AR widgets where AR is not supported.
 */
#include "screens/ar/calibration/calibration_screen.h"

#include <algorithm>

#include "engine/canvas/button.h"
#include "engine/canvas/toggle.h"
#include "flow/machine/game_flow.h"
#include "screens/ar/ar_ability.h"
#include "screens/ar/calibration/calibration_setting.h"
#include "screens/ar/rig/ar_initializer.h"
#include "screens/ar/rig/ar_utility.h"
#include "screens/ar/session/ar_device.h"
#include "services/agents/match_search.h"
#include "ui/dialog/ask.h"
#include "ui/view/ui_message_helper.h"

namespace Tavro::Gameplay::AR {

using Halvane::HVMatchAck;

namespace {

// An empty reference is skipped, so a scene may leave these fields unset.
void Show(const Engine::Ref<Engine::SceneObject>& object, bool isShown) {
    if (object) object->SetActive(isShown);
}

void Show(const std::vector<Engine::Ref<Engine::SceneObject>>& objects, bool areShown) {
    for (const auto& object : objects)
        Show(object, areShown);
}

}  // namespace

void UIARCalibrateHelper::Describe(Engine::Type<UIARCalibrateHelper>& type) {
    using Self = UIARCalibrateHelper;
    type.Inherit<UIHelper>();
    type.Fields(TAVRO_MEMBERS(Self, _auxGroup, _auxButton1, _auxCalibrate, _自動開啟AR校正, _calStep1, _calStep2,
                              _backButton, _errARMesg, _errCameraAllowMesg, OnCancalMatchEvent));
    type.Operation("GoMatchBattle", &Self::GoMatchBattle).Operation("CancelMatchBattle", &Self::CancelMatchBattle);
    type.Operation("FakePlaneClick", &Self::FakePlaneClick).Operation("OpenAuxCalibrate", &Self::OpenAuxCalibrate);
    type.Operation("SetARMode", &Self::SetARMode);
}

void UIARCalibrateHelper::OnCreate() {
    _panicTime = ARCalibrationSetting::Instance().PanicTimeSec();
    ARInit = ARInitializer::Find();
}

void UIARCalibrateHelper::Start() {
    StartRoutine(Back());
    StartRoutine(EnableTrigger());
    Show(_auxCalibrate, false);
    Halvane::HVMatchAgent::Instance().OnEventBattleCanceledCallback.Add(this, &UIARCalibrateHelper::OnRespCancalMatch);
    // Without a rig there are no buttons to wire, yet the cancel callback is already in place.
    if (!ARInit) return;
    using Self = UIARCalibrateHelper;
    const auto wire = [this](Engine::Button* button, void (Self::*down)(), void (Self::*up)()) {
        if (!button) return;
        button->OnDown.Add(this, down);
        button->OnUp.Add(this, up);
    };
    wire(ARInit->RotateRightButton(), &Self::RotateRightButtonDown, &Self::RotateButtonUp);
    wire(ARInit->RotateLeftButton(), &Self::RotateLeftButtonDown, &Self::RotateButtonUp);
    wire(ARInit->ZoomInButton(), &Self::ZoomInButtonDown, &Self::ZoomButtonUp);
    wire(ARInit->ZoomOutButton(), &Self::ZoomOutButtonDown, &Self::ZoomButtonUp);
}

void UIARCalibrateHelper::OnDestroy() {
    // The toggle is the rig's and not this screen's, so it is switched off here.
    if (ARInit && ARInit->FixCenter()) ARInit->FixCenter()->SetIsOn(false);
}

void UIARCalibrateHelper::TriggerARMode(bool isOn) {
    if (Engine::Animator* flow = Halvane::GameFlow::Controller()) flow->SetBool(Halvane::GameFlow::IsAR, isOn);
}

// ---- Placing

/// On a slow machine the rig takes longer, and until it stands neither the flags nor the toggle mean anything.
Engine::Routine UIARCalibrateHelper::WaitForRig(float seconds) {
    co_await Engine::Seconds(seconds);
    while (ARInit && ARInit->IsStarting())
        co_await Engine::NextFrame();
}

Engine::Routine UIARCalibrateHelper::Back() {
    co_await WaitForRig(1);
    if (ARAbility::HasARFaculty() && ARAbility::UserAllowance()) co_return;
    // A refused camera takes precedence: its message is chosen even if the AR attempt failed too.
    if (const auto& message = ARAbility::UserAllowance() ? _errARMesg : _errCameraAllowMesg) message->SendMessage();
    if (!_backButton) co_return;
    if (const auto* button = _backButton->Get<Engine::Button>()) {
        button->OnClick();
    } else if (const auto* toggle = _backButton->Get<Engine::Toggle>()) {
        // Raises the event with the value the toggle already has, so its listeners run without the
        // toggle changing.
        toggle->OnValueChanged(toggle->IsOn());
    }
}

Engine::Routine UIARCalibrateHelper::EnableTrigger() {
    co_await WaitForRig(0.5f);
    if (!ARInit || !ARInit->FixCenter()) co_return;
    // Setting the opposite first makes the second call a real change whatever the toggle held,
    // e.g. on, off, on, so listeners that hear only changes get the wanted value.
    ARInit->FixCenter()->SetIsOn(!_自動開啟AR校正);
    ARInit->FixCenter()->SetIsOn(_自動開啟AR校正);
}

void UIARCalibrateHelper::OnUpdate() {
    const float seconds = Foundation::Clock::Current().DeltaTime();
    // The search runs while the timer is below the limit. A found plane, a finished placement or
    // the timeout each lift it to the limit or beyond, so this ends for good.
    if (_panicTime > _timer) {
        if (ARAbility::GetPlaneCount() != 0) {
            SetPanicOff();
        } else if ((_timer += seconds) >= _panicTime) {
            Show(_auxGroup, true);
            Show(_auxCalibrate, true);
        }
    }
    // _canSet lets this happen once. It also ends the search, since a field placed without a plane
    // may leave the plane count at 0.
    if (!_canSet && ARAbility::HasCalibrate()) {
        SetPanicOff();
        if (_auxGroup && _auxGroup->IsActiveSelf()) Show(_auxButton1, false);
        Show(_calStep1, false);
        Show(_calStep2, true);
        _canSet = true;
    }
    for (HeldPair* pair : {&_rotate, &_zoom}) {
        if (pair->Hold) pair->PressTime += seconds;
    }
}

void UIARCalibrateHelper::SetPanicOff() {
    _timer = _panicTime + 1;
    Show(_auxCalibrate, true);
}

void UIARCalibrateHelper::FakePlaneClick() { ARAbility::FakePlane(); }
void UIARCalibrateHelper::OpenAuxCalibrate() { Show(_auxGroup, true); }

// ---- Held buttons

void UIARCalibrateHelper::Press(HeldPair& pair, int sign) {
    // Pressing the opposite button stops the pair instead of reversing it; a fresh press is needed
    // to go on.
    if (pair.Sign == -sign) return Reset(pair);
    if (pair.Hold) return;
    pair.Sign = sign;
    pair.Hold = StartRoutine(Hold(&pair));
}

void UIARCalibrateHelper::Reset(HeldPair& pair) {
    if (pair.Hold) StopRoutine(pair.Hold);
    // Rebuilds the pair from its step function alone, which puts sign, count, time and routine
    // back to their defaults.
    pair = {pair.Step};
}

Engine::Routine UIARCalibrateHelper::Hold(HeldPair* pair) {
    const auto& setting = ARCalibrationSetting::Instance();
    const auto trigger = static_cast<float>(setting.TriggerSec());
    for (;;) {
        // With the defaults of 2 and 4, the first speeding up comes at 2 + 2 >= 4 and the next at
        // 2 + 6 >= 8, so after 2, 6 and 10 held seconds. PressTime is advanced by OnUpdate, not
        // here.
        if (trigger + pair->PressTime >= static_cast<float>(setting.ChangeSec() * (pair->Accelerations + 1)))
            ++pair->Accelerations;
        pair->Step(static_cast<float>(pair->Sign), pair->Accelerations);
        const float pause = pair->Accelerations != 0 ? 0.1f : trigger;
        co_await Engine::Seconds(pause);
    }
}

void UIARCalibrateHelper::RotateButtonPressed(float sign, int accelerations) {
    const auto& setting = ARCalibrationSetting::Instance();
    // With the defaults a step is 10 degrees, then 15, 20 and at most 25, as further speeding up
    // is not counted.
    const auto counted = static_cast<float>(std::min(accelerations, setting.AngleLimit()));
    ARAbility::AccumulateRotate(sign * (setting.BaseRotate() + counted * setting.PressRotate()));
}

void UIARCalibrateHelper::ZoomButtonPressed(float sign, int accelerations) {
    const auto& setting = ARCalibrationSetting::Instance();
    const auto counted = static_cast<float>(std::min(accelerations, setting.ScaleLimit()));
    ZoomButtonScale(sign * (setting.BaseScale() + counted * setting.PressScale()));
}

bool UIARCalibrateHelper::ZoomButtonScale(float change) {
    // Works in hundreds of the display scale: 3000 with a change of 0.1 gives 30.1 and sends 3010.
    // A step that would leave the range is dropped whole, not cut to the limit.
    const float scale = ARUtility::GetScaleNow() / 100 + change;
    return scale > 0 && scale < ARCalibrationSetting::Instance().GetMaxScale() &&
           ARAbility::AccumulateScaleRate(scale * 100);
}

// ---- The match

void UIARCalibrateHelper::GoMatchBattle() {
    Halvane::MatchSearch::Current().SetWanted(Halvane::MatchKind::Free, {this, &UIARCalibrateHelper::OnRespMatch});
}

void UIARCalibrateHelper::CancelMatchBattle() {
    Halvane::MatchSearch::Current().SetWanted(Halvane::MatchKind::None,
                                              {this, &UIARCalibrateHelper::OnRespCancalMatch});
}

void UIARCalibrateHelper::OnRespMatch(HVMatchAck ack) {
    if (ack != HVMatchAck::Success) OnRespCancalMatch(ack);
}

void UIARCalibrateHelper::OnRespCancalMatch(HVMatchAck ack) {
    OnCancalMatchEvent();
    if (ack == HVMatchAck::Success) return;
    Core::UI::ShowError(ack);
    Framework::DebugLogger::LogError("[UIARCalibrateHelper.OnRespCancalMatch] ackCode = {0}", ack);
}

// ---- UIARwidgetCheckHelper

void UIARwidgetCheckHelper::Describe(Engine::Type<UIARwidgetCheckHelper>& type) {
    using Self = UIARwidgetCheckHelper;
    type.Fields(TAVRO_MEMBERS(Self, _wigetList, _androidErrorList, _iOSErrorList));
    type.Operation("SetARMode", &Self::SetARMode).Operation("SwitchErrorListObj", &Self::SwitchErrorListObj);
}

void UIARwidgetCheckHelper::OnCreate() {
    if (!ARAbility::IsSupported()) Object().SetActive(false);
}

void UIARwidgetCheckHelper::OnStart() {
    const bool isSupported = ARAbility::IsSupported();
    Show(_iOSErrorList, false);
    Show(_wigetList, isSupported);
    // Support needs both content and device, so this leaves content that has AR on a device that
    // cannot run it.
    SwitchErrorListObj(ARDeviceSettingHelper::IsApplicationSupported() && !isSupported);
}

void UIARwidgetCheckHelper::SwitchErrorListObj(bool isActive) { Show(_androidErrorList, isActive); }

}  // namespace Tavro::Gameplay::AR
