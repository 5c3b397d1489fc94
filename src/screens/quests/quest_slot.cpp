/*
 * Shows one place in the quest list, either a quest with its progress and rewards or an empty
 * place with a countdown and an offer to buy. ResetQuest switches between the two and refreshes
 * all parts from the quest's record and table row. Clicks are passed on to the owner of the slot,
 * which decides what happens. The Play methods animate the slot and notify a callback at the end,
 * where the owner makes its change. A small component at the end shows or hides the red dot.
 */
#include "screens/quests/quest_slot.h"

#include <algorithm>
#include <utility>

#include "engine/animation/tween.h"
#include "engine/animation/tween_animation.h"
#include "engine/canvas/canvas_group.h"
#include "engine/canvas/canvas_image.h"
#include "engine/canvas/localised_text.h"
#include "engine/canvas/rectangle.h"
#include "engine/canvas/text.h"
#include "engine/core/math.h"
#include "engine/core/scene_object.h"
#include "engine/core/theme.h"
#include "engine/core/type_registry.h"
#include "foundation/clock.h"
#include "foundation/date_time.h"
#include "foundation/format.h"
#include "framework/object_extension.h"
#include "screens/quests/quest_rules.h"
#include "services/agents/misc_data_agent.h"
#include "tables/activity_rows.h"
#include "ui/pictures/set_picture.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

Engine::Rectangle& UIQuestListItem::Place() const { return Engine::Rectangle::Of(Object()); }
// The group is fetched or added on demand, so the scene need not provide one for fading.
Engine::CanvasGroup& UIQuestListItem::Group() const {
    return *Framework::GameObjectExtension::GetOrAddComponent<Engine::CanvasGroup>(Object());
}

void UIQuestListItem::OnCreate() {
    const auto& agent = HVQuestAgent::Instance();
    agent.LockWhileAwaited(*GetRewardBtn->CanvasButton(), {QuestCode::ReqGetReward});
    // The last answer tells whether another quest may be exchanged today.
    agent.LockWhileAwaited(*FlushQuestBtn->CanvasButton(),
                           {QuestCode::ReqChangeQuest, QuestCode::ReqGetChangeQuestPeriod});
    agent.LockWhileAwaited(*BuyQuestBtn->CanvasButton(), {QuestCode::ReqBuyQuest});
}

// The id is read at the time of the click, since a slot is reused for different quests.
void UIQuestListItem::OnStart() {
    GetRewardBtn->OnClickCallBack.Add(this, [this] { OnClickGetReward(QuestId()); });
    FlushQuestBtn->OnClickCallBack.Add(this, [this] { OnClickChangeBtn(QuestId()); });
    BuyQuestBtn->OnClickCallBack.Add(this, [this] { OnClickBuyBtn(); });
    RenewalAnimation->OnComplete.Add(this, [this] {
        // The callback is taken out before it runs, so it is notified once and may set a new one
        // itself. It swaps the quest at the end of the forward run, and the run back then reveals
        // the new content.
        std::exchange(_callback, nullptr).Notify();
        RenewalAnimation->DoPlayBackwards();
    });
}

void UIQuestListItem::OnUpdate() {
    if (!HasQuest()) UpdateCountDown();
}

// A null quest makes this the empty slot. Left position and opacity are restored because
// PlayGettingReward moves the slot aside and fades it out; the vertical place belongs to the list
// and stays.
void UIQuestListItem::ResetQuest(HVQuestAgent::Quest quest, float left) {
    _infoData = std::move(quest);
    _attrData = _infoData ? AttributeData::QuestSoParser::Instance()->GetData(_infoData->QuestId) : nullptr;
    Place().SetPosition({left, Place().Position().y});
    Group().SetAlpha(1);
    FlushQuestAndProgress();
}

void UIQuestListItem::SetProgress(int32_t progress) {
    if (!HasQuest()) return;
    _infoData->QuestProgress = progress;
    // A full refresh, as the new progress may complete the quest and so change which buttons and
    // marks are shown.
    FlushQuestAndProgress();
}

void UIQuestListItem::FlushQuestAndProgress() {
    SetChildrenActive(HasQuest(), IsComplete());
    // An empty slot has no table row, so everything below must be skipped for it.
    if (!HasQuest()) return FetchNextQuestTime();

    Title->SetTerm(_attrData->QuestDescription);
    Core::UI::SetPictureByPath(KindImage, QuestPicturePath(*_attrData));
    FlushChangeQuestBtnByTime(HVQuestAgent::Instance().CanChangeQuest());
    size_t index = 0;
    for (const auto& icon : {Reward1, Reward2}) {
        // A reward needs both a kind and an amount, so the shorter list decides. Two kinds with
        // one amount show only the first icon.
        const bool isUsed = index < std::min(_attrData->QuestRewardType.size(), _attrData->QuestRewardNum.size());
        icon->Object().SetActive(isUsed);
        if (!isUsed) continue;
        icon->SetRewardType(static_cast<AttributeData::HVQuestRewardType>(_attrData->QuestRewardType[index]));
        icon->SetAmount(_attrData->QuestRewardNum[index++]);
    }
    FlushProgress();
    GetRewardBtn->SetIsInteractable(IsComplete() && _canClaim);
}

// The flag is remembered, so that a later refresh of the slot does not enable the button while a
// reward is being shown.
void UIQuestListItem::SetCanClaim(bool canClaim) {
    _canClaim = canClaim;
    GetRewardBtn->SetIsInteractable(IsComplete() && canClaim);
}

void UIQuestListItem::SetChildrenActive(bool hasQuest, bool isComplete) {
    UISafeSet::SetActive(Title, hasQuest);
    for (const auto& part : {Rewards, LineObj, MissionFlag, ProgressBarObj})
        UISafeSet::SetActive(part, hasQuest);
    // The row is read last, after the check that there is a quest, because an empty slot has none.
    UISafeSet::SetActive(FlushQuestObj, hasQuest && !isComplete && _attrData->CanChange);
    UISafeSet::SetActive(NewQuestCountDown, !hasQuest);
    UISafeSet::SetActive(BuyQuestObj, !hasQuest);
    // Hidden by each refresh. For the empty slot the list sets it again through SetIsBeyondLimit
    // when it resizes its content.
    UISafeSet::SetActive(FullTip, false);
    UISafeSet::SetActive(CompleteFlag, isComplete);
    UISafeSet::SetActive(GetRewardBtn, isComplete);
}

void UIQuestListItem::SetIsBeyondLimit(bool isBeyond) {
    UISafeSet::SetActive(BuyQuestObj, !isBeyond);
    UISafeSet::SetActive(FullTip, isBeyond);
}

void UIQuestListItem::FlushProgress() {
    const int32_t progress = _infoData->QuestProgress, needed = _attrData->Requirement;
    // A quest that requires nothing shows a full bar, which also avoids dividing by zero. Progress
    // 3 of 4 fills 0.75.
    ProgressBar->SetFillAmount(needed > 0 ? static_cast<float>(progress) / static_cast<float>(needed) : 1);
    UISafeSet::SetText(ProgressCurrent, progress);
    UISafeSet::SetText(ProgressTotal, needed);
}

// Only the colour changes. The button is not disabled here, so a click can still open the list's
// message on how long to wait.
void UIQuestListItem::FlushChangeQuestBtnByTime(bool canChange) {
    if (FlushQuestBtnImage) FlushQuestBtnImage->SetColour(Engine::ThemeColour(canChange ? "white" : "stone"));
}

// The agent holds the time as the server counts it, so it is converted before being compared with
// the local clock.
void UIQuestListItem::FetchNextQuestTime() {
    _targetTime = HVMiscDataAgent::Instance().ServerTimeToClientTime(HVQuestAgent::Instance().NextQuestTime);
    UpdateCountDown();
}

void UIQuestListItem::UpdateCountDown() {
    const Foundation::Clock& clock = Foundation::Clock::Current();
    // Both sides must be of the same kind, so the clock is read as UTC or as local time to match
    // the target.
    const Foundation::TimeSpan remain =
        _targetTime - (_targetTime.Kind() == Foundation::DateTimeKind::Utc ? clock.UtcNow() : clock.Now());
    const int64_t seconds = remain.Ticks / Foundation::TimeSpan::PerSecond;
    // Called every frame, but goes on only when the whole second changes. That spares the text
    // and, once the time has passed, limits the requests below to one pair a second.
    if (std::exchange(_secondCache, seconds) == seconds) return;
    // Hours wrap at 24 and days are not shown: 3725 seconds read 01:02:05, and 25 hours read
    // 01:00:00.
    if (remain.Ticks > 0)
        return UISafeSet::SetText(NewQuestCountDown, Foundation::Format("{0:D2}:{1:D2}:{2:D2}", seconds / 3600 % 24,
                                                                        seconds / 60 % 60, seconds % 60));
    // The time is up, so the quests and the next time are requested. This repeats with each new
    // second until a later time is set or a quest fills the slot.
    HVQuestAgent::Instance().SendReqRetrieve();
    HVQuestAgent::Instance().SendReqNextQuestTime();
}

void UIQuestListItem::PlayRenewal(Callback callback) {
    // The callback must still run, because the owner makes its change there.
    if (!IsActiveAndEnabled()) return callback.Notify();  // nobody would see it
    _callback = std::move(callback);
    RenewalAnimation->DoRestart(/*fromHere=*/false);
}

void UIQuestListItem::PlayGettingReward(float seconds, Callback callback) {
    constexpr float clearance = 60;
    Engine::TweenTo(Group(), &Engine::CanvasGroup::Alpha, &Engine::CanvasGroup::SetAlpha, 0, {seconds});
    // Moves right by the slot's own width and a margin: from x 20 with a width of 600 it ends at
    // 680. The callback hangs on this move, not on the fade beside it.
    Move(0, Place().Position().x + Place().Width() + clearance, seconds, std::move(callback));
}

void UIQuestListItem::PlayAppearing(float startY, float endY, float seconds, Callback callback) {
    // Start position and opacity are set at once, so the slot does not flash at its final place
    // before the tweens begin.
    Place().SetPosition({Place().Position().x, startY});
    Group().SetAlpha(0);
    Engine::TweenTo(Group(), &Engine::CanvasGroup::Alpha, &Engine::CanvasGroup::SetAlpha, 1, {seconds});
    Move(1, endY, seconds, std::move(callback));
}

void UIQuestListItem::PlayShifting(float endY, float seconds, Callback callback) {
    Move(1, endY, seconds, std::move(callback));
}

// Axis 0 is x and 1 is y, each with its own tween. A new move replaces a running one on the same
// axis only, so a slot can fly out sideways while it shifts upwards.
void UIQuestListItem::Move(int axis, float to, float seconds, Callback callback) {
    Engine::TweenHandle& move = _moves[static_cast<size_t>(axis)];
    if (move) move->Kill();
    const auto set = [this, axis](float value) {
        // The position is read afresh at each step and one component replaced, so the tween of the
        // other axis is not overwritten.
        Engine::Vec2 position = Place().Position();
        position[axis] = value;
        Place().SetPosition(position);
    };
    move = Engine::TweenTo(this, [this, axis] { return Place().Position()[axis]; }, set, to,
                           {.Seconds = seconds, .OnComplete = [callback] { callback.Notify(); }});
}

void UIQuestListItem::Describe(Engine::Type<UIQuestListItem>& type) {
    type.Required(TAVRO_MEMBERS(UIQuestListItem, Title, FlushQuestBtn, GetRewardBtn, BuyQuestBtn, ProgressBar, Reward1,
                                Reward2, RenewalAnimation));
    type.Fields(TAVRO_MEMBERS(UIQuestListItem, FlushQuestObj, MissionFlag, LineObj, Rewards, ProgressBarObj,
                              CompleteFlag, BuyQuestObj, FlushQuestBtnImage, KindImage, ProgressCurrent, ProgressTotal,
                              NewQuestCountDown, FullTip));
}

void UIQuestRedDot::OnCreate() {
    // Follows what UIQuestList::InformRedDot broadcasts, so the dot needs no reference to the
    // list.
    QuestRedDot.AddListener(this, [this](bool isShown) { UISafeSet::SetActive(_redDot, isShown); });
}

void UIQuestRedDot::Describe(Engine::Type<UIQuestRedDot>& type) { type.Fields(TAVRO_MEMBERS(UIQuestRedDot, _redDot)); }

}  // namespace Tavro::Gameplay::Halvane
