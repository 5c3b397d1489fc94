#pragma once

#include <cstdint>
#include <vector>

#include "ui/view/ui_base.h"

namespace Tavro::Gameplay::Halvane {

class BattleCard;

/// The panel in which the player narrows a card list. A choice is selected while its mark is active, and takes effect
/// when the panel closes.
class UIFilterHelper : public UIHelper {
public:
    void CloseUI() override;

    // Bit n stands for the enumerator of value n; a mask of 0 lets every card pass.
    int32_t FilterRarity() const { return _filterRarity; }
    int32_t FilterUnitType() const { return _filterUnitType; }
    int32_t FilterElement() const { return _filterElement; }

    static void Describe(Engine::Type<UIFilterHelper>& type);

private:
    // In the order of their enumerations.
    std::vector<Engine::Ref<Engine::SceneObject>> _listRarity, _listUnitType, _listElement;
    Engine::Ref<Engine::SceneObject> _activeMark;  // while some cards are left out
    int32_t _filterRarity = 0, _filterUnitType = 0, _filterElement = 0;
};

/// Whether a list shows the card. Without a panel it shows all.
bool PassesFilter(const UIFilterHelper* panel, const BattleCard& card);

}  // namespace Tavro::Gameplay::Halvane
