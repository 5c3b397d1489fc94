/*
 * Plays the rank-up show from the stage and scores that the checker left in the settings. The
 * parts are hidden first, then filled in. The entrance, score and cards run on delays added up
 * from tween lengths; after them a chain of routines brings in the daily, grid, quest and ticket
 * rewards, each waiting for the one before. A stage without new cards skips that chain. Both
 * courses end in OnAnimationFinished, which lets the player close the show. What was loaded and
 * whether the list was scrolled are kept in flags for the later steps.
 */
#include "screens/ranks/rank_up_show.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "battle/screens/cards/ui_card.h"
#include "engine/canvas/canvas_group.h"
#include "engine/canvas/layout_group.h"
#include "engine/input/input.h"
#include "engine/render/render_system.h"
#include "engine/store/settings_store.h"
#include "flow/tables/attribute_data_loader.h"
#include "foundation/text.h"
#include "framework/delay_do_helper.h"
#include "framework/script_localization.h"
#include "screens/collection/sort_card_helper.h"
#include "screens/ranks/rank_intro.h"
#include "screens/ranks/rank_up_checker.h"
#include "screens/title_bar/rank_icons.h"
#include "services/agents/misc_data_agent.h"
#include "simulation/catalogue/event_rewards.h"
#include "tables/battle_rows.h"
#include "ui/cards/battle_card.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {
namespace {

using Core::AttributeDataSystem::AttributeDataLoader;
using Engine::TweenAnimation;

// The object must carry a Text beside its LocalisedText.
Engine::Text& TextOf(const Engine::LocalisedText& localised) { return *localised.Object().Get<Engine::Text>(); }

void FillIn(const Engine::LocalisedText& localised, int32_t number) {
    // Starts from the term's text rather than the one on show, so a label can be filled in again
    // with another number.
    TextOf(localised).SetContent(Foundation::Format(Framework::ScriptLocalization::Get(localised.Term()), number));
}

void RestartTweens(const std::string& id) {
    for (TweenAnimation* tween : TweenAnimation::Find(id))
        tween->DoRestart(/*fromHere=*/false);
}

void RestartTween(const Engine::SceneObject& object) {
    if (auto* tween = object.Get<TweenAnimation>()) tween->DoRestart(/*fromHere=*/false);
}

float TweenLength(const Engine::SceneObject& object) {
    const auto* tween = object.Get<TweenAnimation>();
    // An object without a tween counts as 0 seconds, so whoever waits for it goes on at once.
    return tween ? tween->Delay + tween->Duration : 0;
}

/// None when the tables lack the reward, its pack's row of cards or that row's pool.
std::optional<int32_t> GetPackCardQuantity(const HVEventRewardData* reward) {
    constexpr int32_t cardPool = 10;
    const auto* packs = AttributeData::CardPackProbSoParser::Instance();
    const auto* pools = AttributeData::CardPoolProbSoParser::Instance();
    if (!reward || !packs || !pools) return std::nullopt;
    // The way runs from the reward's RewardArg to the pack's group, from there to the row of the
    // card pool type, and through its RewardID to the pool that holds the quantity.
    const auto* cards = packs->TryGetData([reward](const auto& row) {
        return row.GroupID == reward->RewardArg && static_cast<int32_t>(row.RewardType) == cardPool;
    });
    const auto* pool = cards ? pools->TryGetData(cards->RewardID) : nullptr;
    return pool ? std::optional(pool->CardQuantity) : std::nullopt;
}

/// The height in the world of its lower edge.
float GetBottom(const Engine::Component& item) { return Engine::Rectangle::Of(item.Object()).WorldCorners()[0].y; }

/// Lets the row of the icon place its parts again, and waits until it has.
Engine::Routine OpenLayout(Engine::Ref<Engine::CanvasImage> icon) {
    if (auto* layout = icon->Object().Parent()->Get<Engine::LayoutGroup>()) layout->SetEnabled(true);
    co_await Engine::EndOfFrame();
    co_await Engine::EndOfFrame();
}

/// Switches it on, and slides it to its place from a screen's width to the left.
void DoMoveObject(Engine::Graphic& target, float seconds) {
    Engine::SceneObject& object = target.Object();
    const Engine::Vec3 end = object.LocalPosition();  // which stays true while the list scrolls
    // The end must be read before this shift, or the slide would finish off to the left.
    object.SetPosition(object.Position() - Engine::Vec3(Engine::RenderSystem::Current().Size().x, 0, 0));
    target.SetEnabled(true);
    // HideUI switches off the children of the ticket tip; here they come back with their parent.
    for (const auto& child : object.Children())
        child->SetActive(true);
    Engine::TweenLocalPosition(object, end, {seconds, Engine::Ease::CubicOut});
}

}  // namespace

void UIRankUpHelper::OnStart() {
    HideUI();
    if (!_waitForTest) return StartRankUp();
    // SetTestCards reads this table.
    if (!AttributeData::MonsterCardSoParser::IsLoaded()) AttributeDataLoader::Load({"MonsterCardSoParser"}, {});
    UISafeSet::SetActive(_testUI, true);
}

void UIRankUpHelper::HideUI() {
    UISafeSet::SetActive(_scrollBar, false);
    _rankIcon->SetEnabled(false);
    // Titles are made transparent rather than inactive, so they keep their place in the layout
    // until their tweens run.
    for (const auto* title :
         {_cardTitle.Get(), _dailyTitle.Get(), _gridTitle.Get(), _questTitle.Get(), _ticketTitle->Object().Parent()}) {
        if (auto* fade = title->Get<Engine::CanvasGroup>()) fade->SetAlpha(0);
    }
    // Here the graphic alone is disabled. The object stays active, which the daily steps rely on
    // when they test whether a pack is active.
    for (const auto& pack : _dailyPackList)
        pack->PackIconImage->SetEnabled(false);
    for (const auto& tip : _dailyLocalizeList)
        TextOf(*tip).SetEnabled(false);
    for (const auto& icon : {_gridPack->PackIconImage, _questIcon, _ticketIcon})
        icon->SetEnabled(false);
    for (const auto& tip : {_gridLocalize, _questLocalize, _ticketLocalize})
        TextOf(*tip).SetEnabled(false);
    for (const auto& child : _ticketLocalize->Object().Children())
        child->SetActive(false);
    _closeButton->SetActive(false);
    // The mask stays up for the whole run; OnAnimationFinished swaps it for the close button.
    _maskButton->SetActive(true);
}

void UIRankUpHelper::StartRankUp() {
    const auto& store = Engine::SettingsStore::Current();
    const int32_t stage = store.GetInt(UIRankUpChecker::RankStageKey, -1);
    // The default of -1 marks a stage that was never stored, and then nothing is played.
    if (stage < 0) return;
    const int32_t oldScore = store.GetInt(UIRankUpChecker::OldRankScoreKey);
    const int32_t newScore = store.GetInt(UIRankUpChecker::NewRankScoreKey);
    UISafeSet::SetText(_rankNumberText, stage);
    UISafeSet::SetText(_rankScoreText, newScore);
    _waitForTest ? SetTestCards(stage) : SetUnlockCards(stage);
    // The show opens on the icon of the stage before: for stage 5 it is 4's, until the delay below
    // swaps it.
    SetRankIcon(stage - 1);
    SetOtherReward(stage);

    After(_changeIconSecs, [this, stage] { SetRankIcon(stage); });
    // Counts from the old score to the new one: from 1000 to 1040, the halfway point shows 1020.
    Engine::StartTween(this, {_scoreDuration}, [this, oldScore, newScore](float ratio) {
        UISafeSet::SetText(_scoreMainText, Foundation::Format("{0:F0}", std::lerp(oldScore, newScore, ratio)));
    });
    _animator->SetTrigger(_forwardTrigger);
    const float entrance = _goInMotion->Length;
    // The list was filled by the card step above, so this test must stay after it. Without cards
    // the score tween plays and the show ends, with no reward sections.
    if (!_cardList.Items().empty()) return ScheduleUnlocks(entrance);
    After(entrance, [this] { RestartTweens(_scoreTweenID); });
    After(entrance + _rankScoreTween->Duration, [this] { OnAnimationFinished(); });
}

// ---- What it shows

void UIRankUpHelper::SetUnlockCards(int32_t stage) { ShowCards(CardsUnlockedAt(stage)); }

void UIRankUpHelper::SetTestCards(int32_t stage) {
    const auto* table = AttributeData::MonsterCardSoParser::Instance();
    if (!table) return;
    Cards cards;
    for (const auto& row : table->Data()) {
        // Takes the level 1 row of each card, so that a card with a row per level is not listed
        // several times.
        if (row.CardLv != 1 || row.RankStage != stage || !row.IsShowData) continue;
        cards.push_back(std::make_shared<BattleCard>(row.CardId, row.Cost, static_cast<HVRarity>(row.Rarity),
                                                     static_cast<HVUnitType>(row.CardType), 1));
        cards.back()->IconID = row.IconId;
    }
    SortCardHelper::SortCard(SortType::Rarity, cards);
    ShowCards(std::move(cards));
}

void UIRankUpHelper::ShowCards(Cards cards) {
    // Without a group the list stays empty, which keeps StartRankUp away from ScheduleUnlocks,
    // where the group is used unchecked.
    if (!_unlockCardGroup) return;
    _cardList.Bind(*_unlockCardGroup,
                   [](UICardUnit& unit, const std::shared_ptr<BattleCard>& card) { UICard::Of(unit).Show(card); });
    _cardList.Show(std::move(cards));
}

void UIRankUpHelper::SetRankIcon(int32_t stage) { LoadRankIcon(stage, _rankIcon); }

void UIRankUpHelper::SetOtherReward(int32_t stage) {
    _hasDaily = _hasGrid = false;
    for (size_t i = 0; i < std::min(_dailyPackList.size(), _dailyLocalizeList.size()); ++i) {
        // The |= calls the loader for every pack; a short-circuiting || would stop loading after
        // the first success. Steps count from 1, so pack 0 shows step 1.
        _hasDaily |= LoadRewardPack(*_dailyPackList[i], *_dailyLocalizeList[i], stage, HVEventRewardType::DailyReward,
                                    static_cast<int32_t>(i) + 1);
    }
    _hasGrid = LoadRewardPack(*_gridPack, *_gridLocalize, stage, HVEventRewardType::GridReward, 1);
    _dailyTitle->SetActive(_hasDaily);
    _gridTitle->SetActive(_hasGrid);
    FillIn(*_ticketTitle, stage);
}

bool UIRankUpHelper::LoadRewardPack(UIPackUnit& unit, Engine::LocalisedText& tip, int32_t stage, HVEventRewardType type,
                                    int32_t subId) {
    const auto rewardAt = [&](int32_t rank) {
        // Stages below 2 have no earlier stage to compare with, so their packs stay hidden.
        return stage < 2 ? nullptr : HVEventRewardDataMgr::TryGetRewardData(rank, type, subId, /*isStrictMode=*/true);
    };
    const HVEventRewardData* reward = rewardAt(stage);
    const auto now = GetPackCardQuantity(reward), before = GetPackCardQuantity(rewardAt(stage - 1));
    // A pack appears when it holds more cards than one stage earlier: with 5 now and 3 before, the
    // tip says 2. An unknown quantity on either side hides it.
    const bool hasGrown = now && before && *now > *before;
    // The parent is switched, and the reward steps later pass over packs that are not active.
    unit.Object().Parent()->SetActive(hasGrown);
    if (!hasGrown) return false;
    FillIn(tip, *now - *before);
    if (const auto* row = AttributeData::EventRewardSoParser::Instance()->TryGetData(reward->ID))
        unit.PackNameKey = row->Name;
    LoadPack(reward->RewardArg, &unit);
    return true;
}

// ---- Its course

void UIRankUpHelper::After(float seconds, std::function<void()> action) {
    Framework::DelayDoHelper::DelayDoAction({this, std::move(action)}, seconds);
}

void UIRankUpHelper::ScheduleUnlocks(float at) {
    // All delays are set now and count from this moment, so the offset grows by the length of each
    // step. With an entrance of 1 s, an icon tween of 0.5, a title tween of 0.4 and a card title
    // of 0.3, the moves start at 1, the score at 1.5, the card title at 1.9 and the first card at
    // 2.2.
    After(at, [this] { RestartTweens(_moveTweenID); });
    at += _rankIconTween->Duration;
    After(at, [this] {
        RestartTweens(_scoreTweenID);
        RestartTweens(_titleTweenID);
    });
    at += _showTitleTween->Duration;
    After(at, [this] { RestartTween(*_cardTitle); });
    at += TweenLength(*_cardTitle);

    const auto* grid = _unlockCardGroup->Object().Get<Engine::GridLayout>();
    // At least 1, as RevealDelay divides by it.
    const int columns = std::max(1, grid ? grid->ColumnCount() : 1);
    float cardAt = at;
    int index = 0;
    for (const Engine::Ref<UICardUnit> unit : _unlockCardGroup->CardList()) {
        cardAt = at + RevealDelay(index, columns);
        // The unit is captured by its reference and tested when the delay ends, since it may be
        // gone by then.
        After(cardAt, [unit] {
            if (unit) RestartTween(unit->Object());
        });
        ++index;
    }
    // The rewards start together with the last card's tween, not after it.
    After(cardAt, [this] { StartRoutine(StartDailyReward()); });
}

Engine::Routine UIRankUpHelper::StartDailyReward() {
    if (_hasDaily) {
        // A hidden pack has no place in the list.
        const auto last = std::find_if(_dailyPackList.rbegin(), _dailyPackList.rend(),
                                       [](const auto& pack) { return pack->Object().IsActive(); });
        // Scrolling to the last active pack brings the whole section into view. There is one,
        // because _hasDaily is set when at least one pack was loaded.
        co_await OpenSection(_dailyTitle, last->Get());
        co_await AnimationDailyReward();
    }
    co_await StartGridReward();
}

Engine::Routine UIRankUpHelper::AnimationDailyReward() {
    for (size_t i = 0; i < std::min(_dailyPackList.size(), _dailyLocalizeList.size()); ++i) {
        if (_dailyPackList[i]->Object().IsActive())
            co_await RewardEnter(_dailyPackList[i]->PackIconImage, _dailyLocalizeList[i]);
    }
}

Engine::Routine UIRankUpHelper::StartGridReward() {
    if (_hasGrid) {
        co_await OpenSection(_gridTitle, _gridPack.Get());
        co_await RewardEnter(_gridPack->PackIconImage, _gridLocalize);
    }
    co_await StartQuestAndTicketReward();
}

Engine::Routine UIRankUpHelper::StartQuestAndTicketReward() {
    // Quest and ticket rewards have no flag: they are shown at every stage that gets this far.
    co_await OpenSection(_questTitle, _questIcon.Get());
    co_await RewardEnter(_questIcon, _questLocalize);
    co_await OpenSection(_ticketTitle->Object().Parent(), _ticketIcon.Get());
    co_await RewardEnter(_ticketIcon, _ticketLocalize);
    UISafeSet::SetActive(_scrollBar, true);
    OnAnimationFinished();
    // If AutoScrollUp never moved the list, the cards are still in view. Otherwise the position
    // runs from 0, the bottom, to 1, the top.
    if (!_hasScrolled) co_return;
    // The new cards are what matters most: the list comes to rest at them.
    Engine::StartTween(this, {.Seconds = 0.5f, .Curve = Engine::Ease::CubicInOut, .Delay = 0.6f},
                       [this](float ratio) { _scrollView->SetVerticalPosition(ratio); });
}

Engine::Routine UIRankUpHelper::OpenSection(Engine::Ref<Engine::SceneObject> title,
                                            Engine::Ref<Engine::Component> last) {
    // The scroll must end before the title's tween starts; when the item is already in view the
    // wait is 0 seconds.
    co_await Engine::Seconds(AutoScrollUp(*last));
    RestartTween(*title);
    co_await Engine::Seconds(TweenLength(*title));
}

Engine::Routine UIRankUpHelper::RewardEnter(Engine::Ref<Engine::CanvasImage> icon,
                                            Engine::Ref<Engine::LocalisedText> tip) {
    // While enabled, the layout could put the icon and tip back in their places in the middle of a
    // slide. It is switched on again after both slides, which take twice _rewardDuration.
    if (auto* layout = icon->Object().Parent()->Get<Engine::LayoutGroup>()) layout->SetEnabled(false);
    DoMoveObject(*icon, _rewardDuration);
    co_await Engine::Seconds(_rewardDuration);
    DoMoveObject(TextOf(*tip), _rewardDuration);
    co_await Engine::Seconds(_rewardDuration);
    co_await OpenLayout(icon);
}

float UIRankUpHelper::AutoScrollUp(const Engine::Component& item) {
    // Heights grow upwards, so a positive value is how far the item reaches below the viewport.
    // With edges at -300 and -450 the content rises by 150; an item ending at -200 gives -100 and
    // nothing moves.
    const float hidden = GetBottom(_scrollView->Viewport()) - GetBottom(item);
    if (hidden <= 0) return 0;
    _hasScrolled = true;
    Engine::SceneObject& content = _scrollView->Content()->Object();
    Engine::TweenPosition(content, content.Position() + Engine::Vec3(0, hidden, 0), {_autoScrollDuration});
    // The caller waits for this time, as the tween runs on its own.
    return _autoScrollDuration;
}

void UIRankUpHelper::OnAnimationFinished() {
    _closeButton->SetActive(true);
    _maskButton->SetActive(false);
    HVMiscDataAgent::Instance().SendReqReadRankStageMax();
}

// ---- For authors

void UIRankUpHelper::TestStart(const std::string& stageText) {
    UISafeSet::SetActive(_testUI, false);
    int32_t stage = 0;
    Foundation::ParseNumber(stageText, stage);
    // StartRankUp reads its input from the settings, so the test writes it there first.
    Engine::SettingsStore::Current().SetInt(UIRankUpChecker::RankStageKey, stage);
    const auto play = [this, stage] {
        const auto* ranks = AttributeData::RankSettingSoParser::Instance();
        // A stage without a row keeps the scores already stored, and the show still plays.
        if (const auto* rank = ranks ? ranks->TryGetData(stage) : nullptr) {
            Engine::SettingsStore::Current().SetInt(UIRankUpChecker::OldRankScoreKey, rank->RankMin);
            // The gap of 40 gives the counter something to run through, such as 1000 to 1040.
            Engine::SettingsStore::Current().SetInt(UIRankUpChecker::NewRankScoreKey, rank->RankMin + 40);
        }
        StartRankUp();
    };
    // The show starts from the callback, because it needs the rank table for its scores.
    AttributeDataLoader::Load({"RankSettingSoParser", "ParameterSoParser"}, {this, play});
}

void UIRankUpHelper::OnUpdate() {
    // Plays the reward sections by themselves, without the entrance or the cards.
    if (_waitForTest && Engine::Input::Current().WentDown(Engine::Key::S)) StartRoutine(StartDailyReward());
}

float UIRankUpHelper::RevealDelay(int index, int columns) const {
    // Cards appear along each row, and each row starts _rowDelay after the one above. With 4
    // columns, a row delay of 0.3 and a card delay of 0.1, index 6 is row 1, column 2, and waits
    // 0.3 + 0.2 = 0.5 s.
    return static_cast<float>(index / columns) * _rowDelay + static_cast<float>(index % columns) * _cardDelay;
}

void UIRankUpHelper::Describe(Engine::Type<UIRankUpHelper>& type) {
    using Self = UIRankUpHelper;
    type.Fields(TAVRO_MEMBERS(Self, _waitForTest, _testUI));
    // Required members are used above without a null check, so a field that comes to be used that
    // way belongs in such a list.
    type.Required(TAVRO_MEMBERS(Self, _animator, _goInMotion));
    type.Fields(TAVRO_MEMBERS(Self, _goOutMotion, _forwardTrigger, _backwardTrigger, _scoreMainText, _scoreDuration));
    type.Required(TAVRO_MEMBERS(Self, _rankIcon, _rankIconTween, _rankScoreTween, _showTitleTween));
    type.Fields(TAVRO_MEMBERS(Self, _changeIconSecs, _moveTweenID, _scoreTweenID, _titleTweenID, _rankNumberText,
                              _rankScoreText, _cardDelay, _rowDelay, _unlockCardGroup, _scrollBar, _rewardDuration,
                              _autoScrollDuration, _dailyPackList, _dailyLocalizeList));
    type.Required(TAVRO_MEMBERS(Self, _scrollView, _cardTitle, _dailyTitle, _gridTitle, _gridPack, _gridLocalize,
                                _questTitle, _questIcon, _questLocalize, _ticketTitle, _ticketIcon, _ticketLocalize,
                                _closeButton, _maskButton));
    type.Operation("TestStart", &Self::TestStart);
}

}  // namespace Tavro::Gameplay::Halvane
