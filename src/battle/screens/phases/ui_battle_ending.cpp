/*
 * Fills the ending panel when OnBattleEnding arrives: fighters and verdict first, then the
 * territory shares, then two coroutines for the sound and the counting numbers. The order matters,
 * because RefreshWinnerType may replace the _audioName that PlayAudio reads, and RefreshScore
 * stores the shares that the tweens run towards. The listener doesn't register with the collector,
 * so this component doesn't hold the phase up; its animator does that.
 */
#include "battle/screens/phases/ui_battle_ending.h"

#include <cmath>
#include <optional>

#include "battle/screens/phases/panel_animators.h"
#include "battle/screens/sides.h"
#include "battle/session/battle_agent.h"
#include "battle/session/modes/base_adapter.h"
#include "battle/views/motion/shake_controller.h"
#include "engine/animation/animator.h"
#include "engine/animation/tween.h"
#include "engine/canvas/canvas_image.h"
#include "engine/canvas/text.h"
#include "framework/script_localization.h"
#include "media/audio/audio_manager.h"
#include "services/game_agent.h"
#include "simulation/battle_field.h"
#include "tables/profession_element.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

namespace {

void ShowShare(float share, const Engine::Ref<Engine::Text>& integer, const Engine::Ref<Engine::Text>& decimal) {
    const float whole = std::floor(share);
    // A share of 62.05 gives 62 and "05". The cap is for fractions that round up to a full unit:
    // 41.998 would otherwise give 41 and 100, and now gives 41 and 99.
    const int hundredths = std::min(static_cast<int>(std::nearbyint((share - whole) * 100)), 99);
    UISafeSet::SetText(integer, static_cast<int32_t>(whole));
    UISafeSet::SetText(decimal, Foundation::Format("{0:#00}", hundredths));
}

/// Whether it was the own side; none after a draw.
std::optional<bool> HasOwnSideWon() {
    const auto* field = HVBattleAgent::Instance().BattleField();
    // Without a field the winner counts as an observer, which the next line treats like a draw.
    const HVCamp winner = field ? field->Winner : HVCamp::Obeserver;
    if (winner != HVCamp::Player1 && winner != HVCamp::Player2) return std::nullopt;
    return BaseAdapter::Instance().CheckOwnSide(winner);
}

/// Who only watches others has neither won nor lost.
bool HasFought() {
    const auto& agent = HVBattleAgent::Instance();
    // The observer camp alone doesn't settle it: someone whose own id is among the battle's
    // players still counts as having fought.
    return agent.OwnerCamp != HVCamp::Obeserver || agent.TryGetPlayerInfoDataByID(OwnPlayerId());
}

}  // namespace

void UIBattleEnding::ScoreBarItem::Describe(Engine::Type<ScoreBarItem>& type) {
    type.Required(TAVRO_MEMBERS(ScoreBarItem, Object));
    type.Fields(TAVRO_MEMBERS(ScoreBarItem, Ratio));
}

void UIBattleEnding::Describe(Engine::Type<UIBattleEnding>& type) {
    using Self = UIBattleEnding;
    // RefreshWinnerType uses the controller without a null test, so it is listed as required; the
    // label for watchers and the shake controller are tested where they are used.
    type.Required(TAVRO_MEMBERS(Self, _animatorController));
    type.Fields(TAVRO_MEMBERS(Self, _winnerTypeName, _winnerTriggerName, _winnerOfOthers, _playerName, _playerIcon,
                              _playerInteger, _playerDecimal, _enemyName, _enemyIcon, _enemyInteger, _enemyDecimal,
                              _audioDelayTime, _audioName, _delayTime, _easeTime, _easeType, _scoreBarItems,
                              _scoreBarRange, _scoreBarCurve, _scoreBarShakeController));
}

void UIBattleEnding::OnCreate() {
    MessageSystem::MessageCmd::OnBattleEnding.AddListener(
        this, [this](const MessageSystem::ReadyCollector&) { OnBattleEndingAction(); });
}

void UIBattleEnding::OnBattleEndingAction() {
    RefreshInfo();
    RefreshWinnerType();
    RefreshScore();
    StartRoutine(PlayAudio());
    StartRoutine(PlayScoreTweener());
}

void UIBattleEnding::RefreshInfo() {
    // After a draw this is empty and equals neither true nor false, so neither side gets the
    // defeated picture.
    const std::optional<bool> won = HasOwnSideWon();
    ShowFighter(/*isOwnSide=*/true, _playerName, _playerIcon, /*isDefeated=*/won == false);
    ShowFighter(/*isOwnSide=*/false, _enemyName, _enemyIcon, /*isDefeated=*/won == true);
}

void UIBattleEnding::RefreshWinnerType() {
    WinType type = WinType::Draw;
    if (const std::optional<bool> won = HasOwnSideWon()) {
        type = *won ? WinType::PlayerWinner : WinType::EnemyWinner;
        // After a draw, or when the winner's profession isn't found, _audioName keeps the value it
        // had.
        if (const auto* profession = ProfessionOfSide(*won)) _audioName = profession->VictorAudio;
        const auto* winner = HVBattleAgent::Instance().TryGetPlayerInfoDataByCamp(CampOfSide(*won));
        if (winner && _winnerOfOthers)
            UISafeSet::SetText(
                _winnerOfOthers,
                Foundation::Format(Framework::ScriptLocalization::Get("UI/Battle/Winner"), winner->PlayerName));
    }
    if (_winnerOfOthers) _animatorController->Animator().SetBool("IsWatched", !HasFought());
    _animatorController->Animator().SetInteger(_winnerTypeName, static_cast<int32_t>(type));
    // The trigger comes last, so that the parameters already hold this battle's values when the
    // machine reacts to it.
    _animatorController->Animator().SetTrigger(_winnerTriggerName);
}

void UIBattleEnding::RefreshScore() {
    const TerritoryShares shares = CurrentShares();
    _playerScoreValue = shares.Own;
    _enemyScoreValue = shares.Other;
}

Engine::Routine UIBattleEnding::PlayAudio() {
    if (_audioName.empty()) co_return;
    co_await Engine::Seconds(_audioDelayTime);
    Framework::AudioManager::Instance()->PlayOneShot(_audioName);
}

Engine::Routine UIBattleEnding::PlayScoreTweener() {
    co_await Engine::Seconds(_delayTime);
    Count(0, _playerScoreValue, &UIBattleEnding::SetPlayerScoreValue);
    Count(0, _enemyScoreValue, &UIBattleEnding::SetEnemyScoreValue);
    // When nobody holds any cells the sum is 0, and SetScoreBarValue would divide by it. The two
    // numbers have been started by then and simply show 0.
    if (SumScoreValue() <= 0) co_return;
    if (_scoreBarShakeController) _scoreBarShakeController->Shake();
    // The seam starts at the mean, where neither side leads. Shares of 60 and 30 move it from 45
    // to 60; with 30 and 60 it goes from 45 down to 30.
    Count(SumScoreValue() / 2, _playerScoreValue, &UIBattleEnding::SetScoreBarValue);
}

// Calls the given setter with a value between both ends, so one tween routine serves the two
// numbers and the seam alike.
void UIBattleEnding::Count(float from, float to, void (UIBattleEnding::*set)(float)) {
    Engine::StartTween(this, {.Seconds = _easeTime, .Curve = _easeType},
                       [this, from, to, set](float ratio) { (this->*set)(std::lerp(from, to, ratio)); });
}

void UIBattleEnding::SetPlayerScoreValue(float value) { ShowShare(value, _playerInteger, _playerDecimal); }
void UIBattleEnding::SetEnemyScoreValue(float value) { ShowShare(value, _enemyInteger, _enemyDecimal); }

void UIBattleEnding::SetScoreBarValue(float value) {
    const float middle = SumScoreValue() / 2, way = _playerScoreValue - middle;
    // The part of the way covered, whichever side leads. For shares of 60 and 30 the way is 15, so
    // a value of 50 gives 5 / 15, a third; for 30 and 60 a value of 40 gives -5 / -15, again a
    // third. Equal shares leave no way to go, and the test avoids dividing by 0.
    const float progress = way == 0 ? 0 : (value - middle) / way;
    // The sign follows the lead, so the offset is negative when the own side is behind. With a
    // range of 1920, a value of 50 and a sum of 90, the offset is about 107 times what the curve
    // yields.
    Engine::Vec3 offset(0, _scoreBarRange * (value - middle) * _scoreBarCurve.Evaluate(progress) / SumScoreValue(), 0);
    // The shake is read only when the tween calls in, so it moves the items no longer than the
    // tween runs.
    if (_scoreBarShakeController) offset += _scoreBarShakeController->ShakePosition;
    for (const auto& item : _scoreBarItems) {
        // An item with a ratio of 0.5 stays put for the first half and then takes the whole offset
        // at once. At a progress of 0, items with a ratio of 0 don't move either.
        if (item.Object && item.Ratio < progress) item.Object->SetLocalPosition(offset);
    }
}

}  // namespace Tavro::Gameplay::Halvane
