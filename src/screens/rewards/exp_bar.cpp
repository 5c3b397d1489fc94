/*
 * Animates an experience bar through several levels and switches an effect on while the bar moves.
 * LevelUp stores the figures and hands four callbacks to a tween runner, which for each level
 * calls BeginStep, asks for the start and for EndOfStep, and then feeds ShowExp until the tween is
 * done. The fields for the step, the start and the remaining experience are the link between these
 * callbacks, so BeginStep has to run before the others. SetValue shows a state at once, without
 * the runner.
 */
#include "screens/rewards/exp_bar.h"

#include <algorithm>
#include <string>
#include <utility>
#include <vector>

#include "engine/animation/tween.h"
#include "engine/canvas/slider.h"
#include "engine/canvas/text.h"
#include "engine/core/scene_object.h"
#include "engine/core/type_registry.h"
#include "foundation/format.h"
#include "framework/debug_logger.h"
#include "framework/object_extension.h"
#include "framework/translated.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

void TweenProgressHelper::StartProgress(Setter set, int count, float firstOffset, float start, float end,
                                        float duration) {
    // The two callbacks share this value and outlive the call, hence the shared pointer. With
    // count 3, an offset of 0.3 and the ends 0 and 1, the runs go 0.3 to 1, 0 to 1 and 0 to 1.
    const auto from = std::make_shared<float>();
    StartProgress(
        std::move(set), [=](int run) { *from = run == 0 ? start + firstOffset : start; }, [from] { return *from; },
        [end] { return end; }, count, duration);
}

void TweenProgressHelper::StartProgress(Setter set, std::function<void(int)> setStep, Getter start, Getter end,
                                        int count, float duration) {
    StopProgress();
    StartRoutine(Run(std::move(set), std::move(setStep), std::move(start), std::move(end), count, duration));
}

void TweenProgressHelper::StopProgress() {
    // The routine goes first, so nothing is waiting on the tween when it is killed and no further
    // run begins.
    StopAllRoutines();
    if (_tween) _tween->Kill();
}

Engine::Routine TweenProgressHelper::Run(Setter set, std::function<void(int)> setStep, Getter start, Getter end,
                                         int count, float duration) {
    const auto isDone = [this] { return _tween->IsDone(); };
    for (int run = 0; run < count; ++run) {
        setStep(run);
        // The end is asked for twice in a run that moves, so the getters must give the same answer
        // when called again. Changes of state belong in `setStep`, which is called once a run.
        if (start() == end()) {
            set(start());
            continue;
        }
        _tween = Engine::TweenTo(this, start, set, end(), {duration});
        co_await Engine::Until(isDone);
    }
    // Reached after the last run, and also at once when the count is zero or less.
    OnFinishEvent();
}

void UIExpBar::OnCreate() {
    _progress = Framework::GameObjectExtension::GetOrAddComponent<TweenProgressHelper>(Object());
    _progress->OnFinishEvent.Add(this, [this] { OnFinishEvent(); });
}

void UIExpBar::SetLv(int level) {
    _lv = level;
    UISafeSet::SetText(_lvText, _isTopLevel ? Framework::ScriptLocalization::Translated("MAX") : std::to_string(level));
}

void UIExpBar::SetValue(int level, float current, float max, bool isTopLevel) {
    // Set before SetLv, which chooses between the number and "MAX" by it. LevelUp leaves the flag
    // as it was.
    _isTopLevel = isTopLevel;
    _startLv = level;
    SetLv(level);
    UISafeSet::SetText(_expText, Foundation::Format("{0}", current));
    UISafeSet::SetText(_maxText, Foundation::Format("{0}", max));
    UISafeSet::SetParentActive(_maxText, max > 0);  // else there is nothing left to reach
    if (_slider) _slider->SetValue(max > 0 ? current / max : 1);
}

// From level 3 to 5 with 20 held, a gain of 150 and the maxima 50, 80 and 100, the three steps run
// 20 to 50, 0 to 80 and 0 to 40. The gain left at their beginnings is 150, 120 and 40.
void UIExpBar::LevelUp(int startLevel, int endLevel, float current, float gain, std::vector<float> maxima) {
    _maxima = std::move(maxima);
    _remainExp = gain;
    _startExp = current;
    _startLv = startLevel;
    _usedExp = 0;
    if (!_progress) return;
    _progress->StartProgress([this](float exp) { ShowExp(exp); }, [this](int step) { BeginStep(step); },
                             [this] { return _startExp; }, [this] { return EndOfStep(); }, endLevel - startLevel + 1,
                             _duration);
}

void UIExpBar::Stop() {
    if (_progress) _progress->StopProgress();
}

void UIExpBar::BeginStep(int step) {
    _step = static_cast<size_t>(step);
    if (step > 0) _startExp = 0;
    // Takes off what the previous step used, so it must come before `_usedExp` is set for this
    // one. LevelUp sets that to 0, so the first step loses nothing.
    _remainExp = std::max(_remainExp - _usedExp, 0.0f);
    SetLv(_startLv + step);
    if (_step < _maxima.size()) {
        _usedExp = _maxima[_step] - _startExp;
    } else {
        Framework::DebugLogger::LogError("Argument out of range. Arg:{0}", step);
    }
    // The first step is the level the card already had. From 3 to 5 the event comes with 4 and
    // then 5.
    if (step > 0) OnLevelUpEvent(_lv);
}

float UIExpBar::EndOfStep() {
    if (_step >= _maxima.size()) return 0;
    UISafeSet::SetText(_maxText, Foundation::Format("{0}", _maxima[_step]));
    UISafeSet::SetParentActive(_maxText, _maxima[_step] > 0);
    // A maximum of 0 after the first step makes both ends 0: the step takes no time, and ShowExp
    // draws the bar full.
    return std::min(_startExp + _remainExp, _maxima[_step]);
}

void UIExpBar::ShowExp(float exp) {
    const float max = _step < _maxima.size() ? _maxima[_step] : 1;
    if (_slider) _slider->SetValue(max > 0 ? exp / max : 1);
    // The cast drops the fraction, so 49.9 is shown as 49 until 50 is truly reached.
    UISafeSet::SetText(_expText, static_cast<int32_t>(exp));
}

void UIExpBar::Describe(Engine::Type<UIExpBar>& type) {
    type.Fields(TAVRO_MEMBERS(UIExpBar, _lvText, _expText, _maxText, _slider, _duration));
}

void UIExpBarSliderEffect::OnUpdate() {
    if (!_slider || !_effectPlayer) return;
    const float value = _slider->Value();
    // The exchange stores the new value and returns the one from the last frame, so the effect
    // goes off in the first frame without a change.
    _effectPlayer->SetEnabled(std::exchange(_lastValue, value) != value);
}

void UIExpBarSliderEffect::Describe(Engine::Type<UIExpBarSliderEffect>& type) {
    type.Fields(TAVRO_MEMBERS(UIExpBarSliderEffect, _slider, _effectPlayer));
}

}  // namespace Tavro::Gameplay::Halvane
