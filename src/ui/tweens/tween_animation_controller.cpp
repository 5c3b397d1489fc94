#include "ui/tweens/tween_animation_controller.h"

#include <algorithm>

#include "engine/animation/tween_animation.h"
#include "foundation/clock.h"

namespace Tavro::Gameplay::Core::UI {

using Engine::TweenAnimation;

namespace {

// The lists are copies: a tween that completes may change the controller's.

void PlayForward(TweenAnimationController::Animations animations) {
    for (const auto& animation : animations) {
        if (animation) animation->DoPlayForward();
    }
}

void PlayBackwards(TweenAnimationController::Animations animations) {
    std::ranges::reverse(animations);
    for (const auto& animation : animations) {
        if (animation) animation->DoPlayBackwards();
    }
}

}  // namespace

void TweenAnimationController::OnCreate() {
    if (IsCustomPlayTween) return;
    _tweenAnimations.clear();
    Collect(Object());
}

void TweenAnimationController::GetComponentsInChildren() {
    _tweenAnimations.clear();
    for (const auto& child : Object().Children())
        Collect(*child);
}

void TweenAnimationController::Collect(const SceneObject& object) {
    for (auto* animation : object.GetAll<TweenAnimation>())
        _tweenAnimations.push_back(animation);
}

void TweenAnimationController::CallEach(void (TweenAnimation::*operation)()) {
    for (const auto& animation : Animations(_tweenAnimations)) {
        if (animation) (*animation.*operation)();
    }
}

void TweenAnimationController::DoTogglePause() { CallEach(&TweenAnimation::DoTogglePause); }
void TweenAnimationController::DoRewind() { CallEach(&TweenAnimation::DoRewind); }
void TweenAnimationController::DoPlayForward() { PlayForward(_tweenAnimations); }
void TweenAnimationController::DoPlayBackwards() { PlayBackwards(_tweenAnimations); }
void TweenAnimationController::DoPlay() { CallEach(&TweenAnimation::DoPlay); }
void TweenAnimationController::DoPause() { CallEach(&TweenAnimation::DoPause); }
void TweenAnimationController::DoComplete() { CallEach(&TweenAnimation::DoComplete); }
void TweenAnimationController::DoKill() { CallEach(&TweenAnimation::DoKill); }

void TweenAnimationController::DoRestart(bool fromHere) {
    for (const auto& animation : Animations(_tweenAnimations)) {
        if (animation) animation->DoRestart(fromHere);
    }
}

void TweenAnimationController::Describe(Type<TweenAnimationController>& type) {
    using Self = TweenAnimationController;
    type.Fields(TAVRO_MEMBERS(Self, IsCustomPlayTween, _tweenAnimations));
    type.Operation("DoTogglePause", &Self::DoTogglePause).Operation("DoRewind", &Self::DoRewind);
    type.Operation("DoRestart", &Self::DoRestart).Operation("DoPlayToggle", &Self::DoPlayToggle);
    type.Operation("DoPlayForward", &Self::DoPlayForward).Operation("DoPlayBackwards", &Self::DoPlayBackwards);
    type.Operation("DoPlay", &Self::DoPlay).Operation("DoPause", &Self::DoPause);
    type.Operation("DoComplete", &Self::DoComplete).Operation("DoKill", &Self::DoKill);
    type.Operation("GetComponentsInChildren", &Self::GetComponentsInChildren);
}

int TweenAnimationDelayController::MaxIndex() const {
    const int size = std::max(UnitCount, 1);
    return (static_cast<int>(TweenAnimations().size()) + size - 1) / size;
}

auto TweenAnimationDelayController::Group(int index) const -> Animations {
    const auto& all = TweenAnimations();
    const auto startOf = [&](int group) {
        return all.begin() + std::clamp(group * std::max(UnitCount, 1), 0, static_cast<int>(all.size()));
    };
    return {startOf(index), startOf(index + 1)};
}

void TweenAnimationDelayController::DoPlayForward() {
    _isActive = true;
    _isInverse = false;
}

void TweenAnimationDelayController::DoPlayBackwards() { _isActive = _isInverse = true; }

void TweenAnimationDelayController::OnUpdate() {
    const float frame = Foundation::Clock::Current().DeltaTime();
    if (!_isActive || frame == 0) return;
    _timeCache =
        std::clamp(_timeCache + (_isInverse ? -frame : frame), 0.0f, static_cast<float>(MaxIndex()) * DelayTime);
    // One group a frame, also when the clock has reached its end before them.
    const float due = static_cast<float>(_indexCache) * DelayTime;
    const bool atEnd = _timeCache == (_isInverse ? 0 : static_cast<float>(MaxIndex()) * DelayTime);
    if (_isInverse && _indexCache > 0 && (atEnd || _timeCache < due)) {
        PlayBackwards(Group(--_indexCache));
    } else if (!_isInverse && _indexCache < MaxIndex() && (atEnd || _timeCache > due)) {
        PlayForward(Group(_indexCache++));
    } else if (atEnd) {
        _isActive = false;
    }
}

void TweenAnimationDelayController::Describe(Type<TweenAnimationDelayController>& type) {
    type.Inherit<TweenAnimationController>();
    type.Fields(TAVRO_MEMBERS(TweenAnimationDelayController, UnitCount, DelayTime));
}

}  // namespace Tavro::Gameplay::Core::UI
