#pragma once

#include <map>
#include <memory>
#include <string>

#include "battle/session/hand/hand_views.h"
#include "foundation/random.h"

namespace Tavro::Gameplay::Halvane {

/// Picks cards out of a deck.
class ISearch {
public:
    virtual ~ISearch() = default;
    virtual CardList Search(const CardList& sourceCards) const = 0;
};

/// The top card.
class DefaultSearch final : public ISearch {
public:
    CardList Search(const CardList& sourceCards) const override;
};

/// A named pile of cards, the top one first. What it refuses, it logs.
class Deck {
public:
    static constexpr int32_t Unbounded = -1;

    /// The cards that it starts with may be more than it would take.
    Deck(std::string name, int32_t maxAmount, CardList cards = {});

    std::string Name;
    int32_t MaxAmount;

    const CardList& Cards() const { return _cards; }
    int32_t Amount() const { return static_cast<int32_t>(_cards.size()); }
    bool IsFull() const { return MaxAmount >= 0 && Amount() >= MaxAmount; }

    bool Add(CardPtr card);
    /// Stops at the first that is refused.
    void AddCards(const CardList& cards);
    /// The card, or null when it isn't there.
    CardPtr Remove(CardPtr card);
    void RemoveCards(CardList cards);
    /// Without an event. An index beyond either end means that end.
    void Insert(CardPtr card, int32_t index);
    void Move(CardPtr card, int32_t index);
    /// So many cards at the top stay where they are.
    void Shuffle(int32_t reserved = 0);
    /// Without an event.
    void Clear() { _cards.clear(); }

    /// The cards that would be drawn next; Pop takes them out.
    CardList SearchNextCards() const { return Search(*_nextCardSearch); }
    CardList PopNextCards();
    CardList Search(const ISearch& search) const { return search.Search(_cards); }
    void ChangeNextCardSearch(std::unique_ptr<ISearch> search);

    // Each with the deck's name.
    Foundation::Event<const std::string&> OnShuffle;
    Foundation::Event<const std::string&, const CardPtr&, int32_t> OnMoveCard;
    Foundation::Event<const std::string&, const CardPtr&> OnAdd, OnRemove;

private:
    bool HasRoom() const;
    void PutAt(CardPtr card, int32_t index);

    CardList _cards;
    Foundation::Random _rand;
    std::unique_ptr<ISearch> _nextCardSearch = std::make_unique<DefaultSearch>();
};

/// Decks by number. What is asked of a deck that isn't there is logged.
class DeckManager {
public:
    /// Null when the number is taken.
    Deck* CreateDeck(int32_t index, std::string name, int32_t maxAmount);
    Deck* GetDeck(int32_t deckIndex);
    void SelectDeck(int32_t index);
    Deck* CurrentDeck() const { return _currentDeck; }

    void AddCard(int32_t deckIndex, CardPtr card);
    /// Whether there is such a deck.
    bool RemoveCard(int32_t deckIndex, CardPtr card);
    void RemoveCards(int32_t deckIndex, CardList cards);
    void Insert(int32_t deckIndex, CardPtr card, int32_t index);
    void Move(int32_t deckIndex, CardPtr card, int32_t index);
    void Clear(int32_t deckIndex);
    void Reset();

private:
    std::map<int32_t, Deck> _decks;
    Deck* _currentDeck = nullptr;
};

}  // namespace Tavro::Gameplay::Halvane
