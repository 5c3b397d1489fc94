#pragma once

#include <memory>
#include <string>
#include <vector>

#include "battle/screens/cards/ui_card_unit.h"
#include "engine/animation/animation_clip.h"
#include "engine/animation/animator.h"
#include "engine/animation/tween_animation.h"
#include "engine/canvas/canvas_image.h"
#include "engine/canvas/localised_text.h"
#include "engine/canvas/scroll_view.h"
#include "engine/canvas/text.h"
#include "screens/shop/pack_unit.h"
#include "ui/lists/list_binder.h"

namespace Tavro::Gameplay::Halvane {

class BattleCard;

/// Plays a rise in rank: the badge changes and the score counts, the stage's cards turn up, and its rewards slide in
/// one after the other. Only then can it be closed, and the server learns that the stage was seen.
class UIRankUpHelper : public Engine::Component {
public:
    /// With the stage and the scores that the check has stored.
    void StartRankUp();
    /// Fills in the rewards. Of the packs, only those are shown that hold more cards than a stage before.
    void SetOtherReward(int32_t stage);
    /// For authors: plays the stage with that number.
    void TestStart(const std::string& stageText);

    /// After the first card, in a grid of so many columns.
    float RevealDelay(int index, int columns) const;

    static void Describe(Engine::Type<UIRankUpHelper>& type);

private:
    using Cards = std::vector<std::shared_ptr<BattleCard>>;

    void OnStart() override;
    void OnUpdate() override;
    void HideUI();
    void SetUnlockCards(int32_t stage);
    /// Straight from the table of monster cards.
    void SetTestCards(int32_t stage);
    void ShowCards(Cards cards);
    void SetRankIcon(int32_t stage);
    bool LoadRewardPack(UIPackUnit& unit, Engine::LocalisedText& tip, int32_t stage, HVEventRewardType type,
                        int32_t subId);

    void After(float seconds, std::function<void()> action);
    void ScheduleUnlocks(float at);
    void OnAnimationFinished();

    // The rewards' stages; each leads to the next.
    Engine::Routine StartDailyReward();
    Engine::Routine AnimationDailyReward();
    Engine::Routine StartGridReward();
    Engine::Routine StartQuestAndTicketReward();
    /// Scrolls until `last` can be seen, and fades the title in.
    Engine::Routine OpenSection(Engine::Ref<Engine::SceneObject> title, Engine::Ref<Engine::Component> last);
    Engine::Routine RewardEnter(Engine::Ref<Engine::CanvasImage> icon, Engine::Ref<Engine::LocalisedText> tip);
    /// The seconds that it takes.
    float AutoScrollUp(const Engine::Component& item);

    bool _waitForTest = false;
    Engine::Ref<Engine::SceneObject> _testUI;

    Engine::Ref<Engine::Animator> _animator;
    Engine::Asset<Engine::AnimationClip> _goInMotion, _goOutMotion;
    std::string _forwardTrigger = "GoIn", _backwardTrigger = "GoOut";
    Engine::Ref<Engine::Text> _scoreMainText;
    float _scoreDuration = 1;
    Engine::Ref<Engine::CanvasImage> _rankIcon;
    float _changeIconSecs = 1;
    /// Each gives the length of a step, in which all tweens with that step's id play.
    Engine::Ref<Engine::TweenAnimation> _rankIconTween, _rankScoreTween, _showTitleTween;
    std::string _moveTweenID = "ShowRankBadgeMove", _scoreTweenID = "ShowRankScore", _titleTweenID = "ShowUnlockTitle";
    Engine::Ref<Engine::Text> _rankNumberText, _rankScoreText;

    float _cardDelay = 0.1f, _rowDelay = 0.2f;
    Engine::Ref<UICardGroup> _unlockCardGroup;

    float _rewardDuration = 0.5f, _autoScrollDuration = 0.2f;
    Engine::Ref<Engine::ScrollView> _scrollView;
    Engine::Ref<Engine::SceneObject> _scrollBar;
    /// Each has a canvas group and a tween that fades it in, and so has the parent of the ticket's title.
    Engine::Ref<Engine::SceneObject> _cardTitle, _dailyTitle, _gridTitle, _questTitle;
    std::vector<Engine::Ref<UIPackUnit>> _dailyPackList;
    std::vector<Engine::Ref<Engine::LocalisedText>> _dailyLocalizeList;
    Engine::Ref<UIPackUnit> _gridPack;
    Engine::Ref<Engine::CanvasImage> _questIcon, _ticketIcon;
    Engine::Ref<Engine::LocalisedText> _gridLocalize, _questLocalize, _ticketTitle, _ticketLocalize;
    Engine::Ref<Engine::SceneObject> _closeButton, _maskButton;

    ListBinder<UICardUnit, std::shared_ptr<BattleCard>> _cardList;
    bool _hasDaily = false, _hasGrid = false, _hasScrolled = false;
};

}  // namespace Tavro::Gameplay::Halvane
