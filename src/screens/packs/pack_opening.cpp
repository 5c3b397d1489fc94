/*
 * Runs the opening of a pack, from the book the player holds to the last light ball tapped. Open
 * resets the state, places a light ball for the rewards and creates the effects; the book's
 * animation states then call the OnBook methods in turn. Tapping a ball shuts off further taps,
 * its arrival broadcasts OpenRewardInfo, and the answering CloseRewardInfo either allows the next
 * tap or ends the opening. Skip ends it early from any of these points. The flags _isChanged,
 * _isOpen and _isSkipped carry the progress between the calls.
 */
#include "screens/packs/pack_opening.h"

#include <algorithm>
#include <charconv>
#include <ranges>
#include <utility>

#include "engine/canvas/canvas_group.h"
#include "engine/core/scene_object.h"
#include "engine/core/type_registry.h"
#include "framework/debug_logger.h"
#include "framework/message_cmd.h"
#include "framework/object_extension.h"
#include "screens/packs/pack_effects.h"
#include "screens/rewards/booster_pack_data.h"
#include "simulation/catalogue/catalogue_enums.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

void ArrangeData::Describe(Engine::Type<ArrangeData>& type) {
    type.Fields(TAVRO_MEMBERS(ArrangeData, Count, IndexString));
}

void UIBoosterPack::OnCreate() { MessageSystem::MessageCmd::Lobby_Ready.Broadcast(this); }
void UIBoosterPack::OnDestroy() { MessageSystem::MessageCmd::Ready_Lobby.Broadcast(this); }

void UIBoosterPack::OnStart() {
    _bookButton->OnDownEvent.Add(this, [this](const auto&) { _bookAnimator->SetPress(true); });
    _bookButton->OnExitEvent.Add(this, [this](const auto&) { _bookAnimator->SetPress(false); });
    // A click also clears the press, so the book doesn't stay pressed while it plays its release.
    _bookButton->OnClickEvent.Add(this, [this](const auto&) {
        _bookAnimator->SetPress(false);
        _bookAnimator->TriggerReleaseOnBook();
    });
    MessageSystem::MessageCmd::BoosterPackOpen.AddListener(this, &UIBoosterPack::Open);
    MessageSystem::MessageCmd::CloseRewardInfo.AddListener(this, &UIBoosterPack::OnRewardClosed);
    // Joins the reveal step with this object itself, so the step lasts until IsReady reports that
    // all placed balls were clicked or the rest skipped.
    MessageSystem::MessageCmd::BoosterPackRevealReward.AddListener(
        this, [this](const MessageSystem::ReadyCollector& collect) { collect(this); });
    // The first opening doesn't depend on a BoosterPackOpen broadcast, which could have been sent
    // before the listener above was added.
    Open();
}

// Release has to come first, since Arrange and CreateEffects fill the same list and effects again.
// SetBook has to precede CreateEffects, which attaches the effects to whatever Book() returns.
void UIBoosterPack::Open() {
    Release();
    _isChanged = _isOpen = _isSkipped = false;
    _raycaster->SetTakesHits(false);
    for (const auto& ball : _lightBalls)
        ball->SetActive(false);
    _canvas->SetActive(true);
    _bookAnimator->SetBook(BoosterPackDataHelper::BookOutfitIndex());
    _bookAnimator->SetShowLength(BoosterPackDataHelper::ShowLength());
    Arrange();
    CreateEffects();
    UISafeSet::SetActive(_bookButton, true);
}

void UIBoosterPack::Release() {
    for (SwitchedEffect* effect : {&_hint, &_hintAfterChange, &_hintChange, &_longPress, &_open, &_openAfterChange})
        effect->Destroy();
    // The list is emptied before the balls are released, so nothing that runs during the release
    // can reach them through _clickObjs.
    for (const auto& ball : std::exchange(_clickObjs, {})) {
        if (ball) ball->Release();
    }
    _revealedCount = 0;
}

// Looks up the arrangement whose Count equals the number of rewards. For 3 rewards and "0,2,4",
// reward 0 takes ball 0, reward 1 ball 2 and reward 2 ball 4. If there is none, each reward takes
// the ball of its own index, as far as there are balls.
void UIBoosterPack::Arrange() {
    const size_t count = BoosterPackDataHelper::Rewards().size();
    if (count > _lightBalls.size())
        Framework::DebugLogger::LogError("Reward data count out of range. Count:{0}", count);
    const auto arrangement = std::ranges::find(_arrangeDatas, static_cast<int>(count), &ArrangeData::Count);
    if (arrangement == _arrangeDatas.end()) {
        Framework::DebugLogger::LogError("Arrange data is null. Count:{0}", count);
        for (size_t reward = 0; reward < std::min(count, _lightBalls.size()); ++reward)
            Place(reward, reward);
        return;
    }
    size_t reward = 0;
    for (const auto part : std::views::split(arrangement->IndexString, ',')) {
        // Starts out of range on purpose: from_chars leaves the value untouched when a part is no
        // number, and Place then logs and refuses it. It skips no leading spaces, so "0, 2" fails
        // on its second part. Such a reward gets no ball.
        size_t ball = _lightBalls.size();
        std::from_chars(part.data(), part.data() + part.size(), ball);
        // Indices beyond the number of rewards are ignored.
        if (reward < count) Place(reward++, ball);
    }
}

void UIBoosterPack::Place(size_t reward, size_t ball) {
    if (ball >= _lightBalls.size()) return Framework::DebugLogger::LogError("Index out of range. Index:{0}", ball);
    auto* clickObj = Framework::GameObjectExtension::GetOrAddComponent<UIRewardClickObj>(*_lightBalls[ball]);
    _lightBalls[ball]->SetActive(true);
    clickObj->Init(reward);
    // Taps stay off until OnRewardClosed or the end of the flight allows them, so only one reward
    // is revealed at a time.
    clickObj->OnClickEvent.Add(this, [this](const RewardData&) { _raycaster->SetTakesHits(false); });
    clickObj->OnCallbackEvent.Add(this, [this](const RewardData& arrived) {
        // A ball already on its way when the player skips must not open the reward panel any more.
        if (!_isSkipped) MessageSystem::MessageCmd::OpenRewardInfo.Broadcast(arrived);
    });
    _clickObjs.emplace_back(clickObj);
}

// Prepares one pair of effects for the rarity the book pretends to have and, if the real highest
// rarity differs, a second pair to switch to. With equal rarities the second pair isn't created,
// and ShowsTrueRarity stays false so that the first is used throughout.
void UIBoosterPack::CreateEffects() {
    _shownRarity = BoosterPackDataHelper::DisguiseRarityOfRewards();
    _highestRarity = BoosterPackDataHelper::HighestRarityOfRewards();
    Engine::SceneObject* book = _bookAnimator->Book();
    if (!book) return;
    _hintChange.Create(*book, _effectSetting->HintChangeEffectFXPack);
    _longPress.Create(*book, _effectSetting->LongPressEffectFXPack);

    const auto create = [&](HVRarity rarity, SwitchedEffect& open, SwitchedEffect& hint) {
        const UIEffectData* data = _effectSetting->GetData(HVRewardType::Card, rarity);
        if (!data) return Framework::DebugLogger::LogError("Effect data is null. Rarity:{0}", rarity);
        open.Create(*book,
                    BoosterPackDataHelper::ShowLength() < 1 ? _effectSetting->OpenEffectSimpleFXPack : data->OpenBook);
        hint.Create(*book, data->Hint);
    };
    create(_shownRarity, _open, _hint);
    if (_highestRarity != _shownRarity) create(_highestRarity, _openAfterChange, _hintAfterChange);
}

void UIBoosterPack::StopHints() {
    for (const SwitchedEffect* effect : {&_hint, &_hintChange, &_hintAfterChange, &_longPress})
        effect->Switch(false);
}

void UIBoosterPack::OnBookHoldStateEnter() {
    (ShowsTrueRarity() ? _hintAfterChange : _hint).Switch(true);
    _longPress.Switch(true);
}

// The flag is set first because ShowsTrueRarity reads it. If the book showed Rare and holds an
// UltimateRare, the hint is swapped here; if both are the same, the flag is still kept but nothing
// changes on screen.
void UIBoosterPack::OnBookChangeStateEnter() {
    _isChanged = true;
    if (!ShowsTrueRarity()) return;
    _hint.Switch(false);
    _hintChange.Switch(true);
    _hintAfterChange.Switch(true);
}

void UIBoosterPack::OnBookPlayback() {
    StopHints();
    _bookAnimator->TriggerPlayback();
}

void UIBoosterPack::OnBookOpenStateEnter() {
    StopHints();
    UISafeSet::SetActive(_bookButton, false);
    // A book let go before its change passes on the rarity shown so far, and one that has changed
    // passes on the highest.
    BoosterPackDataHelper::UpdateRewardsDisguiseRarity(_isChanged ? _highestRarity : _shownRarity);
    _flowHelper->TriggerPlayPackOpening();
    _skipButton->SetActive(true);
}

void UIBoosterPack::OnBookOpenStateTrigger() {
    _isOpen = true;
    // Holds if the player skipped before this trigger, or if no ball was placed, since 0 >= 0. The
    // effects and the flight are then left out.
    if (IsReady()) return EndOpening();
    _openBookEffect->SetActive(true);
    _bookAnimator->TriggerOpenBookEffect(BoosterPackDataHelper::ShowLength());
    (ShowsTrueRarity() ? _openAfterChange : _open).Switch(true);
    for (const auto& ball : _clickObjs)
        ball->SetLightBall(*_effectSetting, _flyTarget.Get());
}

// The flight can end after a skip, and taps must stay off then.
void UIBoosterPack::OnLightBallFlyFinish() { _raycaster->SetTakesHits(!_isSkipped); }

// Counts the clicked balls afresh instead of adding one, so a repeated close message can't raise
// the count. With 5 balls and 4 clicked, taps are allowed again; with the fifth the opening ends.
void UIBoosterPack::OnRewardClosed(const RewardData&) {
    _revealedCount =
        static_cast<size_t>(std::ranges::count_if(_clickObjs, [](const auto& ball) { return ball->IsClicked(); }));
    IsReady() ? EndOpening() : _raycaster->SetTakesHits(true);
}

void UIBoosterPack::Skip() {
    // From here on IsReady holds no matter how many balls are left.
    _isSkipped = true;
    _flowHelper->TriggerSkipPackOpening();
    EndOpening();
}

void UIBoosterPack::EndOpening() {
    _open.Switch(false);
    _openAfterChange.Switch(false);
    _raycaster->SetTakesHits(false);
    _skipButton->SetActive(false);
    _openBookEffect->SetActive(false);
}

void UIBoosterPack::OnExit() {
    // The pack's data is reset before the broadcast, so listeners can't rely on it any longer.
    BoosterPackDataHelper::ResetData();
    MessageSystem::MessageCmd::BoosterPackClose.Broadcast();
}

// Operations are registered under the strings given here; a renamed method needs its string kept
// for whatever calls it by name.
void UIBoosterPack::Describe(Engine::Type<UIBoosterPack>& type) {
    type.Required(TAVRO_MEMBERS(UIBoosterPack, _canvas, _raycaster, _flowHelper, _bookAnimator, _effectSetting,
                                _bookButton, _skipButton, _openBookEffect, _lightBalls));
    type.Fields(TAVRO_MEMBERS(UIBoosterPack, _flyTarget, _arrangeDatas));
    type.Operation("Skip", &UIBoosterPack::Skip);
    type.Operation("OnBookHoldStateEnter", &UIBoosterPack::OnBookHoldStateEnter);
    type.Operation("OnBookChangeStateEnter", &UIBoosterPack::OnBookChangeStateEnter);
    type.Operation("OnBookOpenStateEnter", &UIBoosterPack::OnBookOpenStateEnter);
    type.Operation("OnBookOpenStateTrigger", &UIBoosterPack::OnBookOpenStateTrigger);
    type.Operation("OnBookPlayback", &UIBoosterPack::OnBookPlayback);
    type.Operation("OnLightBallFlyFinish", &UIBoosterPack::OnLightBallFlyFinish);
    type.Operation("OnExit", &UIBoosterPack::OnExit);
}

}  // namespace Tavro::Gameplay::Halvane
