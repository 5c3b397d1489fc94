/*
 * Shows what a battle did to rank score and Orb once PostBattleEnding arrives.
 * PostBattleEndingAction logs both pairs of values and passes them on: RefreshRank counts up the
 * size of the change and marks its direction, while RefreshItem adds a line for a gain.
 * UIBattleResultAnimator applies the same ChangedResult test to the same message, so the panel
 * comes in only when there is something to fill it with.
 */
#include "battle/screens/phases/ui_battle_result.h"

#include <cmath>

#include "battle/screens/phases/panel_animators.h"
#include "battle/session/modes/base_adapter.h"
#include "engine/animation/animator.h"
#include "engine/animation/tween.h"
#include "engine/canvas/canvas_image.h"
#include "engine/canvas/text.h"
#include "framework/debug_logger.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

namespace {

constexpr Engine::AnimatorName RankHash = "Rank";

}  // namespace

void UIBattleResultItem::Describe(Engine::Type<UIBattleResultItem>& type) {
    type.Fields(TAVRO_MEMBERS(UIBattleResultItem, _icon, _value));
}

void UIBattleResultItem::SetValue(std::string value) { UISafeSet::SetText(_value, std::move(value)); }

void UIBattleResult::Describe(Engine::Type<UIBattleResult>& type) {
    using Self = UIBattleResult;
    type.Required(TAVRO_MEMBERS(Self, _animatorController));
    type.Fields(
        TAVRO_MEMBERS(Self, _level, _exp, _maxExp, _expBar, _rank, _rankTweenTime, _rankUpObject, _rankDownObject));
    type.Required(TAVRO_MEMBERS(Self, _itemReference, _itemTemplate));
}

void UIBattleResult::OnCreate() {
    MessageSystem::MessageCmd::PostBattleEnding.AddListener(
        this, [this](const MessageSystem::ReadyCollector&) { PostBattleEndingAction(); });
}

void UIBattleResult::PostBattleEndingAction() {
    const auto result = ChangedResult();
    if (!result) return;
    Framework::DebugLogger::Log("[UIBattleResult.PostBattleEndingAction] RankScore: {0} -> {1}.", result->FromRankScore,
                                result->ToRankScore);
    Framework::DebugLogger::Log("[UIBattleResult.PostBattleEndingAction] Orb: {0} -> {1}.", result->FromOrb,
                                result->ToOrb);
    RefreshRank(result->FromRankScore, result->ToRankScore);
    RefreshItem(result->FromOrb, result->ToOrb);
}

void UIBattleResult::RefreshRank(int32_t fromRankScore, int32_t toRankScore) {
    if (fromRankScore == toRankScore) return;
    // Widened before subtracting, since two 32-bit scores can lie further apart than 32 bits can
    // hold. Only the size is counted: 1200 to 1185 counts up to 15, and the loss shows in the
    // object and the colour.
    const auto change = static_cast<float>(std::abs(int64_t{toRankScore} - fromRankScore));
    Engine::StartTween(this, {.Seconds = _rankTweenTime},
                       [this, change](float ratio) { SetRankValue(change * ratio); });
    // Both objects are set each time, so the mark of an earlier change in the other direction
    // disappears.
    UISafeSet::SetActive(_rankUpObject, toRankScore > fromRankScore);
    UISafeSet::SetActive(_rankDownObject, toRankScore < fromRankScore);
    const auto& sign = toRankScore > fromRankScore ? _rankUpObject : _rankDownObject;
    // The number borrows its colour from the text on the chosen object; if either is missing, it
    // keeps the colour it has.
    if (const auto* text = sign ? sign->Get<Engine::Text>() : nullptr; text && _rank) _rank->SetColour(text->Colour());
    _animatorController->Animator().SetTrigger(RankHash);
}

// Rounds down, so a change of 15 still shows 14 at a ratio of 0.99 and reaches 15 only at the end.
void UIBattleResult::SetRankValue(float value) { UISafeSet::SetText(_rank, static_cast<int64_t>(std::floor(value))); }

void UIBattleResult::RefreshItem(int64_t fromOrb, int64_t toOrb) {
    // The unsigned subtraction can't overflow. From 500 to 620 the gain is 120 and gets a line;
    // from 500 to 450 it is -50 and gets none.
    const auto gain = static_cast<int32_t>(static_cast<uint64_t>(toOrb) - static_cast<uint64_t>(fromOrb));
    if (gain < 1) return;
    Engine::SceneObject& line = *_itemTemplate->Object().Clone(_itemReference.Get());
    // The amount is written before the line is switched on, so the template's own text doesn't
    // show.
    line.Get<UIBattleResultItem>()->SetValue(std::to_string(gain));
    line.SetActive(true);
}

}  // namespace Tavro::Gameplay::Halvane
