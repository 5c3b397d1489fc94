#pragma once

#include "records/card_records.h"
#include "screens/decks/ui_deck_unit.h"
#include "ui/lists/list_binder.h"
#include "ui/view/ui_base.h"

namespace Tavro::Gameplay::Halvane {

/// A compact list of the decks that exist, in which selecting one makes it the deck in use. A unit shows its deck in
/// the children "DeckName" and "Deck_Photo", and "ChangeDeck_Image/Image" while it is selected.
class UIDeckReviewHelper : public UIHelper {
public:
    void Start() override;
    /// Also the number of decks and their limit.
    void ReloadBattleDeck();
    /// Asks the server which deck is in use.
    void Back();

    static void Describe(Engine::Type<UIDeckReviewHelper>& type);

protected:
    /// After every selection. `isAnother` tells that it has made another deck the one in use.
    virtual void OnDeckSelected(bool isAnother);

private:
    void OnSelectDeck(UIDeckUnit* unit);

    Engine::Ref<UIDeckGroup> _deckGroup;
    Engine::Ref<Engine::Text> _deckCount, _deckCountLimit;

    ListBinder<UIDeckUnit, HVDeckInfoData> _decks;
};

}  // namespace Tavro::Gameplay::Halvane
