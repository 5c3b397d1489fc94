/*
 * Shows the sections of the picked chapter, stores the one the player chooses and hands out the
 * reward of a finished one. Each change of the story's state refreshes the buttons and decides
 * whether the reward popup is up. Claiming a reward runs as a chain: the server's reply, the
 * currency show, the card show, then the end, which closes the popup and opens a held-back unlock
 * dialog. Each show is awaited through a listener that removes itself when called. A mark kept
 * with the running game says whether the player belongs on this screen.
 */
#include "screens/story/section_list.h"

#include <algorithm>
#include <utility>

#include "engine/canvas/button.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/canvas_image.h"
#include "engine/canvas/localised_text.h"
#include "engine/canvas/text.h"
#include "framework/message_cmd.h"
#include "records/player_states.h"
#include "screens/rewards/reward_data.h"
#include "screens/rewards/reward_icon.h"
#include "screens/story/scenario_utilities.h"
#include "services/agents/misc_data_agent.h"
#include "services/session_owner.h"
#include "services/story/scenario_system.h"
#include "tables/activity_rows.h"
#include "ui/pictures/set_picture.h"
#include "ui/tweens/tween_animation_controller.h"
#include "ui/view/rect_center.h"
#include "ui/view/ui_message_helper.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

using AttributeData::HVQuestRewardType;
using AttributeData::ScenarioAttrData;

namespace {

// Lives with the game instead of in the component, because the scene loader and the chapter list
// read it while no section list is loaded.
struct SectionListMark {
    bool IsShowing = false;
};

// The pointers lead into the table itself, so they are good only as long as its rows stay where
// they are. The rows keep the table's order, which UpdateProgress relies on; without a table the
// result is empty.
std::vector<const ScenarioAttrData*> SectionsOf(int32_t chapter) {
    std::vector<const ScenarioAttrData*> rows;
    const auto* table = AttributeData::ScenarioSoParser::Instance();
    if (!table) return rows;
    for (const ScenarioAttrData& row : table->Data()) {
        if (row.Character == chapter) rows.push_back(&row);
    }
    return rows;
}

void ShowReward(UIRewardIcon& icon, const ScenarioAttrData& row, size_t index) {
    // A reward needs both a type and an amount. With two types but one amount, the second icon is
    // hidden.
    const bool isGiven = index < std::min(row.RewardType.size(), row.RewardNum.size());
    icon.Object().SetActive(isGiven);
    if (!isGiven) return;
    icon.SetRewardType(static_cast<HVQuestRewardType>(row.RewardType[index]));
    icon.SetAmount(row.RewardNum[index]);
}

}  // namespace

// --- A section ---

void UIScenarioSectionButton::OnStart() { Button->OnClick.Add(this, &UIScenarioSectionButton::OnClick); }

void UIScenarioSectionButton::SetData(const ScenarioAttrData& row) {
    const auto& story = ScenarioSystem::Instance();
    // Keeps the address, not a copy, so the row has to outlive the button's use of it.
    _attrData = &row;
    UISafeSet::SetText(Text, row.Title);
    UISafeSet::SetLocalText(Localize, row.Title);
    Core::UI::SetPicture(ConceptImage, row.BattlefieldConcept, SpriteSystem::SpriteType::ElementIcon);

    // Only the newest chapter has locked sections. With progress at chapter 3, section 2, sections
    // 3 and up of that chapter are locked and all of chapter 2 is open.
    const bool isLocked = row.Character == story.ProgressMain() && story.ProgressSub() < row.SubLevel;
    NotOpenMask->SetActive(isLocked);
    Button->SetInteractable(!isLocked);
    ShowReward(*Reward1, row, 0);
    ShowReward(*Reward2, row, 1);

    const bool isNewest = row.Character == story.ProgressMain() && row.SubLevel == story.ProgressSub();
    const bool isBehind = row.Character < story.ProgressMain() || row.SubLevel < story.ProgressSub();
    // The section that progress stands at counts as done only once its reward has been taken;
    // those behind it count at once.
    if (isBehind || (isNewest && story.ProgressState() == RewardTaken)) {
        ReceivedMark->DoComplete();
    } else {
        // The mark is also set back explicitly, since SetData runs again on every state change and
        // the button may show another row by then.
        ReceivedMark->DoRewind();
    }
}

void UIScenarioSectionButton::OnClick() {
    if (!_attrData) return;
    auto& story = ScenarioSystem::Instance();
    // Both are stored before OnChallenge is raised, because the deck viewer and the battle entry
    // work from the cached row.
    story.SelectedSection = _attrData->SubLevel;
    story.CacheScenarioAttr = _attrData;
    OnChallenge();
}

void UIScenarioSectionButton::Describe(Engine::Type<UIScenarioSectionButton>& type) {
    using Self = UIScenarioSectionButton;
    type.Required(TAVRO_MEMBERS(Self, Button));
    type.Fields(TAVRO_MEMBERS(Self, Localize, Text, ConceptImage));
    type.Required(TAVRO_MEMBERS(Self, NotOpenMask, Reward1, Reward2, ReceivedMark));
    type.Fields(TAVRO_MEMBERS(Self, OnChallenge, OnGetReward));
    type.Operation("GetReward", &Self::GetReward);
}

// --- The title ---

void UIScenarioListTitle::OnEnable() {
    // Read at each enabling, so the title follows a chapter picked since it was last shown.
    _profession = ScenarioSystem::Instance().CharProfession;
    UISafeSet::SetLocalText(_charName, UIScenarioUtilities::CharacterTerm(_profession, "Name"));
    UISafeSet::SetLocalText(_professionRestriction, UIScenarioUtilities::SelectedProfessionTerm());
    UIScenarioUtilities::SetFigure(_charPhoto, _profession);
    UIScenarioUtilities::SetElementIcons(_profAttr1, _profAttr2, _profession);
}

void UIScenarioListTitle::Describe(Engine::Type<UIScenarioListTitle>& type) {
    using Self = UIScenarioListTitle;
    type.Fields(TAVRO_MEMBERS(Self, _charName, _charPhoto, _profAttr1, _profAttr2, _professionRestriction));
}

// --- The list ---

bool UIScenarioSectionList::IsShowing() { return Engine::Game::Current().System<SectionListMark>().IsShowing; }

void UIScenarioSectionList::SetIsShowing(bool isShowing) {
    Engine::Game::Current().System<SectionListMark>().IsShowing = isShowing;
}

void UIScenarioSectionList::MarkShowingSectionList() {
    UnmarkShowingSectionList();  // so that it listens once
    // A new login drops the mark, so the loader doesn't send the player back to sections from
    // before it.
    Core::IGameServerConnection::OnReLogin().Add(&UnmarkShowingSectionList);
    SetIsShowing(true);
}

// This is itself the login listener, so it can be taking itself off the event while that event
// calls it.
void UIScenarioSectionList::UnmarkShowingSectionList() {
    Core::IGameServerConnection::OnReLogin().Remove(&UnmarkShowingSectionList);
    SetIsShowing(false);
}

void UIScenarioSectionList::OnStart() {
    auto& story = ScenarioSystem::Instance();
    _backButton->OnClick.Add(&UnmarkShowingSectionList);
    GetRewardButton->OnClick.Add(this, &UIScenarioSectionList::GetReward);
    HVMiscDataAgent::Instance().LockWhileAwaited(*GetRewardButton, {MiscDataCode::ReqGetScenarioLevelReward});
    story.OnStateChanged.Add(this, &UIScenarioSectionList::UpdateProgress);
    story.OnNewChapterUnlocked.Add(this, &UIScenarioSectionList::ShowPopup);
    // The event reports later changes only, so the first fill is done by hand.
    UpdateProgress();
}

void UIScenarioSectionList::UpdateProgress() {
    _curChapter = ScenarioSystem::Instance().SelectedChapter;
    const auto rows = SectionsOf(_curChapter);
    // Rows and buttons are paired by place, up to the shorter of the two. With 8 rows and 10
    // buttons, the last two buttons keep what they had.
    for (size_t i = 0; i < std::min(rows.size(), _sectionList.size()); ++i)
        _sectionList[i]->SetData(*rows[i]);
    ShowRewardPopup();
}

void UIScenarioSectionList::ShowPopup() {
    // If the reward popup is up, the unlock is only noted, and AllRewardShowEnd calls this again
    // once that popup is closed.
    _isUnlockShowPending = RewardPopup->Object().IsActive();  // one dialog at a time
    if (_isUnlockShowPending) return;
    UnlockPopup->SetActive(true);
    UISafeSet::SetLocalText(UnlockProfession, UIScenarioUtilities::ProgressProfessionTerm());
}

// --- The reward ---

const ScenarioAttrData* UIScenarioSectionList::RewardRow() const {
    // Searches by the remembered _rewardSubLevel instead of the current progress, so the row is
    // still the claimed one after progress has moved on.
    const auto rows = SectionsOf(_curChapter);
    const auto row = std::ranges::find(rows, _rewardSubLevel, &ScenarioAttrData::SubLevel);
    return row != rows.end() ? *row : nullptr;
}

void UIScenarioSectionList::ShowRewardPopup() {
    const auto& story = ScenarioSystem::Instance();
    // The popup belongs to the chapter on screen, so a reward waiting in another chapter doesn't
    // open it.
    if (story.ProgressState() != RewardWaits || story.ProgressMain() != story.SelectedChapter) {
        // It may have been asked for on an earlier visit to this screen.
        if (!_isRewardOnShow) RewardPopup->Object().SetActive(false);
        return;
    }
    _rewardSubLevel = story.ProgressSub();
    RewardPopup->Object().SetActive(true);
    if (const auto* row = RewardRow()) {
        ShowReward(*_reward1, *row, 0);
        ShowReward(*_reward2, *row, 1);
    }
}

RewardShow::Steps UIScenarioSectionList::RewardSteps() const {
    const auto* row = RewardRow();
    const std::vector<int32_t> types = row ? row->RewardType : std::vector<int32_t>();
    // These two tests rely on the order of HVQuestRewardType: currencies up to Diamond, cards from
    // CardNormal on. A type between them leads to neither show, and a row with both kinds leads to
    // both.
    const auto isCard = [](int32_t type) { return type >= static_cast<int32_t>(HVQuestRewardType::CardNormal); };
    const auto isCurrency = [](int32_t type) { return type <= static_cast<int32_t>(HVQuestRewardType::Diamond); };
    RewardShow::Steps steps{.Card = std::ranges::any_of(types, isCard)};
    if (std::ranges::any_of(types, isCurrency))
        steps.CurrencyFrom = {Core::UI::UIRectTransfromExtension::GetRectCenter(*RewardPopup, *_canvas)};
    return steps;
}

void UIScenarioSectionList::GetReward() {
    // The steps are worked out now, because they need this list's row, popup and canvas, which
    // can't be asked if the list is gone when the reply comes. The reference tells the callback
    // which of the two cases it has.
    const auto show = [list = Engine::Ref<UIScenarioSectionList>(this), steps = RewardSteps()](HVMiscDataAck ack) {
        if (list) return list->GetRewardResp(ack);
        if (ack == HVMiscDataAck::Success) RewardShow::Play(steps);  // to who has left this screen meanwhile
    };
    ScenarioSystem::Instance().SendGetReward(show);
    GetRewardButton->SetInteractable(false);
}

void UIScenarioSectionList::GetRewardResp(HVMiscDataAck ack) {
    if (ack != HVMiscDataAck::Success) return;
    // Set first, so that a state change during the show doesn't hide the popup.
    _isRewardOnShow = true;
    const RewardShow::Steps steps = RewardSteps();
    _isCardShowPending = steps.Card;
    // Without a currency the chain goes straight on to the card, or to the end if there is none.
    if (steps.CurrencyFrom.empty()) return ShowCardOrEnd();

    // Listens before the show is started, so that an end reported at once isn't missed.
    MessageSystem::MessageCmd::FinishRewardCurrency.AddListener(this, &UIScenarioSectionList::CurrencyShowEnd);
    MessageSystem::MessageCmd::PlayRewardCurrency.Broadcast(steps.CurrencyFrom.front());
    _rewardCurrenyHelper->SendMessage();
}

void UIScenarioSectionList::CurrencyShowEnd() {
    // Serves one show; left in place, it would let a later currency show push this chain on again.
    MessageSystem::MessageCmd::FinishRewardCurrency.RemoveListener(this, &UIScenarioSectionList::CurrencyShowEnd);
    ShowCardOrEnd();
}

void UIScenarioSectionList::ShowCardOrEnd() {
    // Clears the flag as it reads it, so the card is shown once for each claim.
    if (!std::exchange(_isCardShowPending, false)) return AllRewardShowEnd();
    MessageSystem::MessageCmd::CloseRewardInfo.AddListener(this, &UIScenarioSectionList::OnCloseRewardInfo);
    _rewardCardHelper->SendMessage();
}

void UIScenarioSectionList::OnCloseRewardInfo(const RewardData&) {
    MessageSystem::MessageCmd::CloseRewardInfo.RemoveListener(this, &UIScenarioSectionList::OnCloseRewardInfo);
    AllRewardShowEnd();
}

void UIScenarioSectionList::AllRewardShowEnd() {
    _isRewardOnShow = false;
    // Must come before ShowPopup below, which would put the unlock off again if it still found
    // this popup active.
    RewardPopup->Object().SetActive(false);
    GetRewardButton->SetInteractable(true);
    // Sections count from 1, so section 3 is the button at index 2. The comparison takes a signed
    // and an unsigned number without converting either, and a section without a button is passed
    // over.
    if (_rewardSubLevel >= 1 && std::cmp_less_equal(_rewardSubLevel, _sectionList.size()))
        _sectionList[static_cast<size_t>(_rewardSubLevel - 1)]->GetReward();
    if (_isUnlockShowPending) ShowPopup();
}

void UIScenarioSectionList::Describe(Engine::Type<UIScenarioSectionList>& type) {
    using Self = UIScenarioSectionList;
    type.Required(TAVRO_MEMBERS(Self, _canvas, _backButton));
    type.Fields(TAVRO_MEMBERS(Self, _deckTitle));
    // The required members are those that the code uses without checking them, so a new one used
    // that way belongs among them.
    type.Required(TAVRO_MEMBERS(Self, _sectionList, RewardPopup, GetRewardButton, _reward1, _reward2, UnlockPopup));
    type.Fields(TAVRO_MEMBERS(Self, UnlockProfession));
    type.Required(TAVRO_MEMBERS(Self, _rewardCardHelper, _rewardCurrenyHelper));
}

}  // namespace Tavro::Gameplay::Halvane
