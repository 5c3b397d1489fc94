#pragma once

#include <functional>
#include <optional>

#include "battle/session/hand/energy.h"
#include "battle/session/hand/game_deck.h"
#include "engine/core/layers.h"
#include "engine/input/pointer_event.h"

namespace Tavro::Gameplay::Halvane {

/// What became of a dropped card. Cache: it waits for energy that is about to come.
TAVRO_ENUM(ClickResult, int32_t, Success = 0, Cache = 1, Fail = 2)

/// Where a card is to go, as the markers showed it at the drop.
struct CardAim {
    Engine::Vec3 Position{0};
    int32_t TargetUid = 0;
};

/// The player's hand in a battle. It turns drags and taps into plays: it pays for the card, tells its owner, who sends
/// it to the field, and draws the next one.
class CardGameManager : public Foundation::Tracked {
public:
    /// From now on it hears of the pointer. Either view may be missing.
    void Init(IUIHandCard* handCardUI, IUIEnergy* energyUI, int32_t manaMax);
    void Release();
    void GameStart(const CardList& cards) { DeckController.GameStart(cards); }
    void Clear() { DeckController.Clear(); }
    /// Takes over a hand and an energy that the server has put right.
    void Restore(const CardList& cards, const CardList& handCards);

    /// One attempt to play the card. Whichever card waited until now no longer does.
    ClickResult UseCard(CardPtr card, Engine::Pointer pointer);
    /// It is in the hand and can be paid for.
    bool CheckUseCard(const ICard& card) const;
    /// It can be paid for once the energy has risen by its rate.
    bool CheckCacheCard(const ICard& card) const;
    /// Whether that point of the screen shows a collider of those layers.
    static bool Raycast(const Engine::Vec2& screenPosition, float maxDistance, Engine::LayerMask layerMask);
    /// No other finger holds a card.
    bool IsOneTouch(int pointerId) const { return _currentPointerId == 0 || _currentPointerId == pointerId; }

    // Null before Init and after Release.
    Halvane::GameDeck* GameDeck() { return DeckController.GameDeck ? &*DeckController.GameDeck : nullptr; }
    Halvane::Energy* Energy() { return EnergyController.Energy ? &*EnergyController.Energy : nullptr; }
    IUIHandCard* HandCardUI() const { return DeckController.HandCardUI.Get(); }
    IUIEnergy* EnergyUI() const { return EnergyController.EnergyUI.Get(); }

    /// Asked once for each drop; a card that has to wait keeps the answer.
    std::function<CardAim(const ICard&)> TakeAim;
    /// The card is paid for and still has its slot.
    Foundation::Event<const CardPtr&, CardAim> OnUseCard;

    Halvane::DeckController DeckController;
    Halvane::EnergyController EnergyController;

private:
    struct Drop {
        CardPtr Card;
        Engine::Pointer Pointer;
        CardAim Aim;
    };
    struct Listening : Foundation::Tracked {};

    ClickResult Play(const Drop& drop);
    CardPtr SelectedCard() const;
    static bool IsOverField();

    void OnBeginDrag(const Engine::Pointer& pointer);
    void OnDrag(const Engine::Pointer& pointer);
    void OnEndDrag(const Engine::Pointer& pointer);
    void OnFightEnd();
    void OnValueChange();
    void MaskCards();

    std::optional<Listening> _listening;
    Engine::Pointer _dragging;
    int _currentPointerId = 0;
    std::optional<Drop> _cacheCard;
};

/// The field's touch surface: a tap on it plays the selected card there.
class ClickableObj : public Engine::Component, public Engine::IPressHandler, public Engine::IClickHandler {
public:
    void OnPointerDown(const Engine::Pointer& pointer) override;
    void OnPointerClick(const Engine::Pointer& pointer) override;
    static void Describe(Engine::Type<ClickableObj>&) {}
};

}  // namespace Tavro::Gameplay::Halvane
