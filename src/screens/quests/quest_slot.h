#pragma once

#include <optional>

#include "engine/animation/tween.h"
#include "engine/core/component.h"
#include "foundation/date_time.h"
#include "foundation/event.h"
#include "foundation/message_manager.h"
#include "screens/rewards/reward_icon.h"
#include "services/agents/quest_agent.h"
#include "tables/activity_rows.h"
#include "ui/buttons/ui_button.h"

namespace Tavro::Engine {

class CanvasGroup;
class CanvasImage;
class LocalisedText;
class Rectangle;
class SceneObject;
class Text;
class TweenAnimation;

}  // namespace Tavro::Engine

namespace Tavro::Gameplay::Halvane {

/// Whether a quest waits to be claimed.
inline constexpr MessageSystem::Message<bool> QuestRedDot{"QuestRedDot"};

/// A slot of the quest list: a quest, or the countdown to the next one.
class UIQuestListItem : public Engine::Component {
public:
    using Callback = Foundation::Handler<void()>;

    /// With the quest's id.
    Foundation::Event<int32_t> OnClickGetReward, OnClickChangeBtn;
    Foundation::Event<> OnClickBuyBtn;

    bool HasQuest() const { return _infoData && _attrData; }
    bool IsComplete() const { return HasQuest() && _infoData->QuestProgress >= _attrData->Requirement; }
    bool IsRewardReceived() const { return _infoData && _infoData->IsRead != 0; }
    int32_t QuestId() const { return _infoData ? _infoData->QuestId : 0; }
    const AttributeData::QuestAttrData* Row() const { return _attrData; }
    Engine::Rectangle& Place() const;

    /// None makes it the empty slot.
    void ResetQuest(HVQuestAgent::Quest quest, float left);
    void SetProgress(int32_t progress);
    /// Whether its reward can be had now, once it is complete.
    void SetCanClaim(bool canClaim);
    /// For the empty slot: whether no further quest comes before one is finished.
    void SetIsBeyondLimit(bool isBeyond);
    void FlushChangeQuestBtnByTime(bool canChange);
    void FetchNextQuestTime();

    // Each calls back once, at its end; a later one takes the place of a callback that is still waiting.
    void PlayRenewal(Callback callback);
    void PlayGettingReward(float seconds, Callback callback);
    void PlayAppearing(float startY, float endY, float seconds, Callback callback = nullptr);
    void PlayShifting(float endY, float seconds, Callback callback = nullptr);

    static void Describe(Engine::Type<UIQuestListItem>& type);

private:
    void OnCreate() override;
    void OnStart() override;
    void OnUpdate() override;
    void FlushQuestAndProgress();
    void FlushProgress();
    void SetChildrenActive(bool hasQuest, bool isComplete);
    void UpdateCountDown();
    void Move(int axis, float to, float seconds, Callback callback);
    Engine::CanvasGroup& Group() const;

    Engine::Ref<Engine::LocalisedText> Title;
    Engine::Ref<Engine::SceneObject> FlushQuestObj, MissionFlag, LineObj, Rewards, ProgressBarObj, CompleteFlag,
        BuyQuestObj, FullTip;
    Engine::Ref<Core::UI::UIButton> FlushQuestBtn, GetRewardBtn, BuyQuestBtn;
    Engine::Ref<Engine::CanvasImage> FlushQuestBtnImage, ProgressBar, KindImage;
    Engine::Ref<UIRewardIcon> Reward1, Reward2;
    Engine::Ref<Engine::Text> ProgressCurrent, ProgressTotal, NewQuestCountDown;
    Engine::Ref<Engine::TweenAnimation> RenewalAnimation;

    HVQuestAgent::Quest _infoData;
    const AttributeData::QuestAttrData* _attrData = nullptr;
    bool _canClaim = true;
    Foundation::DateTime _targetTime;  // on the device's clock
    std::optional<int64_t> _secondCache;
    Callback _callback;
    std::array<Engine::TweenHandle, 2> _moves;  // along each axis
};

/// Shows while a quest waits to be claimed.
class UIQuestRedDot : public Engine::Component {
public:
    static void Describe(Engine::Type<UIQuestRedDot>& type);

private:
    void OnCreate() override;

    Engine::Ref<Engine::SceneObject> _redDot;
};

}  // namespace Tavro::Gameplay::Halvane
