#pragma once

#include <memory>

#include "battle/screens/cards/ui_card_unit.h"
#include "screens/decks/ui_deck_unit.h"
#include "ui/lists/list_binder.h"
#include "ui/view/ui_base.h"

namespace Tavro::Gameplay::Halvane {

class BattleCard;

/// The most decks that a player may hold. A deck's id is its slot, from 0.
int32_t DeckSlotCount();

/// The lobby's page of decks: the one in use with its cards, and a unit for every slot, whose Index is the slot + 1.
class UIDeckListHelper : public UIHelper {
public:
    void Start() override;
    void ReloadBattleDeck();
    /// The using marks, and the deck in use.
    void RefreshDeck();
    /// Makes the deck of the unit with that Index the one in use.
    void OnSelectDeck(int index);

    static void Describe(Engine::Type<UIDeckListHelper>& type);

private:
    void OnNewDeck(UIDeckUnit* unit);
    void OnClickDeck(UIUnit* unit);
    void OnSelectDeckUI(UIUnit* unit);
    void OnEditDeck(UIUnit* unit);
    void OnCreateDeck(UIUnit* unit, Framework::SceneAdditiveHelper* forward);
    void OnSetSelected(UIUnit* unit);

    Engine::Ref<UIDeckGroup> _deckGroup;
    Engine::Ref<UICardGroup> _cardGroup;
    Engine::Ref<UIDeckUnit> _usingDeck;

    ListBinder<UICardUnit, std::shared_ptr<BattleCard>> _listcards;
};

}  // namespace Tavro::Gameplay::Halvane
