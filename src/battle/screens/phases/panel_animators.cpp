/*
 * Turns battle phase messages into animator triggers and keeps the phase waiting while the motion
 * runs. A listener first hands itself to the phase's collector, then starts a coroutine that
 * waits, fires a trigger and finally raises _isReady, which IsReady reports. The ending and result
 * panels both consult ChangedResult, one to decide whether it leaves and the other whether it
 * appears.
 */
#include "battle/screens/phases/panel_animators.h"

#include "battle/session/modes/base_adapter.h"
#include "engine/animation/animator.h"

namespace Tavro::Gameplay::Halvane {

// A missing result and one without a difference both come back empty, so callers need only one
// test.
std::optional<GameplayResultInfo> ChangedResult() {
    const auto result = BaseAdapter::Instance().GetGameplayResultInfo();
    return result && result->CheckDiffValue() ? result : std::nullopt;
}

void PhaseAnimator::Describe(Engine::Type<PhaseAnimator>& type) {
    type.Required(TAVRO_MEMBERS(PhaseAnimator, _animator));
    type.Fields(TAVRO_MEMBERS(PhaseAnimator, _forwardName, _backwardName));
}

Engine::Animator& PhaseAnimator::Animator() const { return *_animator; }
void PhaseAnimator::PlayForwardAction() { _animator->SetTrigger(_forwardName); }
void PhaseAnimator::PlayBackwardAction() { _animator->SetTrigger(_backwardName); }

// --- The hand ---

void UIHandCardAnimator::Describe(Engine::Type<UIHandCardAnimator>& type) {
    using Self = UIHandCardAnimator;
    type.Inherit<PhaseAnimator>();
    type.Fields(TAVRO_MEMBERS(Self, _delayStartTime, _waitingStartTime, _delayStopTime, _waitingStopTime));
}

void UIHandCardAnimator::OnCreate() {
    const auto moving = [this](bool isForward) {
        return [this, isForward](const MessageSystem::ReadyCollector& collector) {
            collector(this);
            StartRoutine(Move(isForward));
        };
    };
    MessageSystem::MessageCmd::PreBattleFighting.AddListener(this, moving(true));
    MessageSystem::MessageCmd::PostBattleFighting.AddListener(this, moving(false));
}

Engine::Routine UIHandCardAnimator::Move(bool isForward) {
    const float before = isForward ? _delayStartTime : _delayStopTime;
    const float after = isForward ? _waitingStartTime : _waitingStopTime;
    // Both directions share this flag. Without the reset, the true left by the hand's entry would
    // count as ready while the hand is still leaving.
    _isReady = false;
    co_await Engine::Seconds(before);
    isForward ? PlayForwardAction() : PlayBackwardAction();
    co_await Engine::Seconds(after);
    _isReady = true;
}

// --- The panels ---

void PanelAnimator::Describe(Engine::Type<PanelAnimator>& type) {
    type.Inherit<PhaseAnimator>();
    type.Fields(TAVRO_MEMBERS(PanelAnimator, _forwardTime, _waitTime, _backwardTime));
}

void PanelAnimator::Join(const MessageSystem::Message<MessageSystem::ReadyCollector>& phase) {
    phase.AddListener(this, [this](const MessageSystem::ReadyCollector& collector) {
        collector(this);
        PlayAction();
    });
}

void PanelAnimator::PlayAction() {
    // The flag stays true after a run, so a later call does nothing. UIBattleResultAnimator
    // overrides this method to skip the test.
    if (!_isReady) StartRoutine(PlayCoroutine());
}

Engine::Routine PanelAnimator::PlayCoroutine() {
    // A panel that stays away is ready at once and fires no trigger. For one that comes in, this
    // also clears the true of an earlier run.
    _isReady = !ComesIn();
    if (_isReady) co_return;
    if (_forwardTime > 0) co_await Engine::Seconds(_forwardTime);
    PlayForwardAction();
    if (_waitTime > 0) co_await Engine::Seconds(_waitTime);
    // Asked only after the stay. With times of 0, 5 and 1, a panel that leaves is ready after 6
    // seconds, and one that remains is ready after 5 and stays in view.
    if (GoesOut()) {
        PlayBackwardAction();
        if (_backwardTime > 0) co_await Engine::Seconds(_backwardTime);
    }
    _isReady = true;
}

void UIBattleOpeningAnimator::Describe(Engine::Type<UIBattleOpeningAnimator>& type) { type.Inherit<PanelAnimator>(); }
void UIBattleEndingAnimator::Describe(Engine::Type<UIBattleEndingAnimator>& type) { type.Inherit<PanelAnimator>(); }
void UIBattleResultAnimator::Describe(Engine::Type<UIBattleResultAnimator>& type) { type.Inherit<PanelAnimator>(); }

bool UIBattleEndingAnimator::GoesOut() const { return ChangedResult().has_value(); }
bool UIBattleResultAnimator::ComesIn() const { return ChangedResult().has_value(); }

}  // namespace Tavro::Gameplay::Halvane
