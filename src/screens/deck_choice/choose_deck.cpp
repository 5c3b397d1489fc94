/*
 * Extends the deck showcase with an endless carousel and with matchmaking. The sticky scroll view
 * reports the start and the end of each turn; at the end one card group is refilled for the next
 * neighbour and the choice is sent to the card agent, whose event leads back through UpdateDeck to
 * ShowCards. Match requests and cancellations go through SetWanted to the shared MatchSearch, and
 * each brings its own answer handler. A refusal leads back by way of the opposite button.
 */
#include "screens/deck_choice/choose_deck.h"

#include <utility>

#include "battle/screens/cards/ui_card_unit.h"
#include "engine/animation/animator.h"
#include "flow/machine/game_flow.h"
#include "framework/debug_logger.h"
#include "media/audio/audio_event_emitter.h"
#include "screens/ar/ar_ability.h"
#include "ui/dialog/ask.h"
#include "ui/scrolling/ui_sticky_scroll_view.h"
#include "ui/view/ui_message_helper.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

void UIChooseDeckHelper::Start() {
    _followsCardChanges = true;
    if (_forwardButton) _forwardButton->OnClick.Add(this, &UIChooseDeckHelper::OnClickDeckForward);
    if (_backwardButton) _backwardButton->OnClick.Add(this, &UIChooseDeckHelper::OnClickDeckBackward);
    if (_deckScrollRect) _stickyScroll = _deckScrollRect->Object().Get<UIStickyScrollView>();
    if (_stickyScroll) {
        _stickyScroll->OnIndexChangeStart.Add(this, &UIChooseDeckHelper::OnIndexChangeStart);
        _stickyScroll->OnIndexChangeEnd.Add(this, &UIChooseDeckHelper::OnIndexChangeEnd);
    }
    // Comes last, because it shows the selected deck at once. If the faces are loaded already,
    // that reaches ShowDecks within the call, which needs _stickyScroll.
    DeckShowcase::Start();
}

// ---- The carousel

Engine::SceneObject* UIChooseDeckHelper::Carousel() const {
    const Engine::Rectangle* content = _deckScrollRect ? _deckScrollRect->Content() : nullptr;
    return content && content->Object().ChildCount() > 0 ? &content->Object() : nullptr;
}

int UIChooseDeckHelper::Neighbour(int index, bool isForward) {
    // Adding the count less one steps back without a negative remainder: of five decks, 0 goes
    // back to (0 + 4) % 5 = 4, and 4 goes forward to 5 % 5 = 0. An empty list gives -1, for which
    // DeckAt returns null.
    return DeckCount() == 0 ? -1 : (index + (isForward ? 1 : DeckCount() - 1)) % DeckCount();
}

// Fills the carousel only the first time. Later changes of deck refresh just the dots here, as
// OnIndexChangeEnd reloads the one group that needs it.
void UIChooseDeckHelper::ShowCards(const HVDeckInfoData& deck) {
    if (!Carousel()) {
        DeckShowcase::ShowCards(deck);
    } else if (!std::exchange(_hasCarousel, true)) {
        LoadDecks();
    }
    UpdateDeckTabs(_selectedDeckIndex);
}

void UIChooseDeckHelper::LoadDecks() {
    UISafeSet::SetActive(_waitingUI, true);
    Engine::SceneObject& source = *Carousel()->Child(0);
    source.SetActive(false);
    std::vector<GroupLoad> loads;
    // The order is that of the places in the carousel: behind the template at child 0 come the
    // previous deck, the selected one and the next. With a single deck all three groups show the
    // same one.
    for (const int index :
         {Neighbour(_selectedDeckIndex, false), _selectedDeckIndex, Neighbour(_selectedDeckIndex, true)}) {
        Engine::SceneObject* group = source.Clone(Carousel());
        // The template was switched off before it was cloned, so each copy has to be switched on.
        group->SetActive(true);
        loads.push_back({group->Get<UICardGroup>(), DeckAt(index)});
    }
    ReloadBattleCards(loads);
}

void UIChooseDeckHelper::ShowDecks() {
    if (!Carousel()) return DeckShowcase::ShowDecks();
    // Runs after every reload, also that of a single recycled group, and centres the view on
    // _selectedDeckIndex, which therefore has to be up to date before a reload begins.
    if (_stickyScroll) _stickyScroll->InitScrollPos(_selectedDeckIndex, DeckCount());
    StartRoutine(ShowDeckByDeck());
}

Engine::Routine UIChooseDeckHelper::ShowDeckByDeck() {
    std::vector<Engine::Ref<UICardGroup>> groups;
    for (UICardGroup* group : Carousel()->GetAllInChildren<UICardGroup>())
        groups.emplace_back(group);
    // Half the size is 1 of three groups and 2 of four, so the selected deck comes first whether
    // or not the hidden template is among them.
    std::swap(groups.front(), groups[groups.size() / 2]);  // the one in view
    for (const auto& group : groups) {
        // Frames pass between the groups, so each is checked again when its turn comes.
        if (group) SetDeckCardsActive(true, *group);
        co_await Engine::NextFrame();
    }
}

void UIChooseDeckHelper::Turn(bool isForward) {
    if (!_isMoving && _stickyScroll) _stickyScroll->AutoScroll(Neighbour(_selectedDeckIndex, isForward), isForward);
}

void UIChooseDeckHelper::OnIndexChangeStart(int index, std::optional<bool> isForward) {
    if (!DeckAt(index) || index == _selectedDeckIndex) return;
    SetDraggable(false);
    _isMoving = true;
    // Kept for the showcase, whose figure slides this way once the new selection arrives in
    // UpdateDeck.
    _isForward = isForward;
    if (_slideAudioEmitter) _slideAudioEmitter->Play();
    ClearCardSelection();
}

void UIChooseDeckHelper::OnIndexChangeEnd(int index, std::optional<bool> isForward) {
    _isMoving = false;
    if (!DeckAt(index) || !isForward) return;
    SetDraggable(true);
    // Has to precede the reload: faces that are loaded already finish inside that call, and
    // ShowDecks then scrolls to this index.
    _selectedDeckIndex = index;
    // The group that has left the view stands at the far side now.
    const Engine::SceneObject* recycled = Carousel()->Child(*isForward ? Carousel()->ChildCount() - 1 : 1);
    // Turning forward from deck 2 to 3 of five, the last child receives deck 4. Turning back from
    // 2 to 1, child 1 receives deck 0, as child 0 is the template.
    ReloadBattleCards({{recycled->Get<UICardGroup>(), DeckAt(Neighbour(index, *isForward))}});
    SendDeckIDByIndex(index);
}

void UIChooseDeckHelper::SetDraggable(bool draggable) {
    if (_deckScrollRect) _deckScrollRect->SetEnabled(draggable);
}

void UIChooseDeckHelper::UpdateDeckTabs(int index) {
    constexpr size_t templates = 2;
    if (!_selectedTab || !_deselectedTab || _selectedTab == _deselectedTab) return;
    _selectedTab->Object().SetActive(false);
    _deselectedTab->Object().SetActive(false);
    Engine::SceneObject& dots = *_selectedTab->Object().Parent();
    const auto count = static_cast<size_t>(DeckCount());
    for (size_t i = 0; i < count; ++i) {
        // The two templates are children 0 and 1, so the dot of deck i is child i + 2. Existing
        // dots are used again and only lacking ones are cloned.
        Engine::SceneObject* dot = dots.Child(templates + i);
        if (!dot) dot = _deselectedTab->Object().Clone(&dots);
        // Only the colour tells the dots apart. An index of -1 equals no i, so then no dot is
        // marked.
        dot->Get<Engine::CanvasImage>()->SetColour(
            (std::cmp_equal(i, index) ? _selectedTab : _deselectedTab)->Colour());
        dot->SetActive(true);
    }
    // The loop reads the child count anew each time, so the surplus dots must go at once and not
    // at the end of the frame.
    while (dots.ChildCount() > templates + count)
        dots.Child(dots.ChildCount() - 1)->DestroyNow();
}

// ---- Matchmaking

void UIChooseDeckHelper::GoMatchBattle() {
    ClearCardSelection();
    SetDraggable(false);
    SetWanted(MatchKind::Free, &UIChooseDeckHelper::OnRespMatch);
}

void UIChooseDeckHelper::GoMatchRankBattle() { SetWanted(MatchKind::Ranked, &UIChooseDeckHelper::OnRespMatch); }

void UIChooseDeckHelper::CancelMatchBattle() {
    // Listeners hear of the cancellation right away, before the server has answered it.
    OnCancalMatchEvent();
    SetDraggable(true);
    SetWanted(MatchKind::None, &UIChooseDeckHelper::OnRespCancalMatch);
}

void UIChooseDeckHelper::SetWanted(MatchKind kind, void (UIChooseDeckHelper::*onAnswer)(HVMatchAck)) {
    MatchSearch& search = MatchSearch::Current();
    // Who has waited in vain for one answer needn't stand still for the next.
    if (!search.IsAwaitingAnswer() && _msgActivateWaitingUI) _msgActivateWaitingUI->SendMessage();
    search.SetWanted(kind, {this, onAnswer});
}

void UIChooseDeckHelper::EndWaiting() {
    if (_msgInactivateWaitingUI) _msgInactivateWaitingUI->SendMessage();
}

void UIChooseDeckHelper::ShowRefusal(HVMatchAck ack, const Engine::Ref<Engine::Button>& wayBack) {
    // The dialog is answered after this call has returned, so the button reference is captured by
    // copy.
    const auto goBack = [this, wayBack] {
        EndWaiting();
        if (wayBack) wayBack->OnClick();
    };
    Core::UI::ShowError(ack, {this, goBack});
}

void UIChooseDeckHelper::OnRespMatch(HVMatchAck ack) {
    if (ack != HVMatchAck::Success) {
        Framework::DebugLogger::LogError("[UIChooseDeckHelper.OnRespMatch] ackCode = {0}", ack);
        return ShowRefusal(ack, _cancelMatchButton);
    }
    EndWaiting();
    // Every successful search comes through here, but the listener may be added only once, or one
    // cancellation would be handled several times.
    if (!std::exchange(_hasMatch, true))
        HVMatchAgent::Instance().OnEventBattleCanceledCallback.Add(this, &UIChooseDeckHelper::OnEventBattleCanceled);
}

void UIChooseDeckHelper::OnRespCancalMatch(HVMatchAck ack) {
    if (ack == HVMatchAck::Success) return EndWaiting();
    Framework::DebugLogger::LogError("[UIChooseDeckHelper.OnRespCancalMatch] ackCode = {0}", ack);
    ShowRefusal(ack, _matchButton);
}

void UIChooseDeckHelper::OnEventBattleCanceled(HVMatchAck ack) {
    // Takes the same way as the player's own cancelling, so the screen is put back and the search
    // withdrawn before the error shows.
    CancelMatchBattle();
    Core::UI::ShowError(ack);
}

// ---- AR

void UIChooseDeckHelper::TriggerARMode(bool isOn) {
    if (Engine::Animator* flow = GameFlow::Controller()) flow->SetBool(GameFlow::IsAR, isOn);
}

// In AR mode the match button can be pressed only while there is a calibration, which is asked for
// anew at every late update.
void UIChooseDeckHelper::OnLateUpdate() {
    const Engine::Animator* flow = GameFlow::Controller();
    if (flow && flow->GetBool(GameFlow::IsAR) && _matchButton)
        _matchButton->SetInteractable(AR::ARAbility::HasCalibrate());
}

void UIChooseDeckHelper::Describe(Engine::Type<UIChooseDeckHelper>& type) {
    using Self = UIChooseDeckHelper;
    type.Inherit<DeckShowcase>();
    type.Fields(TAVRO_MEMBERS(Self, _slideAudioEmitter, _deckScrollRect, _matchButton, _cancelMatchButton,
                              _forwardButton, _backwardButton, _selectedTab, _deselectedTab, _msgActivateWaitingUI,
                              _msgInactivateWaitingUI, OnCancalMatchEvent));
    type.Operation("GoMatchBattle", &Self::GoMatchBattle).Operation("GoMatchRankBattle", &Self::GoMatchRankBattle);
    type.Operation("CancelMatchBattle", &Self::CancelMatchBattle).Operation("SetARMode", &Self::SetARMode);
    type.Operation("OnClickDeckForward", &Self::OnClickDeckForward);
    type.Operation("OnClickDeckBackward", &Self::OnClickDeckBackward);
}

}  // namespace Tavro::Gameplay::Halvane
