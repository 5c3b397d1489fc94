/*
 * Keeps ordered piles of cards and a registry that finds them by number. Index 0 is the top: Add
 * appends at the back and the default search takes the front, so by default a deck runs as a
 * queue. Adding, removing, moving and shuffling raise their events once the cards have changed.
 * DeckManager looks a deck up and passes the call on to it.
 */
#include "battle/session/hand/deck.h"

#include <algorithm>
#include <span>

#include "framework/debug_logger.h"
#include "ui/cards/card.h"

namespace Tavro::Gameplay::Halvane {

using Framework::DebugLogger;

CardList DefaultSearch::Search(const CardList& sourceCards) const {
    if (sourceCards.empty()) return {};
    return {sourceCards.front()};
}

Deck::Deck(std::string name, int32_t maxAmount, CardList cards)
    : Name(std::move(name)), MaxAmount(maxAmount), _cards(std::move(cards)) {}

// A negative MaxAmount is never full, while 0 is full from the start.
bool Deck::HasRoom() const {
    if (IsFull()) DebugLogger::LogWarning("Deck is full, MaxAmount:{0}", MaxAmount);
    return !IsFull();
}

bool Deck::Add(CardPtr card) {
    if (!HasRoom()) return false;
    _cards.push_back(card);
    OnAdd(Name, card);
    return true;
}

void Deck::AddCards(const CardList& cards) {
    for (const auto& card : cards) {
        if (!Add(card)) return;
    }
}

CardPtr Deck::Remove(CardPtr card) {
    if (_cards.empty()) {
        DebugLogger::LogWarning("Deck is empty.");
        return nullptr;
    }
    // Cards match by pointer, not by ID, and a card held twice loses only its first place.
    const auto found = std::ranges::find(_cards, card);
    if (found == _cards.end()) {
        DebugLogger::LogWarning("Deck haven't this card. Card ID:{0}", card ? card->ID : 0);
        return nullptr;
    }
    _cards.erase(found);
    OnRemove(Name, card);
    return card;
}

// The list comes by value, so erasing from _cards can't upset the loop even when the deck's own
// cards are passed.
void Deck::RemoveCards(CardList cards) {
    for (auto& card : cards)
        Remove(std::move(card));
}

void Deck::PutAt(CardPtr card, int32_t index) {
    _cards.insert(_cards.begin() + std::clamp(index, 0, Amount()), std::move(card));
}

void Deck::Insert(CardPtr card, int32_t index) {
    if (HasRoom()) PutAt(std::move(card), index);
}

void Deck::Move(CardPtr card, int32_t index) {
    if (!Remove(card)) return;
    // PutAt doesn't ask for room: a deck that started overfull would still be full after the
    // removal, and the card would be lost. The index counts in the shortened pile: moving A to 2
    // in [A, B, C] leaves [B, C], then gives [B, C, A].
    PutAt(card, index);
    OnMoveCard(Name, card, index);
}

void Deck::Shuffle(int32_t reserved) {
    // With 5 cards and 2 reserved, only places 2 to 4 are shuffled. The clamp keeps the offset
    // within the pile, as subspan needs.
    auto loose = std::span(_cards).subspan(static_cast<size_t>(std::clamp(reserved, 0, Amount())));
    _rand.Shuffle(loose);
    OnShuffle(Name);
}

CardList Deck::PopNextCards() {
    CardList next = SearchNextCards();
    RemoveCards(next);
    return next;
}

void Deck::ChangeNextCardSearch(std::unique_ptr<ISearch> search) {
    // SearchNextCards dereferences the search unchecked, so null is turned away and the old search
    // stays.
    if (!search) return DebugLogger::LogError("search can't be null");
    _nextCardSearch = std::move(search);
}

// --- Decks by number ---

Deck* DeckManager::CreateDeck(int32_t index, std::string name, int32_t maxAmount) {
    const auto [deck, isNew] = _decks.try_emplace(index, std::move(name), maxAmount);
    if (isNew) return &deck->second;
    DebugLogger::LogError("Already have the same index. Index:{0}", index);
    return nullptr;
}

Deck* DeckManager::GetDeck(int32_t deckIndex) {
    if (const auto deck = _decks.find(deckIndex); deck != _decks.end()) return &deck->second;
    DebugLogger::LogError("Can't find deck. DeckIndex:{0}", deckIndex);
    return nullptr;
}

void DeckManager::SelectDeck(int32_t index) {
    if (!_decks.contains(index)) return DebugLogger::LogError("Can't find deck. Index:{0}", index);
    _currentDeck = GetDeck(index);
}

void DeckManager::AddCard(int32_t deckIndex, CardPtr card) {
    if (Deck* deck = GetDeck(deckIndex)) deck->Add(std::move(card));
}

bool DeckManager::RemoveCard(int32_t deckIndex, CardPtr card) {
    Deck* deck = GetDeck(deckIndex);
    if (deck) deck->Remove(std::move(card));
    return deck != nullptr;
}

void DeckManager::RemoveCards(int32_t deckIndex, CardList cards) {
    if (Deck* deck = GetDeck(deckIndex)) deck->RemoveCards(std::move(cards));
}

void DeckManager::Insert(int32_t deckIndex, CardPtr card, int32_t index) {
    if (Deck* deck = GetDeck(deckIndex)) deck->Insert(std::move(card), index);
}

void DeckManager::Move(int32_t deckIndex, CardPtr card, int32_t index) {
    if (Deck* deck = GetDeck(deckIndex)) deck->Move(std::move(card), index);
}

void DeckManager::Clear(int32_t deckIndex) {
    if (Deck* deck = GetDeck(deckIndex)) deck->Clear();
}

void DeckManager::Reset() {
    // This points into _decks and would dangle once the map is cleared.
    _currentDeck = nullptr;
    _decks.clear();
}

}  // namespace Tavro::Gameplay::Halvane
