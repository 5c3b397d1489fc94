#pragma once

#include <vector>

#include "ui/popup_modules/simple_modules.h"

namespace Tavro::Engine {

class HorizontalLayout;
class Scrollbar;
class Tween;

}  // namespace Tavro::Engine

namespace Tavro::Gameplay::Core::UI {

/// What one run of a repeated battle has brought.
struct SweepRewardData {
    int32_t Exp = 0, Coin = 0;
    IconList RewardList;
};

/// The widget of one run.
class SweepRewardGroup : public Component {
public:
    Ref<Text> Title, CoinText, ExpText;
    Ref<Engine::HorizontalLayout> RewardLayoutGroup;

    static void Describe(Type<SweepRewardGroup>& type);
};

class IUIPopUpSweepReward {
public:
    virtual ~IUIPopUpSweepReward() = default;
    virtual void SetSweepReward(IconList bonus, std::vector<SweepRewardData> runs) = 0;
};

/// A middle module that reports repeated battles, run after run and icon after icon, and then their bonus.
class UIPopUpSweepReward : public UIPopUpBase, public IUIPopUpSweepReward {
public:
    void SetSweepReward(IconList bonus, std::vector<SweepRewardData> runs) override;
    /// All later steps run faster.
    void Aaccelerate() { _speed = _accelerate; }
    void FinishEffect() { Grow(*_finishedGroup, _unitRewardTweenDuration); }
    void FitBackGround(float width, float, float offset) override {
        SetLayoutWidth(_layoutElement.Get(), width - 2 * offset);
    }
    void ShowSample() override;

    static void Describe(Type<UIPopUpSweepReward>& type);

private:
    void OnEnable() override;
    Routine SetRewardGroup(IconList bonus, std::vector<SweepRewardData> runs);
    Routine SetBonusRewardGroup(IconList bonus);
    Routine SetRewardIcon(Ref<SceneObject> group, IconList icons);
    /// Scrolls to the end, and lets a group grow there.
    Routine Reveal(Ref<SceneObject> group);
    /// Shows it, from nothing to its full size.
    std::shared_ptr<Engine::Tween> Grow(SceneObject& object, float seconds);

    Ref<SweepRewardGroup> _rewardLayoutGroup;  // the template of a run
    Ref<SceneObject> _bonusRewardLayoutGroup, _finishedGroup, _content;
    Ref<LayoutElement> _layoutElement;
    Ref<Engine::Scrollbar> _scrollbar;
    float _speed = 1.5f, _accelerate = 4;  // what all seconds are divided by
    float _unitRewardTweenDuration = 0.5f, _scrollBarTweenDuration = 0.5f, _unitIconTweenDuration = 0.2f;
    Routine _show;
};

}  // namespace Tavro::Gameplay::Core::UI
