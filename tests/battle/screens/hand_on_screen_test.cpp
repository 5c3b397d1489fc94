/*
 * Plays cards from the hand with drags and taps in a running arcade battle, and checks what the
 * screen shows and what reaches the field. The fixture enters the battle with a known hand;
 * HoldEnergyAt then stops the clock and sets an exact energy, so that costs and masks can be
 * compared with fixed numbers. Setting the time scale back to 1 lets the ticks go on, which
 * replace the played card, refill the energy and bring the unit onto the field.
 */
#include <gtest/gtest.h>

#include "battle/screens/cards/ui_card_unit.h"
#include "battle/screens/hand/ui_energy_bar.h"
#include "battle/screens/sides.h"
#include "engine/canvas/canvas_image.h"
#include "engine/render/particle_system.h"
#include "framework/message_cmd.h"
#include "simulation/unit_base.h"
#include "support/game/playing.h"

namespace Tavro::Gameplay::Halvane {
namespace {

// By slot they cost 2, 3, 4 and 5.
const std::vector<int32_t> Hand = {100010100, 100030100, 100010200, 100040400};

class HandOnScreen : public testing::Test, public Foundation::Tracked {
protected:
    void SetUp() override {
        ASSERT_TRUE(EnterArcadeBattle(_game, {.Cards = Hand}));
        _game.Run(0.5);  // the hand is in, and the energy still 5
    }

    /// Stops the battle, and the energy with it.
    void HoldEnergyAt(int32_t whole, int64_t thousandths = 0) {
        // With the clock stopped no energy flows in, so the amount set below stays exact until a
        // test starts the clock again.
        _game.Clock.SetTimeScale(0);
        _game.Frame(10);
        auto& status = *HVBattleAgent::Instance().PlayerBattleInfoData();
        status.UpdateFromPlayerTickInfoData({.Mana = whole, .ManaTicking = thousandths});
        // The bar is set along with the status, so that what is shown and what is paid from agree
        // while the clock stands.
        Bar().SetCurrentEnergy(status.FloatMana());
    }

    UIEnergyBar& Bar() const { return *_game.Game.Scenes.FindFirst<UIEnergyBar>(); }
    // Tests count slots from 0 but the card group from 1. Selected() counts from 1 as well, and
    // gives -1 when no card is chosen.
    UICardUnit& Slot(int slot) const { return *_game.Find("HandCards")->Get<UICardGroup>()->GetCard(slot + 1); }
    static int32_t Selected() { return PlayersHand()->HandCardUI()->CurrentSelect(); }
    static const auto& Units() { return HVBattleAgent::Instance().BattleField()->UnitMap(); }

    WholeGame _game;
};

TEST_F(HandOnScreen, APlayedCardIsPaidForAndReplacedAndDearerOnesWaitBehindTheirMasks) {
    // Taken before the play, as the slots and the deck change with it.
    const CardPtr before[] = {CardInSlot(0), CardInSlot(1), CardInSlot(2), CardInSlot(3)};
    const CardList waiting = PlayersHand()->GameDeck()->CardDeck.Cards();
    ASSERT_EQ(before[1]->Cost, 3);
    ASSERT_EQ(before[2]->Cost, 4);
    HoldEnergyAt(5, 250);

    std::vector<std::string> heard;
    // Records the names of the messages in the order they are sent, since listeners depend on that
    // order, for instance on UseCard coming before CardEndDrag.
    MessageSystem::MessageManager::OnBroadcastStartEvent.Add(
        this, [&](const MessageSystem::MessageName& name) { heard.emplace_back(name.Text); });
    // A drag of a single frame, so that the Dragging messages appear once each in the list.
    _game.Drag(ScreenPointOfSlot(1), ScreenPointOf({0, -6.5f}), /*release=*/true, /*frames=*/1);
    std::erase(heard, "DisplayCard");  // of the tick that follows
    EXPECT_EQ(
        std::exchange(heard, {}),
        (std::vector<std::string>{"BeginDrag", "CardBeginDrag", "SetNameOffset", "OpenUnitMarker", "RefreshFieldColor",
                                  "Dragging", "CardDragging", "ShowUnitMarker", "EndDrag", "UseCard", "CardEndDrag",
                                  "CloseUnitMarker", "CloseUnitMarker", "CloseUnitMarker"}));

    // 5.25 less the cost of 3 leaves 2.25; the number beside the bar shows the whole part.
    EXPECT_EQ(Bar().CurrentEnergy(), 2.25f);
    EXPECT_EQ(_game.TextOf("EnergyBar/Number"), "2");
    for (int cell = 0; cell < 10; ++cell) {
        const auto* sparks = _game.Find("Spent" + std::to_string(cell))->Get<Engine::ParticleSystem>();
        // The payment runs from 5.25 down to 2.25, so the sparks fly from the three cells 2, 3 and
        // 4.
        EXPECT_EQ(sparks->IsPlaying(), cell >= 2 && cell <= 4) << cell;
    }
    const auto& wipe = *Slot(2).Object().FindRecursively("Shade")->Get<Engine::CanvasImage>();
    EXPECT_FALSE(Slot(0).IsMask());
    // The card costs 4 and 2.25 is there: 1.75 / 4 = 0.4375 of it is still covered.
    EXPECT_EQ(wipe.FillAmount(), 0.4375f);

    _game.Clock.SetTimeScale(1);
    _game.Run(0.2);
    for (int slot = 0; slot < 4; ++slot)
        EXPECT_EQ(CardInSlot(slot), slot == 1 ? waiting[0] : before[slot]);
    EXPECT_EQ(_game.Find("NextCard")->GetInChildren<IUICard>()->CardData(), waiting[1]);
    EXPECT_EQ(Selected(), -1);

    // Seconds until the energy reaches 4. As 0.2 have already passed, the first check comes 0.3
    // seconds too early and the second 0.2 late.
    const double missing = 1.75 / Bar().Speed();
    _game.Run(missing - 0.5);
    EXPECT_TRUE(Slot(2).IsMask() && wipe.FillAmount() > 0);
    _game.Run(0.5);
    EXPECT_FALSE(Slot(2).IsMask());
    EXPECT_LT(wipe.FillAmount(), 0.02f);
}

TEST_F(HandOnScreen, OnlyADropThatCannotBePaidForWarnsAndAMissKeepsCardAndMask) {
    HoldEnergyAt(3);
    // Dropped beside the field: nothing is paid, no warning appears, and the card stays chosen
    // with the deploy mask open.
    _game.Drag(ScreenPointOfSlot(0), _game.PlaceOf("NextCard"));
    EXPECT_EQ(Bar().CurrentEnergy(), 3);
    EXPECT_EQ(Selected(), 1);
    EXPECT_TRUE(_game.Find("DeployMask"));
    EXPECT_EQ(_game.TextOf("WarningText"), "");

    ASSERT_EQ(CardInSlot(3)->Cost, 5);
    // Costs 5 with 3 there. Two short is too much to wait for, so the drop is refused with a
    // warning and no unit appears.
    DragCard(_game, 3, {1, -6.5f});
    EXPECT_EQ(Bar().CurrentEnergy(), 3);
    _game.Clock.SetTimeScale(1);
    _game.Run(0.5);
    EXPECT_TRUE(_game.IsShown("EnergyWarning") && _game.ShowsText("魔力不足"));
    _game.Screenshot("battle_energy_warning");
    EXPECT_EQ(Units().size(), 0u);

    // One energy short, it waits on the field.
    HoldEnergyAt(3, 900);
    DragCard(_game, 3, {1, -6.5f}, /*release=*/false);
    EXPECT_EQ(_game.TextOf("EnergyNeeded"), "3/5");
    // Raised while the card is still held, so the label has to follow: it shows whole energy, 3.9
    // as 3 and 4.5 as 4.
    HoldEnergyAt(4, 500);
    EXPECT_EQ(_game.TextOf("EnergyNeeded"), "4/5");
    _game.Release(ScreenPointOf({1, -6.5f}));
    _game.Clock.SetTimeScale(1);
    _game.Run(0.3);
    _game.Screenshot("battle_waiting_card");
    EXPECT_EQ(Units().size(), 0u);
    EXPECT_TRUE(_game.RunUntil([] { return Units().size() == 1; }, 3));
}

TEST_F(HandOnScreen, ATapOnACardAndOneOnTheFieldPlayIt) {
    // With no card chosen, a tap on the field must do nothing; it must not be remembered for the
    // card tapped next either.
    _game.Tap(ScreenPointOf({2, -6.5f}));
    _game.Tap(ScreenPointOfSlot(1));
    _game.Run(0.3);
    EXPECT_EQ(Selected(), 2);
    EXPECT_TRUE(_game.Find("DeployMask"));
    ASSERT_EQ(Units().size(), 0u);

    _game.Tap(ScreenPointOf({2, -6.5f}));
    _game.Run(0.5);
    ASSERT_EQ(Units().size(), 1u);
    EXPECT_NEAR(HVBattleAgent::Instance().BattleField()->FindUnit(1)->GetPos().X, 2, 0.02f);
    EXPECT_FALSE(_game.Find("DeployMask"));
}

TEST_F(HandOnScreen, ACardThatIsTappedWhileTheLastOneIsStillReplacedIsTheNextToBePlayed) {
    const auto play = [this](int slot) {
        // Enough for any card of this hand, so that a play which fails here does not fail for want
        // of energy.
        HoldEnergyAt(10);
        _game.Clock.SetTimeScale(1);
        DragCard(_game, slot, {1, -6.5f});
    };
    const CardPtr wanted = CardInSlot(0);
    play(3);
    // Tapped before the played card has been replaced. The choice must outlast the replacement,
    // and the next tap on the field plays this card.
    _game.Tap(ScreenPointOfSlot(0));
    _game.Run(0.5);
    EXPECT_EQ(Selected(), 1);
    EXPECT_TRUE(_game.Find("DeployMask"));
    _game.Tap(ScreenPointOf({2, -6.5f}));
    _game.Run(0.5);
    EXPECT_EQ(SlotOfCard(wanted->ID), -1);

    // In the played card's own slot nothing can be chosen yet.
    play(3);
    _game.Tap(ScreenPointOfSlot(3));
    _game.Run(0.5);
    EXPECT_EQ(Selected(), -1);
    EXPECT_FALSE(_game.Find("DeployMask"));
}

}  // namespace
}  // namespace Tavro::Gameplay::Halvane
