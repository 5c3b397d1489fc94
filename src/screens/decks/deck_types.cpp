/*
 * Registers the types of the deck screens with the engine in one call, the units and groups along
 * with the helpers that use them. UIDeckReviewHelper stands ahead of UIDeckCardViewHelper, which
 * inherits from it.
 */
#include "engine/core/type_registry.h"
#include "screens/decks/copy_deck.h"
#include "screens/decks/deck_card_view.h"
#include "screens/decks/deck_list.h"
#include "screens/decks/deck_review.h"
#include "screens/decks/own_hero.h"
#include "screens/decks/profession_choice.h"
#include "screens/decks/ui_scroll_deck_group_helper.h"

namespace Tavro::Gameplay::Halvane {

void RegisterDeckTypes(Engine::TypeRegistry& types) {
    types.Add<UIDeckListHelper, UIDeckReviewHelper, UIDeckCardViewHelper, UILobbyCardEditorCharacterSelectHelper,
              UIProfessionHelper, UICopyDeckHelper, UIDeckUnit, UIDeckGroup, UIScrollDeckGroupHelper, UIOwnHero>();
}

}  // namespace Tavro::Gameplay::Halvane
