/*
 * Keeps the row of quest slots in step with the quest agent and turns clicks on them into
 * requests. Slots are never created here: they move between a pool and the visible list, whose
 * last entry is normally an empty slot waiting for the next quest. Agent events lead to filling,
 * exchanging or removing a slot, mostly through an animation whose callback makes the actual
 * change. Events for new quests are ignored until the first list has built the slots. Changes then
 * feed the red dot and the local reminder.
 */
#include "screens/quests/quest_list.h"

#include <algorithm>
#include <ranges>
#include <utility>

#include "engine/canvas/rectangle.h"
#include "engine/canvas/text.h"
#include "engine/core/scene_object.h"
#include "engine/core/type_registry.h"
#include "foundation/clock.h"
#include "foundation/date_time.h"
#include "framework/debug_logger.h"
#include "framework/script_localization.h"
#include "records/player_records.h"
#include "screens/lobby/list_wait.h"
#include "screens/notifications/local_notifications.h"
#include "screens/quests/quest_rules.h"
#include "screens/rewards/reward_show.h"
#include "services/agents/misc_data_agent.h"
#include "simulation/catalogue/game_parameters.h"
#include "tables/activity_rows.h"
#include "tables/routine_kind.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

// Y grows upwards, so places further down are more negative. With an inset of 10, a height of 100
// and a gap of 5, index 2 lies at -(10 + 2 * 105) = -220.
float UIQuestList::GetPosY(size_t index) const {
    return -(_content->Padding().w + static_cast<float>(index) * (_itemHeight + _content->Spacing()));
}

void UIQuestList::OnStart() {
    // The slots placed in the scene are the whole supply, so inactive ones are collected too. Each
    // is wired once here and keeps its handlers while it goes in and out of the pool.
    for (auto* slot : _content->Object().GetAllInChildren<UIQuestListItem>(/*includeInactive=*/true)) {
        slot->OnClickGetReward.Add(this, &UIQuestList::Claim);
        slot->OnClickChangeBtn.Add(this, &UIQuestList::AskToChange);
        slot->OnClickBuyBtn.Add(this, &UIQuestList::AskToBuy);
        slot->Object().SetActive(false);
        _itemHeight = slot->Place().Height();
        _questPool.emplace_back(slot);
    }
    ReadParameters();
    // The id was stored by AskToChange when the dialog opened. Taking it out resets it to 0, so it
    // serves for one request.
    _changeQuestConfirm->OnConfrimClick.Add(
        this, [this] { HVQuestAgent::Instance().SendReqChangeQuest(std::exchange(_changeQuestId, 0)); });
    _buyQuestConfirm->OnConfrimClick.Add(this, [] { HVQuestAgent::Instance().SendReqBuyQuest(); });
    _buyDiamondConfirm->OnConfrimClick.Add(this,
                                           [] { Framework::DebugLogger::LogWarning("BuyDiamond not support yet!"); });

    HVQuestAgent& agent = HVQuestAgent::Instance();
    agent.OnQuestListEvent.Add(this, &UIQuestList::OnQuestList);
    agent.OnEventNewQuestEvent.Add(this, &UIQuestList::AddQuest);
    agent.OnRespGetRewardEvent.Add(this, &UIQuestList::OnClaimAnswer);
    agent.OnEventChangeQuestEvent.Add(this, &UIQuestList::OnChanged);
    // Only the last slot can be the empty one with a countdown, so the new time concerns no other.
    agent.OnNextQuestTimeEvent.Add(this, [this] {
        if (!_questList.empty() && !_questList.back()->HasQuest()) _questList.back()->FetchNextQuestTime();
    });
    agent.OnChangeQuestTimeEvent.Add(this, [this] {
        for (const Slot& slot : _questList)
            slot->FlushChangeQuestBtnByTime(HVQuestAgent::Instance().CanChangeQuest());
    });
    // Progress can complete a quest, so the red dot is worked out again, even if no slot holds
    // that id.
    agent.OnEventQuestProgress.Add(this, [this](int32_t questId, int32_t progress) {
        if (const Slot slot = SlotOf(questId)) slot->SetProgress(progress);
        InformRedDot();
    });
    // Must come before Build, which ends the wait.
    _wait->Begin();
    if (!agent.QuestDataDict.empty()) Build();  // the list may have come before the scene
}

void UIQuestList::ReadParameters() {
    const auto* row = HVParameterAttrDataPostLoader::Get(ParamType::HVQuestConst);
    // Index 4 is the highest one read, hence five entries. If the row is missing or short, the
    // defaults from the class stay in force, with a maximum of 6 quests and a delay of 180
    // minutes.
    if (!row || row->Param.size() < 5)
        return Framework::DebugLogger::LogError("[UIQuestList][GetQuestConst] Not Found Paramters");
    _questPrice = row->Param[1];
    _questMax = row->Param[3];
    _questNotiDelayMin = row->Param[4];
    UISafeSet::SetText(_questPriceText, _questPrice);
}

void UIQuestList::LoadQuests() {
    _wait->Begin();
    HVQuestAgent::Instance().SendReqRetrieve();
}

// ---- The slots

void UIQuestList::OnQuestList() {
    // The first list lays out the slots at once. Later ones go through AddQuest, which refreshes
    // quests already shown and queues the others for the animated arrival.
    if (!_isBuilt) return Build();
    for (const auto& [id, quest] : HVQuestAgent::Instance().QuestDataDict)
        AddQuest(quest);
    InformRedDot();
}

void UIQuestList::Build() {
    // Set before anything else, since AddQuest and OnQuestList go by it.
    _isBuilt = true;
    _wait->End(/*hasCome=*/true);
    HVQuestAgent::Instance().SendReqNextQuestTime();
    const auto held = std::views::values(HVQuestAgent::Instance().QuestDataDict);
    // Fills places from the top, one slot for each quest. A quest that finds the pool empty is
    // logged and not shown.
    for (const Quest& quest : InDisplayOrder({held.begin(), held.end()}, HVGeneralParam::AccountInitialQuests)) {
        if (!TakeSlot(quest)) Framework::DebugLogger::LogError("[UIQuestList][InitQuestItem] Empty pool on Init !?");
    }
    AddEmptySlot();
    InformRedDot();
    // Nothing was added just now, so a list that is already full sets no reminder.
    ScheduleReminder(/*hasAdded=*/false);
}

// Moves a slot from the pool to the end of the list, or returns null if the pool is empty. A null
// quest makes it the empty slot.
auto UIQuestList::TakeSlot(const Quest& quest) -> Slot {
    if (_questPool.empty()) return nullptr;
    const Slot slot = _questPool.back();
    _questPool.pop_back();
    slot->Object().SetActive(true);
    // The size is read before the slot is appended, so it equals the slot's own index. ResetQuest
    // then sets the left inset and keeps this height.
    slot->Place().SetPosition({0, GetPosY(_questList.size())});
    slot->ResetQuest(quest, _content->Padding().x);
    return _questList.emplace_back(slot);
}

auto UIQuestList::SlotOf(int32_t questId) const -> Slot {
    const auto found = std::ranges::find(_questList, questId, [](const Slot& slot) { return slot->QuestId(); });
    return found == _questList.end() ? nullptr : *found;
}

void UIQuestList::AddEmptySlot() {
    // Has to be read before TakeSlot lengthens the list. The new slot slides up from one place
    // below its own: at index 3 it starts at the position of index 4.
    const size_t index = _questList.size();
    if (const Slot slot = TakeSlot(nullptr)) slot->PlayAppearing(GetPosY(index + 1), GetPosY(index), _appearTime);
    ResizeContent();
}

// A quest already in a slot is refreshed in place, and one already queued is dropped. Otherwise it
// joins the queue, and only the first entry starts the animation, because RenewNext carries on
// with the rest by itself.
void UIQuestList::AddQuest(const Quest& quest) {
    if (!_isBuilt) return;
    if (const Slot slot = SlotOf(quest->QuestId)) return slot->ResetQuest(quest, _content->Padding().x);
    if (std::ranges::any_of(_arriving, [&](const Quest& other) { return other->QuestId == quest->QuestId; })) return;
    _arriving.push_back(quest);
    if (_arriving.size() == 1) RenewNext();
}

// Turns the empty slot at the end into the next arriving quest, adds a new empty slot and repeats
// until the queue is empty.
void UIQuestList::RenewNext() {
    if (_arriving.empty() || _questList.empty()) return;
    // The slot is captured now, as another may be last by the time the animation ends. The quest
    // stays at the front of the queue until then, so that AddQuest neither starts a second renewal
    // nor queues it twice.
    _questList.back()->PlayRenewal({this, [this, slot = _questList.back()] {
                                        slot->ResetQuest(_arriving.front(), _content->Padding().x);
                                        _arriving.pop_front();
                                        // Comes before the next RenewNext, which takes the last
                                        // slot for the empty one.
                                        AddEmptySlot();
                                        InformRedDot();
                                        ScheduleReminder(/*hasAdded=*/true);
                                        RenewNext();
                                    }});
}

// Takes the slot out of the list, clears it for reuse and closes the gap. An unknown id changes no
// slot but still renews the reminder.
void UIQuestList::RemoveQuest(int32_t questId) {
    if (const Slot slot = SlotOf(questId)) {
        auto behind = _questList.erase(std::ranges::find(_questList, slot));
        slot->ResetQuest(nullptr, _content->Padding().x);
        slot->Object().SetActive(false);
        _questPool.push_back(slot);
        // The erased place now belongs to the first follower, so each one slides to the position
        // of its new index. The content is resized as the shifts end, not before.
        for (; behind != _questList.end(); ++behind)
            (*behind)->PlayShifting(GetPosY(static_cast<size_t>(behind - _questList.begin())), _shiftTime,
                                    {this, &UIQuestList::ResizeContent});
        // With the pool used up there may have been no empty slot. The one just returned can now
        // serve as such.
        if (_questList.empty() || _questList.back()->HasQuest()) AddEmptySlot();
        InformRedDot();
    }
    ScheduleReminder(/*hasAdded=*/false);
}

// GetPosY of the size is where a further slot would begin; less one gap, that is the height in
// use. With an inset of 10, a height of 100, a gap of 5 and 3 slots it gives 325 - 5 = 320. The
// size counts the empty slot as well, so with a maximum of 6 the limit is reached at 7 slots.
void UIQuestList::ResizeContent() {
    Engine::Rectangle::Of(_content->Object()).SetSizeDelta({0, -GetPosY(_questList.size()) - _content->Spacing()});
    // Nothing comes, nor can be bought, while the player holds as many as they may.
    if (!_questList.empty() && !_questList.back()->HasQuest())
        _questList.back()->SetIsBeyondLimit(std::ssize(_questList) > _questMax);
}

// ---- What the player asks for

void UIQuestList::Claim(int32_t questId) {
    if (_showingReward == 0) HVQuestAgent::Instance().SendReqGetReward(questId);
}

// A refused claim, or one whose slot is gone, returns before the count is raised. Each raise is
// thus matched by the one lowering in FlyOut.
void UIQuestList::OnClaimAnswer(HVQuestAck ack, int32_t questId) {
    const Slot slot = SlotOf(questId);
    if (ack != HVQuestAck::Success || !slot || !slot->HasQuest()) return;
    CountShows(1);
    RewardShow::Steps steps;
    for (const int32_t type : slot->Row()->QuestRewardType) {
        const auto kind = static_cast<AttributeData::HVQuestRewardType>(type);
        // Relies on the order of the reward kinds: everything from CardNormal upwards is a card,
        // and Orb to Diamond, both included, are currencies. Each currency starts from the middle
        // of this slot.
        steps.Card |= kind >= AttributeData::HVQuestRewardType::CardNormal;
        if (kind >= AttributeData::HVQuestRewardType::Orb && kind <= AttributeData::HVQuestRewardType::Diamond)
            steps.CurrencyFrom.push_back(CenterOnScreen(slot->Object()));
    }
    RewardShow::Play(std::move(steps), {this, [this, questId] { FlyOut(questId); }});
}

void UIQuestList::CountShows(int change) {
    _showingReward += change;
    // Pooled slots are told too, because one may be taken into the list while a reward is still
    // being shown.
    for (const auto* slots : {&_questList, &_questPool}) {
        for (const Slot& slot : *slots)
            slot->SetCanClaim(_showingReward == 0);
    }
}

// Runs once the reward has been shown. The slot is looked up again, and if it has gone meanwhile
// the count is still lowered, or no quest could be claimed any more.
void UIQuestList::FlyOut(int32_t questId) {
    const auto remove = [this, questId] {
        RemoveQuest(questId);
        CountShows(-1);
    };
    const Slot slot = SlotOf(questId);
    slot ? slot->PlayGettingReward(_fadeOutTime, {this, remove}) : remove();
}

void UIQuestList::AskToChange(int32_t questId) {
    if (!HVQuestAgent::Instance().CanChangeQuest()) return TellWhenToChange();
    // Kept until the dialog is confirmed, when the handler set in OnStart sends it.
    _changeQuestId = questId;
    UISafeSet::SetActive(_changeQuestConfirm, true);
}

void UIQuestList::TellWhenToChange() {
    const Foundation::TimeSpan wait =
        HVQuestAgent::Instance().ChangeQuestPeriodEnd - HVMiscDataAgent::Instance().ServerLocalTime();
    // Part of a minute counts as a whole one, and a time already past shows as 1 minute. A wait of
    // 125 and a half minutes gives 126, shown as 2 hours and 6 minutes.
    const int64_t minutes = std::max<int64_t>(wait.Ticks / Foundation::TimeSpan::PerMinute, 0) + 1;
    UISafeSet::SetText(_changeQuestCdHours, minutes / 60);
    UISafeSet::SetText(_changeQuestCdMinutes, minutes % 60);
    _changeQuestCdConfirm->SetActive(true);
}

void UIQuestList::OnChanged(int32_t oldId, const Quest& quest) {
    const Slot slot = SlotOf(oldId);
    if (!slot) return;
    // The slot keeps the old quest until the animation calls back, so the new one is captured by
    // value along with the slot.
    slot->PlayRenewal({this, [this, slot, quest] {
                           slot->ResetQuest(quest, _content->Padding().x);
                           InformRedDot();
                       }});
}

void UIQuestList::AskToBuy() {
    const HVMiscDataInfoData* record = HVMiscDataAgent::Instance().MiscInfoData();
    // Without a record of the player's diamonds, the purchase is treated as one they cannot
    // afford.
    UISafeSet::SetActive(record && record->Diamond >= _questPrice ? _buyQuestConfirm : _buyDiamondConfirm, true);
}

// ---- What others are told

void UIQuestList::InformRedDot() const {
    QuestRedDot.BroadcastIfHeard(std::ranges::any_of(_questList, [](const Slot& slot) { return slot->IsComplete(); }));
}

void UIQuestList::ScheduleReminder(bool hasAdded) {
    constexpr auto questRoutine = static_cast<int32_t>(AttributeData::RoutineKind::QuestCycle);
    const auto freeSlots = static_cast<int32_t>(
        _questMax - std::ranges::count_if(_questList, [](const Slot& slot) { return slot->HasQuest(); }));
    // With one free slot or more the reminder is always planned. With none, it is planned only
    // right after a quest was added, and with more quests than the maximum not at all.
    if (freeSlots < (hasAdded ? 0 : 1)) return;
    Foundation::DateTime full = Foundation::Clock::Current().Now();
    // With no free slot, the list counts as full from this moment. Otherwise the time follows from
    // the routine's interval, which must be positive because it is used as a divisor.
    if (freeSlots > 0) {
        const auto* routine = AttributeData::RoutineSoParser::Instance()->TryGetData(
            [](const auto& row) { return row.Id == questRoutine; });
        if (!routine || routine->Duration <= 0)
            return Framework::DebugLogger::LogError("[UIQuestList][TryGetQuestConst] Not Found Routine Attr");
        full = WhenQuestsAreFull(full, freeSlots, routine->Duration);
    }
    using Framework::ScriptLocalization::Term;
    // The delay is added to the moment of being full: with the default of 180 minutes the reminder
    // comes three hours later.
    Remind(LocalNotiKey::QuestOnMax, full + Foundation::TimeSpan{_questNotiDelayMin * Foundation::TimeSpan::PerMinute},
           Term{"HV2/Push/MissionPush"}, Term{"HV2/Push/MissionsFull"});
}

void UIQuestList::Describe(Engine::Type<UIQuestList>& type) {
    type.Required(TAVRO_MEMBERS(UIQuestList, _content, _changeQuestConfirm, _buyDiamondConfirm, _buyQuestConfirm,
                                _changeQuestCdConfirm, _wait));
    type.Fields(TAVRO_MEMBERS(UIQuestList, _questPriceText, _changeQuestCdHours, _changeQuestCdMinutes, _fadeOutTime,
                              _shiftTime, _appearTime));
    // Registers the method under its name, so that it can be reached through the type's
    // description although it is private.
    type.Operation("LoadQuests", &UIQuestList::LoadQuests);
}

}  // namespace Tavro::Gameplay::Halvane
