#pragma once

#include "battle/session/hand/hand_views.h"
#include "engine/core/component.h"
#include "ui/cards/card.h"

namespace Tavro::Gameplay::Halvane {

/// A card that paints nothing.
class TestCard : public ICard {
public:
    void RefreshUI(IUICard&) override {}
};

/// Fills a hand with such cards, for trying its layout out.
class HandCardTest : public Engine::Component {
public:
    Engine::Ref<IUIHandCard> HandCard;

    void Test5() { Deal(5); }
    void Test7() { Deal(7); }

    static void Describe(Engine::Type<HandCardTest>& type);

private:
    void Deal(size_t count);
};

}  // namespace Tavro::Gameplay::Halvane
