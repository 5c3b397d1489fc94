#pragma once

#include "ui/view/engine_names.h"

namespace Tavro::Gameplay::Halvane {

class ICard;

/// The cost of a card that was played: the template "cards/mana_cost", which ends itself.
class UIManaCost : public Engine::Component {
public:
    /// One below 0 changes nothing.
    void SetManaCost(int mana);
    void Destroy() { Object().Destroy(); }

    static void Describe(Engine::Type<UIManaCost>& type);

private:
    Engine::Ref<Engine::Text> _manaText;
};

/// Shows one where each of the player's cards is deployed. It stands on an overlay canvas.
class UIBattleManaCost : public Engine::Component {
public:
    void UseCardAction(ICard* card, const Engine::Vec3& position);

    static void Describe(Engine::Type<UIBattleManaCost>& type);

private:
    void OnCreate() override;

    Engine::Ref<UIManaCost> _manaCost;  // the template
};

}  // namespace Tavro::Gameplay::Halvane
