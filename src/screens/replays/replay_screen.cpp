/*
 * Shows two lists of replays, the player's own and the recommended ones, with an info panel for
 * the chosen one. LoadLists puts both groups into waiting and sends a request for each; the
 * agent's events then bring the stored lists to SetReplayList, which ends the wait and fills the
 * rows. A click on a row opens the panel, while the replay button of a row or of the panel asks
 * the agent for that replay. Rows and panel both draw their fighters through UIReplaySide.
 */
#include "screens/replays/replay_screen.h"

#include "battle/screens/cards/ui_card.h"
#include "battle/session/modes/ui_color.h"
#include "engine/canvas/button.h"
#include "engine/canvas/canvas_image.h"
#include "engine/canvas/text.h"
#include "flow/machine/game_flow.h"
#include "screens/decks/ui_deck_unit.h"
#include "screens/lobby/list_wait.h"
#include "screens/social/social_texts.h"
#include "services/agents/misc_data_agent.h"
#include "simulation/battle_rules.h"
#include "ui/cards/battle_card.h"
#include "ui/pictures/set_picture.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

// An empty fighter, as from a replay that can't be read, clears what an earlier replay left in the
// widgets: texts come from a default ReplayFighter and pictures get an empty name.
void UIReplaySide::Show(const std::optional<ReplayFighter>& fighter, int32_t winnerCamp) {
    using SpriteSystem::SpriteType;
    const ReplayFighter shown = fighter.value_or(ReplayFighter{});
    UISafeSet::SetText(Score, TerritoryShareText(shown.Cells, BattleRules::Get().GridTotalNum));
    UISafeSet::SetText(PlayerName, PlayerWords(shown.Name));
    // WinnerCamp 0 is a draw. Without the first test, a fighter whose CampId is 0 would be marked
    // as the winner of it.
    UISafeSet::SetActive(Win, winnerCamp != 0 && winnerCamp == shown.CampId);
    Core::UI::SetPicture(Char, fighter ? UIDeckUnit::GetProfessionImage(shown.Profession, /*isEditing=*/false) : "",
                         SpriteType::Character);
    const bool isFirstCamp = shown.CampId == 1;
    Core::UI::SetPicture(DeckBackGround, !fighter ? "" : isFirstCamp ? "Board_Blue" : "Board_Red", SpriteType::Temp);
    if (Line) {
        const UIColor& colours = UIColor::Instance();
        Line->SetColour(!fighter ? Engine::Colour{1} : isFirstCamp ? colours.HeadColorPlayer : colours.HeadColorEnemy);
    }
    if (!ListCards) return;
    constexpr size_t deckSize = 10;
    std::vector<std::shared_ptr<BattleCard>> cards;
    for (size_t i = 0; i < std::min(deckSize, shown.Cards.size()); ++i) {
        // Cards that the catalogue doesn't give are left out, so ten stored cards with one of them
        // unknown make nine units and no gap.
        if (auto card = BattleCard::FromCatalogue(shown.Cards[i].CardId, shown.Cards[i].CardLevel))
            cards.push_back(card);
    }
    ListCards->SetCardAmount(static_cast<int>(cards.size()));
    // Fetched after the amount is set. The loop indexes cards by unit, so there must be no more
    // units than cards.
    const auto units = ListCards->CardList();
    for (size_t i = 0; i < units.size(); ++i)
        UICard::Of(*units[i]).Show(cards[i]);
}

void UIReplaySide::Describe(Engine::Type<UIReplaySide>& type) {
    using Self = UIReplaySide;
    type.Fields(TAVRO_MEMBERS(Self, Score, PlayerName, Win, Char, Line, DeckBackGround, ListCards));
}

// ---- The lists

void UIReplayUnit::RefreshUI(const HVReplayMetaInfoData& replay) {
    constexpr int32_t simulationMatch = 1, rankedMatch = 2;
    _createTime = replay.CreateTime;
    // The player comes first and so stands on the left; in a battle between others the stored
    // order stays.
    const auto fighters = FightersOf(replay, OwnPlayerId());
    _left->Show(fighters[0], replay.WinnerCamp);
    _right->Show(fighters[1], replay.WinnerCamp);
    UISafeSet::SetActive(_rankBattle, replay.MatchType == rankedMatch);
    UISafeSet::SetActive(_simulationBattle, replay.MatchType == simulationMatch);
    UISafeSet::SetActive(_vs, replay.WinnerCamp != 0);
    UISafeSet::SetActive(_draw, replay.WinnerCamp == 0);
    UISafeSet::SetActive(_operateButtonGroup, !replay.IsExpired);
    UISafeSet::SetActive(_invalidNoticeGroup, replay.IsExpired);
    RefreshTime();
}

void UIReplayUnit::OnLateUpdate() {
    if (HVMiscDataAgent::Instance().ServerLocalTime() > _nextRefresh) RefreshTime();
}

void UIReplayUnit::RefreshTime() {
    const Foundation::DateTime now = HVMiscDataAgent::Instance().ServerLocalTime();
    UISafeSet::SetText(_battleTime, ReplayAgeText(now - _createTime));
    // Counts from now, not from the battle's full minutes, so the label can lag: drawn at an age
    // of 4:50 it says 4 minutes, and just after 5:50 it turns to 5.
    _nextRefresh = now + Foundation::TimeSpan{Foundation::TimeSpan::PerMinute};
}

void UIReplayUnit::Describe(Engine::Type<UIReplayUnit>& type) {
    using Self = UIReplayUnit;
    type.Inherit<UIUnit>();
    type.Required(TAVRO_MEMBERS(Self, _left, _right));
    type.Fields(TAVRO_MEMBERS(Self, _rankBattle, _simulationBattle, _vs, _draw, _battleTime, _operateButtonGroup,
                              _invalidNoticeGroup, _replayButton));
    type.Operation("ReplayClick", &Self::ReplayClick);
    type.Operation("ShareFriendClick", &Self::ShareFriendClick).Operation("ShareGuildClick", &Self::ShareGuildClick);
}

// Has to run before the first SetReplayList, since it binds the rows. A row has two ways out: its
// replay button asks for the replay here, and a click on the row is passed on as OnClickUnit.
void UIReplayGroup::Init() {
    _replays.Bind(*this, &UIReplayUnit::RefreshUI,
                  [this](UIReplayUnit& unit) { unit.OnReplayClick.Add(this, &UIReplayGroup::OnClickReplay); });
    _replays.OnClick.Add(this, [this](UIReplayUnit&, const HVReplayMetaInfoData& replay) { OnClickUnit(replay); });
}

void UIReplayGroup::OnClickReplay(UIReplayUnit* unit) {
    if (IsBattleOpening()) return;
    if (const auto* replay = _replays.ItemOf(unit))
        HVReplayAgent::Instance().SendReqGetOneReplay(replay->ReplayId, this);
}

void UIReplayGroup::SetReplayList(const HVReplayAgent::Replays& replays) {
    // An empty list also counts as an answer: the wait ends and the no-data text is shown.
    Wait->End(/*hasCome=*/true);
    UISafeSet::SetActive(_noDataText, replays.empty());
    _replays.Show(replays);
}

void UIReplayGroup::Describe(Engine::Type<UIReplayGroup>& type) {
    type.Inherit<UIGroup>();
    type.Required(TAVRO_MEMBERS(UIReplayGroup, Wait));
    type.Fields(TAVRO_MEMBERS(UIReplayGroup, _noDataText));
}

// ---- The info panel

void UIReplayInfoHelper::SetReplay(const HVReplayMetaInfoData& replay) {
    // OnDisable sets this back to 0, and OnClickReplay ignores 0, so SetReplay is needed again
    // after the panel was hidden.
    _replayID = replay.ReplayId;
    const auto fighters = FightersOf(replay, OwnPlayerId());
    _top->Show(fighters[0], replay.WinnerCamp);
    _bottom->Show(fighters[1], replay.WinnerCamp);
    UISafeSet::SetButtonInteractable(_replayButton, !replay.IsExpired);
}

void UIReplayInfoHelper::OnClickReplay() {
    if (_replayID > 0 && !IsBattleOpening()) HVReplayAgent::Instance().SendReqGetOneReplay(_replayID, this);
}

void UIReplayInfoHelper::Describe(Engine::Type<UIReplayInfoHelper>& type) {
    using Self = UIReplayInfoHelper;
    type.Inherit<UIHelper>();
    type.Required(TAVRO_MEMBERS(Self, _top, _bottom));
    type.Fields(TAVRO_MEMBERS(Self, _replayButton));
    type.Operation("OnClickReplay", &Self::OnClickReplay).Operation("OnClickShare", &Self::OnClickShare);
}

// ---- The screen

void UIReplayHelper::Start() {
    for (const auto& group : {_replayGroup, _topReplayGroup}) {
        group->Init();
        group->OnClickUnit.Add(this, &UIReplayHelper::SetInfo);
    }
    HVReplayAgent& agent = HVReplayAgent::Instance();
    agent.OnRetrieveData.Add(this, &UIReplayHelper::RefreshReplayList);
    agent.OnRetrieveRecommandData.Add(this, &UIReplayHelper::RefreshTopReplayList);
    // Comes last, so that the groups are bound and the listeners in place before an answer can
    // arrive.
    LoadLists();
}

// The two answers arrive separately, and each ends only its own group's wait.
void UIReplayHelper::LoadLists() {
    for (const auto& group : {_replayGroup, _topReplayGroup})
        group->Wait->Begin();
    HVReplayAgent::Instance().SendReqRetrieve();
    HVReplayAgent::Instance().SendReqRetrieveRecommanded();
}

void UIReplayHelper::RefreshReplayList() { _replayGroup->SetReplayList(HVReplayAgent::Instance().ReplayList()); }

void UIReplayHelper::RefreshTopReplayList() {
    _topReplayGroup->SetReplayList(HVReplayAgent::Instance().TopReplayList());
}

void UIReplayHelper::SetInfo(const HVReplayMetaInfoData& replay) {
    _replayInfoUI->OpenUI();
    _replayInfoUI->SetReplay(replay);
}

void UIReplayHelper::TriggerARMode(bool isAR) {
    if (const auto flow = GameFlow::Controller()) flow->SetBool(GameFlow::IsAR, isAR);
}

void UIReplayHelper::Describe(Engine::Type<UIReplayHelper>& type) {
    using Self = UIReplayHelper;
    type.Inherit<UIHelper>();
    type.Required(TAVRO_MEMBERS(Self, _replayGroup, _topReplayGroup, _replayInfoUI));
    type.Operation("LoadLists", &Self::LoadLists).Operation("SetARMode", &Self::SetARMode);
}

}  // namespace Tavro::Gameplay::Halvane
