/*
 * Plays a report of battles as a chain of routines. SetSweepReward resets the module and keeps the
 * main routine in _show, which starts at once or, if the object is inactive, in OnEnable. For each
 * run it reveals a group and waits while SetRewardIcon adds the icons beside it; then come the
 * bonus group and the finished mark. Durations are divided by _speed when a step begins, so
 * Aaccelerate doesn't shorten a step that is already running.
 */
#include "ui/popup_modules/ui_pop_up_sweep_reward.h"

#include "engine/animation/tween.h"
#include "engine/canvas/layout_group.h"
#include "engine/canvas/scrollbar.h"
#include "engine/canvas/text.h"
#include "foundation/format.h"
#include "framework/script_localization.h"
#include "ui/icons/ui_icon_helper.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Core::UI {

void SweepRewardGroup::Describe(Type<SweepRewardGroup>& type) {
    type.Fields(TAVRO_MEMBERS(SweepRewardGroup, Title, RewardLayoutGroup, CoinText, ExpText));
}

void UIPopUpSweepReward::SetSweepReward(IconList bonus, std::vector<SweepRewardData> runs) {
    // The earlier report has to stop first, or it would go on adding groups to the container that
    // is cleared next.
    StopAllRoutines();
    UIIconHelper::ClearIconContainer(*_content);
    _finishedGroup->SetActive(false);
    _show = SetRewardGroup(std::move(bonus), std::move(runs));
    if (Object().IsActive()) StartRoutine(_show);
}

void UIPopUpSweepReward::ShowSample() {
    SetSweepReward({SampleIcon("diamond_small", 5)},
                   {{10, 40, {SampleIcon("card", 1), SampleIcon("money", 9)}}, {12, 35, {}}});
}

void UIPopUpSweepReward::OnEnable() {
    if (_show && !_show.IsDone()) StartRoutine(_show);  // on its way into the page it is inactive for a moment
}

// The lists are taken by value, because the routine goes on after its caller has returned and
// references could dangle.
Routine UIPopUpSweepReward::SetRewardGroup(IconList bonus, std::vector<SweepRewardData> runs) {
    for (size_t i = 0; i < runs.size(); ++i) {
        const Ref<SceneObject> object = _rewardLayoutGroup->Object().Clone(_content.Get());
        const auto* group = object->Get<SweepRewardGroup>();
        Halvane::UISafeSet::SetText(group->ExpText, runs[i].Exp);
        Halvane::UISafeSet::SetText(group->CoinText, runs[i].Coin);
        Halvane::UISafeSet::SetText(group->Title,
                                    Foundation::Format(Framework::ScriptLocalization::Get("第{0}戰"), i + 1));
        co_await Reveal(object);
        StartRoutine(SetRewardIcon(&object->Get<SweepRewardGroup>()->RewardLayoutGroup->Object(), runs[i].RewardList));
        // Waits for one icon more than there are: two icons take 0.2 * 3 / 1.5 = 0.4 seconds. With
        // no icons, that one share is the time in which the text grows.
        co_await Engine::Seconds(_unitIconTweenDuration * static_cast<float>(runs[i].RewardList.size() + 1) / _speed);
    }
    co_await SetBonusRewardGroup(bonus);
}

Routine UIPopUpSweepReward::SetBonusRewardGroup(IconList bonus) {
    const Ref<SceneObject> object = _bonusRewardLayoutGroup->Clone(_content.Get());
    co_await Reveal(object);
    const auto* group = object->Get<SweepRewardGroup>();
    // A bonus template without a SweepRewardGroup takes the icons itself.
    StartRoutine(SetRewardIcon(group ? &group->RewardLayoutGroup->Object() : object.Get(), bonus));
    co_await Engine::Seconds((_unitRewardTweenDuration + _unitIconTweenDuration * static_cast<float>(bonus.size())) /
                             _speed);
    FinishEffect();
}

Routine UIPopUpSweepReward::Reveal(Ref<SceneObject> group) {
    using Engine::Scrollbar;
    group->SetLocalScale(Vec3(0));
    group->SetActive(true);
    // For this frame the group is active at scale 0, so it is in the content before the scrolling
    // begins, yet can't be seen.
    co_await Engine::NextFrame();
    const auto scroll =
        Engine::TweenTo(*_scrollbar, &Scrollbar::Value, &Scrollbar::SetValue, 0, {_scrollBarTweenDuration / _speed});
    co_await scroll;
    // Waiting for the growth too means that the caller adds icons only to a group of full size.
    co_await Grow(*group, _unitRewardTweenDuration);
}

Routine UIPopUpSweepReward::SetRewardIcon(Ref<SceneObject> group, IconList icons) {
    const auto place = [this, group](const std::shared_ptr<IconInfoData>&, UIIcon& icon) {
        icon.SetParent(group.Get());
        Grow(icon.Object(), _unitIconTweenDuration);
    };
    for (const auto& icon : icons) {
        // The load isn't awaited, so a slow icon doesn't hold up the next one.
        UIIconHelper::LoadIconAsync(icon, {group.Get(), place}, ModuleIconSize);
        co_await Engine::Seconds(_unitIconTweenDuration / _speed);
    }
    // A run without rewards shows the text on the group itself, if there is one.
    if (auto* nothing = icons.empty() ? group->Get<Text>() : nullptr) {
        nothing->SetEnabled(true);
        Grow(*group, _unitIconTweenDuration);
    }
}

Engine::TweenHandle UIPopUpSweepReward::Grow(SceneObject& object, float seconds) {
    // The scale goes to 0 before the activation, so the object doesn't flash up at full size.
    object.SetLocalScale(Vec3(0));
    object.SetActive(true);
    return Engine::TweenLocalScale(object, Vec3(1), {seconds / _speed});
}

void UIPopUpSweepReward::Describe(Type<UIPopUpSweepReward>& type) {
    using Self = UIPopUpSweepReward;
    type.Inherit<UIPopUpBase>();
    type.Required(TAVRO_MEMBERS(Self, _rewardLayoutGroup, _bonusRewardLayoutGroup, _finishedGroup, _content));
    type.Fields(TAVRO_MEMBERS(Self, _layoutElement));
    type.Required(TAVRO_MEMBERS(Self, _scrollbar));
    type.Fields(TAVRO_MEMBERS(Self, _speed, _accelerate, _unitRewardTweenDuration, _scrollBarTweenDuration,
                              _unitIconTweenDuration));
    type.Operation("Aaccelerate", &Self::Aaccelerate).Operation("FinishEffect", &Self::FinishEffect);
}

}  // namespace Tavro::Gameplay::Core::UI
