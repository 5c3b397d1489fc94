#include "battle/screens/hud/remaining_time.h"

#include <algorithm>
#include <cmath>

#include "battle/screens/sides.h"
#include "battle/session/battle_agent.h"
#include "engine/canvas/canvas_image.h"
#include "engine/canvas/text.h"
#include "framework/message_cmd.h"
#include "media/audio/audio_manager.h"
#include "simulation/battle_field.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

void UITimeInfo::Describe(Engine::Type<UITimeInfo>& type) {
    type.Inherit<SlidingWidget>();
    type.Required(TAVRO_MEMBERS(UITimeInfo, _minute, _semicolon, _second));
    type.Fields(TAVRO_MEMBERS(UITimeInfo, _endHintTime, _endHintColor));
}

void UITimeInfo::OnCreate() {
    SlidingWidget::OnCreate();
    MessageSystem::MessageCmd::BrocastRemainTime.AddListener(this, &UITimeInfo::BrocastRemainTimeAction);
    // The clock is in before the first tick. Outside a battle there may be no rules to ask.
    if (HVBattleAgent::Instance().IsFighterInfoReady) UpdateRemainTime(HVBattleField::GetTickEndTime());
}

void UITimeInfo::BrocastRemainTimeAction(float seconds) {
    CheckEndHint(seconds);
    UpdateRemainTime(seconds);
}

void UITimeInfo::CheckEndHint(float seconds) {
    if (IsActivedEndHint || seconds >= _endHintTime) return;
    for (const auto& text : {_minute, _semicolon, _second})
        text->SetColour(_endHintColor);
    IsActivedEndHint = true;
}

void UITimeInfo::UpdateRemainTime(float seconds) {
    const auto whole = static_cast<int>(std::ceil(seconds));
    if (std::exchange(_timeCache, whole) == whole) return;
    _minute->SetContent(std::to_string(whole / 60));
    _second->SetContent(Foundation::Format("{0:00}", whole % 60));
}

// --- The count-down ---

void UIBattleFinalCountDown::Describe(Engine::Type<UIBattleFinalCountDown>& type) {
    using Self = UIBattleFinalCountDown;
    type.Required(TAVRO_MEMBERS(Self, _tweenController, _timeIcon));
    type.Fields(TAVRO_MEMBERS(Self, _activeTime, _numberIcon, _audioName));
}

void UIBattleFinalCountDown::OnCreate() {
    MessageSystem::MessageCmd::BrocastRemainTime.AddListener(this, &UIBattleFinalCountDown::BrocastRemainTimeAction);
}

void UIBattleFinalCountDown::BrocastRemainTimeAction(float seconds) {
    const float whole = std::ceil(seconds);
    if (whole < 0 || whole > _activeTime) return;
    const auto index = static_cast<size_t>(whole);
    if (index < _numberIcon.size()) {
        _timeIcon->SetSprite(_numberIcon[index]);
        _tweenController->DoRestart();
    }
    if (index < _audioName.size()) Framework::AudioManager::Instance()->PlayOneShot(_audioName[index]);
    _activeTime = whole - 1;  // seconds that a rejoin has skipped are not made up for
}

void UIWinCountDown::Describe(Engine::Type<UIWinCountDown>& type) {
    using Self = UIWinCountDown;
    type.Required(TAVRO_MEMBERS(Self, _plate, _seconds, _tweenController));
    type.Fields(TAVRO_MEMBERS(Self, _isOwnSide, _alarm, _growth, _audioName));
}

void UIWinCountDown::OnCreate() {
    MessageSystem::MessageCmd::BrocastRemainTime.AddListener(this, &UIWinCountDown::BrocastRemainTimeAction);
    MessageSystem::MessageCmd::PostBattleFighting.AddListener(
        this, [this](const MessageSystem::ReadyCollector&) { Show(0); });
}

void UIWinCountDown::BrocastRemainTimeAction(float remaining) {
    const auto& field = *HVBattleAgent::Instance().BattleField();
    const bool isRunning = field.WinCountdownPlayer() == CampOfSide(_isOwnSide);
    // Whoever holds most wins when the time is up, too.
    const int seconds =
        isRunning ? static_cast<int>(std::ceil(std::min(field.WinCountdownSecsRemain(), remaining))) : 0;
    if (std::exchange(_shownSeconds, seconds) != seconds) Show(seconds);
}

void UIWinCountDown::Show(int seconds) {
    _plate->SetActive(seconds > 0);
    UISafeSet::SetActive(_alarm, seconds > 0);
    Object().SetLocalScale(seconds > 0 ? Object().LocalScale() + _growth : Engine::Vec3(1));
    if (seconds <= 0) return;
    UISafeSet::SetText(_seconds, seconds);
    _tweenController->DoRestart();
    if (!_audioName.empty()) Framework::AudioManager::Instance()->PlayOneShot(_audioName);
}

// --- The last minute ---

void UIBattleHint::Describe(Engine::Type<UIBattleHint>& type) {
    type.Fields(TAVRO_MEMBERS(UIBattleHint, _activeTime, _hints));
}

void UIBattleHint::OnCreate() {
    SetHintsActive(false);
    MessageSystem::MessageCmd::BrocastRemainTime.AddListener(this, &UIBattleHint::BrocastRemainTimeAction);
}

void UIBattleHint::BrocastRemainTimeAction(float seconds) {
    if (IsActived || seconds >= _activeTime) return;
    SetHintsActive(true);
    IsActived = true;
}

void UIBattleHint::SetHintsActive(bool active) {
    for (const auto& hint : _hints)
        UISafeSet::SetActive(hint, active);
}

void UIBattleWarningMask::Describe(Engine::Type<UIBattleWarningMask>& type) {
    type.Fields(TAVRO_MEMBERS(UIBattleWarningMask, _activeTime, _warningMask));
}

void UIBattleWarningMask::OnCreate() {
    SetShown(false);
    MessageSystem::MessageCmd::BrocastRemainTime.AddListener(this, &UIBattleWarningMask::BrocastRemainTimeAction);
    MessageSystem::MessageCmd::PostBattleFighting.AddListener(
        this, [this](const MessageSystem::ReadyCollector&) { SetShown(false); });
}

void UIBattleWarningMask::BrocastRemainTimeAction(float seconds) {
    if (!IsActived && seconds < _activeTime) SetShown(true);
}

void UIBattleWarningMask::SetShown(bool isShown) {
    UISafeSet::SetActive(_warningMask, isShown);
    IsActived = isShown;
}

}  // namespace Tavro::Gameplay::Halvane
