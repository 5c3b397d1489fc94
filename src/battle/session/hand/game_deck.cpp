/*
 * Moves one player's cards between hand, waiting deck and graveyard, and lets the screen catch up.
 * A play rule takes the used card out of the hand, then Draw refills it from the top of CardDeck.
 * The piles change at once, while the view is refreshed by a routine that first waits for the
 * animation. DeckController owns the GameDeck of a battle and, for cards that reorder the deck,
 * takes the piles from the adapter instead.
 */
#include "battle/session/hand/game_deck.h"

#include <algorithm>

#include "battle/session/modes/base_adapter.h"
#include "engine/core/game.h"
#include "engine/input/pointer_event.h"
#include "ui/cards/card.h"

namespace Tavro::Gameplay::Halvane {

namespace {

/// Whether playing it pulls another card forward among those that wait.
bool ReordersDeck(const ICard& card) {
    const auto id = static_cast<HVCardId>(card.ID);
    return id == HVCardId::SpellRecycle || id == HVCardId::TotemRecycle || id == HVCardId::SummonPrepare;
}

}  // namespace

void CycleDeckRule::UseCard(const CardPtr& card, GameDeck& gameDeck) const {
    // Added only if it really left the hand, so a card can't get into the deck twice by being used
    // twice. It goes to the back and comes up again after those already waiting.
    if (gameDeck.Hand.Remove(card)) gameDeck.CardDeck.Add(card);
}

void GraveyardDeckRule::UseCard(const CardPtr& card, GameDeck& gameDeck) const {
    if (gameDeck.Hand.Remove(card)) gameDeck.Graveyard.Add(card);
}

std::unique_ptr<IPlayRule> PlayRuleCreator::Create(Type type) {
    if (type == Type::Graveyard) return std::make_unique<GraveyardDeckRule>();
    return std::make_unique<CycleDeckRule>();
}

GameDeck::GameDeck(std::unique_ptr<IPlayRule> rule, int32_t cardDeckAmount, int32_t handAmount, int32_t graveyardAmount,
                   int32_t tableAmount)
    : Hand("Hand", handAmount),
      CardDeck("CardDeck", cardDeckAmount),
      Graveyard("Graveyard", graveyardAmount),
      Table("Table", tableAmount),
      _playRule(std::move(rule)) {}

void GameDeck::Clear() {
    for (Deck* deck : {&Hand, &CardDeck, &Graveyard, &Table})
        deck->Clear();
}

void GameDeck::GameStart(const CardList& cards) {
    Clear();
    CardDeck.AddCards(cards);
    ComplementHand();
    if (_uiHandcard) _uiHandcard->Refresh(Hand.Cards());
}

void GameDeck::ComplementHand() {
    // An unbounded hand is never full, so there the loop ends when the search finds no next card.
    while (!Hand.IsFull()) {
        if (NextCards().empty()) return Framework::DebugLogger::Log("Card deck is empty.");
        Draw();
    }
}

void GameDeck::Draw(Engine::Routine customDrawCardAnim) {
    Engine::Routine animation = std::move(customDrawCardAnim);
    // A caller's animation means that the piles are already up to date, so nothing is popped.
    // Otherwise cards leave CardDeck before Hand takes them, so Hand needs room.
    if (!animation) {
        const CardList drawn = CardDeck.PopNextCards();
        Hand.AddCards(drawn);
        OnDrawCards(drawn);
        if (_uiHandcard) animation = _uiHandcard->DrawCardAnim(drawn);
    }
    // The animation is the view's own, and must not outlive it.
    if (_uiHandcard)
        Engine::Game::Current().Routines.Start(ShowAfter(animation, this),
                                               dynamic_cast<Engine::Described*>(_uiHandcard.Get()));
}

Engine::Routine GameDeck::ShowAfter(Engine::Routine animation, Foundation::Ref<GameDeck> deck) {
    co_await animation;
    // The GameDeck may have been destroyed during the wait, hence a Ref that is tested here and
    // not a plain this.
    if (deck) deck->Show();
}

void GameDeck::Show() {
    if (!_uiHandcard) return;
    _uiHandcard->Refresh(Hand.Cards());
    _uiHandcard->SetNextCards(NextCards());
}

void GameDeck::Discard(const CardPtr& card) {
    if (!Hand.Remove(card)) return;
    Graveyard.Add(card);
    if (_uiHandcard) _uiHandcard->Refresh(Hand.Cards());
}

void GameDeck::RefreshCardDeck(const CardList& newCards, const CardList& newHandCards) {
    CardList waiting = newCards;
    // With cards [A, B, C, D, E] and hand [A, B, C, D], only E waits. Cards are compared by
    // pointer, so both lists must share the same objects.
    std::erase_if(waiting, [&](const CardPtr& card) { return std::ranges::count(newHandCards, card) > 0; });
    Clear();
    Hand.AddCards(newHandCards);
    CardDeck.AddCards(waiting);
}

// --- In a battle ---

void DeckController::Init(IUIHandCard* handCardUI) {
    HandCardUI = handCardUI;
    GameDeck.emplace(PlayRuleCreator::Create(PlayRuleCreator::Type::CycleDeck), DeckSize, HandSize);
    GameDeck->SetHandcardUI(handCardUI);
}

void DeckController::Release() {
    GameDeck.reset();
    HandCardUI = nullptr;
}

void DeckController::Clear() {
    if (GameDeck) GameDeck->Clear();
}

void DeckController::UseCard(const CardPtr& card, const Engine::PointerEvent& pointer) {
    GameDeck->UseCard(card);
    if (!ReordersDeck(*card)) {
        card->HandCardIndex = -1;
        return GameDeck->Draw();
    }
    // The adapter's order replaces what the play rule has just done. The drawn cards are in the
    // new hand already, so Draw gets an animation and pops nothing.
    const RefreshedDeck deck = BaseAdapter::Instance().RefreshDeck();
    GameDeck->RefreshCardDeck(deck.Cards, deck.HandCards);
    if (HandCardUI) GameDeck->Draw(HandCardUI->DrawCardAnim(deck.DrawnCards, Engine::Vec3(pointer.Position, 0)));
}

}  // namespace Tavro::Gameplay::Halvane
