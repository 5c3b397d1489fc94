#pragma once

#include <memory>
#include <optional>

#include "battle/session/hand/deck.h"

namespace Tavro::Engine {
struct PointerEvent;
}

namespace Tavro::Gameplay::Halvane {

class GameDeck;

/// Where a played card goes.
class IPlayRule {
public:
    virtual ~IPlayRule() = default;
    virtual void UseCard(const CardPtr& card, GameDeck& gameDeck) const = 0;
};

/// Under the cards that wait.
class CycleDeckRule final : public IPlayRule {
public:
    void UseCard(const CardPtr& card, GameDeck& gameDeck) const override;
};

class GraveyardDeckRule final : public IPlayRule {
public:
    void UseCard(const CardPtr& card, GameDeck& gameDeck) const override;
};

struct PlayRuleCreator {
    enum class Type { CycleDeck = 0, Graveyard = 1 };
    static std::unique_ptr<IPlayRule> Create(Type type);
};

/// One player's piles of cards, and the drawing from them. The cards move at once; the hand on screen follows when its
/// animation has ended.
class GameDeck : public Foundation::Tracked {
public:
    explicit GameDeck(std::unique_ptr<IPlayRule> rule, int32_t cardDeckAmount = Deck::Unbounded,
                      int32_t handAmount = Deck::Unbounded, int32_t graveyardAmount = Deck::Unbounded,
                      int32_t tableAmount = Deck::Unbounded);

    Deck Hand, CardDeck, Graveyard, Table;
    CardList NextCards() const { return CardDeck.SearchNextCards(); }

    void SetHandcardUI(IUIHandCard* view) { _uiHandcard = view; }
    void ChangeRule(std::unique_ptr<IPlayRule> rule) { _playRule = std::move(rule); }
    void ChangeNextCardSearch(std::unique_ptr<ISearch> search) { CardDeck.ChangeNextCardSearch(std::move(search)); }

    /// Deals the hand from these cards.
    void GameStart(const CardList& cards);
    void Clear();
    void UseCard(const CardPtr& card) { _playRule->UseCard(card, *this); }
    void Discard(const CardPtr& card);
    /// The hand is these; the other cards wait in their order.
    void RefreshCardDeck(const CardList& newCards, const CardList& newHandCards);

    /// Draws the next card. With an animation of its own the caller has done so, and that is only waited for.
    void Draw(Engine::Routine customDrawCardAnim = {});
    /// Draws until the hand is full.
    void ComplementHand();
    /// Shows the hand and the next card as they are now.
    void Show();

    Foundation::Event<const CardList&> OnDrawCards;

private:
    static Engine::Routine ShowAfter(Engine::Routine animation, Foundation::Ref<GameDeck> deck);

    std::unique_ptr<IPlayRule> _playRule;
    Foundation::Ref<IUIHandCard> _uiHandcard;
};

/// The piles of a battle, moved as the player's status moves its cards.
class DeckController {
public:
    static constexpr int32_t HandSize = 4, DeckSize = 10;

    void Init(IUIHandCard* handCardUI);
    void Release();
    void GameStart(const CardList& cards) { GameDeck->GameStart(cards); }
    void Clear();
    /// The card has been played, with that pointer.
    void UseCard(const CardPtr& card, const Engine::PointerEvent& pointer);

    /// None before Init and after Release.
    std::optional<Halvane::GameDeck> GameDeck;
    Foundation::Ref<IUIHandCard> HandCardUI;
};

}  // namespace Tavro::Gameplay::Halvane
