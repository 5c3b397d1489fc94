/*
 * Covers the steps between picking a section and fighting it: showing and choosing a deck,
 * checking its profession, starting the battle and fitting the deck editor to the story. The decks
 * and the selection belong to HVCardAgent, the chapter's profession and the picked section to
 * ScenarioSystem. The viewer works on a copy of the selected deck and sends its changes as
 * requests, while the profession checker follows the agent's events. The battle entry needs a
 * section to have been picked before.
 */
#include "screens/story/deck_viewer.h"

#include <algorithm>
#include <utility>

#include "battle/screens/cards/ui_card.h"
#include "battle/session/arcade_mode.h"
#include "battle/views/preload/art_scene_choice.h"
#include "engine/animation/animator.h"
#include "engine/canvas/button.h"
#include "engine/canvas/canvas_image.h"
#include "engine/canvas/localised_text.h"
#include "engine/canvas/text.h"
#include "flow/machine/game_flow.h"
#include "screens/decks/profession_choice.h"
#include "screens/story/scenario_utilities.h"
#include "services/agents/card_agent.h"
#include "services/story/scenario_system.h"
#include "tables/activity_rows.h"
#include "ui/cards/battle_card.h"
#include "ui/dialog/ask.h"
#include "ui/lists/ui_unit.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

namespace {

// Looked up anew on each call, and null when the selected id matches no deck, so callers must
// check it.
const HVDeckInfoData* SelectedDeck() {
    return HVCardAgent::Instance().FindDeck(HVCardAgent::Instance().SelectedDeckID());
}

}  // namespace

void UIScenarioDeckViewer::OnCreate() {
    // This hears the reply to any deck request; OnDeckMade uses _newDeckId to tell its own from
    // the rest.
    HVCardAgent::Instance().RespDeckCallback.Add(this, &UIScenarioDeckViewer::OnDeckMade);
}

void UIScenarioDeckViewer::RefreshDeck() {
    const HVDeckInfoData* deck = SelectedDeck();
    if (!deck) return;
    // A copy, so that ReloadUI and RefreshImage can run later without looking up the deck again.
    _deckInfo = *deck;
    _dataList.clear();
    for (const int32_t id : deck->CardList) {
        const HVCardInfoData* owned = HVCardAgent::Instance().FindCard(id);
        // A card the player doesn't own is shown at level 1. An id for which the catalogue gives
        // no card is left out, so _dataList can be shorter than the deck's list.
        if (auto card = BattleCard::FromCatalogue(id, owned ? owned->CardLevel : 1))
            _dataList.push_back(std::move(card));
    }
    ReloadUI();
}

// Brings the views in line with _dataList. Without a card prefab it stops at once, leaving the
// name, figure and description as they were too.
void UIScenarioDeckViewer::ReloadUI() {
    if (!_cardPrefab) return;
    // Views are added but not destroyed. After a deck of 30 cards, one of 25 reuses the first 25
    // views and the loop below hides the other 5.
    while (_uiList.size() < _dataList.size())
        _uiList.emplace_back(_cardPrefab->Object().Clone(_listRoot.Get())->Get<UIUnit>());
    for (size_t i = 0; i < _uiList.size(); ++i) {
        UIUnit& unit = *_uiList[i];
        unit.Object().SetActive(i < _dataList.size());
        auto* face = unit.Object().GetInChildren<UICard>(/*includeInactive=*/true);
        if (i >= _dataList.size() || !face) continue;
        face->Show(_dataList[i], /*addUpdateEvent=*/true);
        // The mask marks the cards that the player doesn't own.
        unit.ShowMask(!HVCardAgent::Instance().FindCard(_dataList[i]->ID));
        UISafeSet::SetButtonInteractable(unit.Object().Get<Engine::Button>(), true);
    }
    UISafeSet::SetText(_deckName, _deckInfo.DeckName);
    RefreshImage();
    RefreshDesc();
}

void UIScenarioDeckViewer::RefreshImage() {
    UIScenarioUtilities::SetFigure(_characterImage, static_cast<HVProfession>(_deckInfo.Profession));
}

void UIScenarioDeckViewer::RefreshDesc() {
    const auto* section = ScenarioSystem::Instance().CacheScenarioAttr;
    if (!section) return;
    // The same field feeds both labels, once as plain words and once as a term to be localised.
    UISafeSet::SetText(_descriptionText, section->Description);
    UISafeSet::SetLocalText(_descriptionLoc, section->Description);
}

void UIScenarioDeckViewer::SelectDeckBy(int places) {
    auto& agent = HVCardAgent::Instance();
    const auto& decks = agent.DeckList();
    // Also keeps the remainder below from dividing by zero.
    if (decks.empty()) return;
    const auto count = std::ssize(decks);
    const auto current = std::ranges::find(decks, agent.SelectedDeckID(), &HVDeckInfoData::DeckId) - decks.begin();
    // The remainder of a negative number is negative in C++, hence the added count. With 5 decks,
    // going -1 from place 0 gives -1, then 4, the last deck; going 1 from place 4 gives 0.
    agent.SendReqSelectDeck(decks[static_cast<size_t>(((current + places) % count + count) % count)].DeckId);
}

void UIScenarioDeckViewer::TakeFittingDeck() {
    auto& agent = HVCardAgent::Instance();
    const HVProfession wanted = ScenarioSystem::Instance().CharProfession;
    const auto& decks = agent.DeckList();
    // The first deck of that profession in the list's order wins, even if another one that fits is
    // already selected.
    const auto fitting = std::ranges::find(decks, static_cast<int32_t>(wanted), &HVDeckInfoData::Profession);
    if (fitting != decks.end()) return agent.SendReqSelectDeck(fitting->DeckId);
    const HVDeckInfoData deck = NewStartingDeck(wanted);
    // Kept before the request goes out, so that the reply finds it however soon it comes. The new
    // deck is selected only when the server has accepted it.
    _newDeckId = deck.DeckId;
    agent.SendReqEditDeck(deck.DeckId, deck.Profession, deck.DeckName, deck.CardList);
}

void UIScenarioDeckViewer::OnDeckMade(HVCardAck ack) {
    // Taking the id out at once makes it serve one reply, so a later edit of some other deck isn't
    // mistaken for this one.
    const auto deckId = std::exchange(_newDeckId, std::nullopt);
    if (!deckId) return;
    // On failure the selection stays as it was and the player sees the error.
    ack == HVCardAck::Success ? HVCardAgent::Instance().SendReqSelectDeck(*deckId) : Core::UI::ShowError(ack);
}

void UIScenarioDeckViewer::EditDeck() {
    HVCardAgent::Instance().SetEditDeckID(HVCardAgent::Instance().SelectedDeckID());
}

void UIScenarioDeckViewer::Describe(Engine::Type<UIScenarioDeckViewer>& type) {
    using Self = UIScenarioDeckViewer;
    type.Required(TAVRO_MEMBERS(Self, _listRoot));
    type.Fields(TAVRO_MEMBERS(Self, _cardPrefab, _characterImage, _deckName, _descriptionText, _descriptionLoc));
    type.Operation("RefreshDeck", &Self::RefreshDeck).Operation("SelectDeckBy", &Self::SelectDeckBy);
    type.Operation("TakeFittingDeck", &Self::TakeFittingDeck).Operation("EditDeck", &Self::EditDeck);
}

// --- The profession ---

void ScenarioProfessionChecker::OnCreate() {
    // Read once, so a checker holds to the chapter that was picked when it was created. It is a
    // number because the deck records store the profession as one.
    _professionRestriction = static_cast<int32_t>(ScenarioSystem::Instance().CharProfession);
    // Either event can change the answer: another deck gets selected, or the selected one is
    // altered.
    HVCardAgent::Instance().OnSelectDeckEvent.Add(this, &ScenarioProfessionChecker::CheckProfession);
    HVCardAgent::Instance().OnChangeDeckEvent.Add(this, &ScenarioProfessionChecker::CheckProfession);
}

void ScenarioProfessionChecker::OnStart() {
    TryUpdateRestrictionText();
    CheckProfession();
}

void ScenarioProfessionChecker::TryUpdateRestrictionText() {
    UISafeSet::SetLocalText(RestrictionText, UIScenarioUtilities::SelectedProfessionTerm());
}

void ScenarioProfessionChecker::CheckProfession() {
    // Raises one of the two events on every check, not just when the answer changes, so their
    // listeners must bear repeats.
    if (const HVDeckInfoData* deck = SelectedDeck())
        (deck->Profession == _professionRestriction ? OnMatch : OnMismatch)();
}

void ScenarioProfessionChecker::Describe(Engine::Type<ScenarioProfessionChecker>& type) {
    using Self = ScenarioProfessionChecker;
    type.Fields(TAVRO_MEMBERS(Self, RestrictionText, OnMatch, OnMismatch));
    type.Operation("CheckProfession", &Self::CheckProfession);
}

// --- The battle ---

void ScenarioBattleEntry::Go() {
    const auto* section = ScenarioSystem::Instance().CacheScenarioAttr;
    // Without a picked section there is no opponent or battlefield to set, so no battle starts.
    if (!ArcadeModeHelper || !section) return;
    ArcadeModeHelper->ArcadeID = section->AiID;
    // The art scene and the ArcadeID have to be set before ScenarioStart, which begins the battle.
    BattleArtSceneUtility::AssignNextArtSceneBySceneID(section->Battlefield, /*force=*/false);
    ArcadeModeHelper->ScenarioStart();
}

void ScenarioBattleEntry::Describe(Engine::Type<ScenarioBattleEntry>& type) {
    type.Fields(TAVRO_MEMBERS(ScenarioBattleEntry, ArcadeModeHelper));
    type.Operation("Go", &ScenarioBattleEntry::Go);
}

// --- The editor ---

bool ScenarioCardEditorScaler::IsScenarioMode() {
    const Engine::Animator* flow = GameFlow::Controller();
    // No controller counts as not being in the story, which leaves the editor's layout alone.
    return flow && flow->CurrentState().IsName("Scenario");
}

void ScenarioCardEditorScaler::OnStart() {
    if (IsScenarioMode()) Rearrange();
}

// Adds to the present positions, so it must run once for each layout: a second call would raise
// the title by 160 instead of 80.
void ScenarioCardEditorScaler::Rearrange() {
    const Engine::Vec2 gained(0, 80);
    for (const auto& raised : {Title, OnTopButton}) {
        if (raised) raised->SetPosition(raised->Position() + gained);
    }
    if (!ScrollList) return;
    // A rectangle that grows by 80 around its middle gains 40 at either end. Moving it up by 40
    // leaves the lower edge in place and gives all the room to the top.
    ScrollList->SetPosition(ScrollList->Position() + gained / 2.0f);
    ScrollList->SetSizeDelta(ScrollList->SizeDelta() + gained);
}

void ScenarioCardEditorScaler::Describe(Engine::Type<ScenarioCardEditorScaler>& type) {
    using Self = ScenarioCardEditorScaler;
    type.Fields(TAVRO_MEMBERS(Self, Title, OnTopButton, ScrollList));
}

}  // namespace Tavro::Gameplay::Halvane
