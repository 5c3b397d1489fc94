/*
 * Enters the card widgets and the hand layout test into the type registry, and a class missing
 * from the list stays unregistered by it.
 */
#include "battle/screens/cards/card_widget_types.h"

#include "battle/screens/cards/hand_card_test.h"
#include "battle/screens/cards/ui_card.h"
#include "battle/screens/cards/ui_card_info.h"
#include "battle/screens/cards/ui_mana_cost.h"

namespace Tavro::Gameplay::Halvane {

void RegisterCardWidgetTypes(Engine::TypeRegistry& types) {
    types.Add<UICard, UICardUnit, UICardGroup, UICardInfo, UICardTweener, UIManaCost, UIBattleManaCost, HandCardTest>();
}

}  // namespace Tavro::Gameplay::Halvane
