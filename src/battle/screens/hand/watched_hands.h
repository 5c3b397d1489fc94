#pragma once

#include <vector>

#include "battle/screens/cards/ui_card.h"
#include "battle/session/hand/energy.h"

namespace Tavro::Gameplay::Halvane {

class HVPlayerBattleStatus;
class UIEnergyBar;
struct HVCard;
struct HVDeployInfoData;

/// One side's cards and energy in a battle that is only watched. It follows the cards as they reach the field.
class WatchedHand : public Engine::Component {
public:
    bool IsOwnSide = false;

    /// Null when the battle has none for this side; the view then stays as it is.
    HVPlayerBattleStatus* OwnBattleInfoData() const;

    static void Describe(Engine::Type<WatchedHand>& type);

protected:
    void OnCreate() override;
    /// After every tick.
    virtual void ManaRecoveryChange(float regenFactor);
    virtual void DeployCardAction(const HVDeployInfoData& deploy) = 0;

    std::vector<Engine::Ref<UIUnit>> _cardBoxList;
    std::vector<Engine::Ref<UICard>> _cardList;

private:
    Engine::Ref<Engine::Text> _energyText;
};

/// An observer isn't shown a hand: the boxes fill with the cards that the side has played so far.
class UIHandCardObserver : public WatchedHand {
public:
    static void Describe(Engine::Type<UIHandCardObserver>& type) { type.Inherit<WatchedHand>(); }

private:
    void DeployCardAction(const HVDeployInfoData& deploy) override;
    void Reveal(UIUnit& box, UICard& face, CardPtr card);
};

/// A replay's hand and next card. A recorded command names no slot, so this view moves the side's cycle on itself.
class UIHandCardReplay : public WatchedHand {
public:
    Halvane::EnergyController EnergyController;

    void RefreshHandCard();
    void RefreshNextCard();

    static void Describe(Engine::Type<UIHandCardReplay>& type);

private:
    void OnCreate() override;
    void OnStart() override;
    void OnDestroy() override { EnergyController.Release(); }
    void ManaRecoveryChange(float regenFactor) override;
    void DeployCardAction(const HVDeployInfoData& deploy) override;
    /// Shows the card at that place of the cycle.
    void SetCardData(const Engine::Ref<UICard>& face, size_t place) const;

    Engine::Ref<UICard> _nextCard;
    Engine::Ref<UIEnergyBar> _energyBarUI;  // without one, the energy is only a number
};

}  // namespace Tavro::Gameplay::Halvane
