/*
 * Refreshes the linked hand with five or seven blank cards, on either of two named operations.
 */
#include "battle/screens/cards/hand_card_test.h"

#include <algorithm>

#include "engine/core/type_registry.h"

namespace Tavro::Gameplay::Halvane {

void HandCardTest::Deal(size_t count) {
    CardList cards(count);
    // The lambda runs once per slot, so the cards are separate objects rather than one shared.
    std::ranges::generate(cards, [] { return std::make_shared<TestCard>(); });
    HandCard->Refresh(cards);
}

void HandCardTest::Describe(Engine::Type<HandCardTest>& type) {
    type.Required(TAVRO_MEMBERS(HandCardTest, HandCard));
    type.Operation("Test5", &HandCardTest::Test5).Operation("Test7", &HandCardTest::Test7);
}

}  // namespace Tavro::Gameplay::Halvane
