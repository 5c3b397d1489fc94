/*
 * Turns the active marks of the filter panel into three bit masks and tests cards against them.
 * CloseUI is where the masks are rebuilt, so a list filtered while the panel is open still gets
 * the previous choice. A card has to pass all three masks.
 */
#include "screens/collection/filter_helper.h"

#include "engine/core/scene_object.h"
#include "engine/core/type_registry.h"
#include "simulation/catalogue/catalogue.h"
#include "ui/cards/battle_card.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

namespace {

// Shifting a 32-bit value by 32 or more is undefined, so both functions below stop short of it.
constexpr uint32_t MaskBits = 32;

int32_t MaskOfMarks(const std::vector<Engine::Ref<Engine::SceneObject>>& marks, uint32_t firstBit) {
    int32_t mask = 0;
    for (uint32_t i = 0; i < marks.size() && firstBit + i < MaskBits; ++i) {
        // With firstBit 1, active marks at 0 and 2 set bits 1 and 3, a mask of 10. A null mark
        // selects nothing but still takes up its bit.
        if (marks[i] && marks[i]->IsActiveSelf()) mask |= 1 << (firstBit + i);
    }
    return mask;
}

template <class Enum>
bool MaskAdmits(int32_t mask, Enum value) {
    const auto bit = static_cast<uint32_t>(value);
    return mask == 0 || (bit < MaskBits && ((mask >> bit) & 1) != 0);
}

}  // namespace

void UIFilterHelper::Describe(Engine::Type<UIFilterHelper>& type) {
    type.Inherit<UIHelper>();
    type.Fields(TAVRO_MEMBERS(UIFilterHelper, _listRarity, _listUnitType, _listElement, _activeMark));
}

void UIFilterHelper::CloseUI() {
    _filterRarity = MaskOfMarks(_listRarity, /*firstBit=*/0);
    // The first mark of these two lists stands for the enumerator of value 1, that of rarity for
    // value 0.
    _filterUnitType = MaskOfMarks(_listUnitType, /*firstBit=*/1);
    _filterElement = MaskOfMarks(_listElement, /*firstBit=*/1);
    UISafeSet::SetActive(_activeMark, _filterRarity != 0 || _filterUnitType != 0 || _filterElement != 0);
    UIHelper::CloseUI();
}

bool PassesFilter(const UIFilterHelper* panel, const BattleCard& card) {
    if (!panel) return true;
    if (!MaskAdmits(panel->FilterRarity(), card.Rarity) || !MaskAdmits(panel->FilterUnitType(), card.UnitType))
        return false;
    if (panel->FilterElement() == 0) return true;
    // The catalogue is only asked once an element is selected; a card without a level 1 record
    // then fails.
    const HVCardData* row = HVUnitDataMgr::GetCardData(card.ID, 1, /*isStrictMode=*/true);
    return row && MaskAdmits(panel->FilterElement(), row->ElementType);
}

}  // namespace Tavro::Gameplay::Halvane
