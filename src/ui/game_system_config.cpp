/*
 * Answers lookups in the presentation settings: the names for tooltip values, the entry for a
 * tooltip line and the layer mask for the hit test.
 */
#include "ui/game_system_config.h"

#include <algorithm>

#include "framework/script_localization.h"

namespace Tavro::Gameplay::Halvane {

std::string CardTipAttrSetting::ValueText(float value) const {
    // A fraction takes the name of its whole part: with three names, 1.7 shows the second.
    // Negative values and those from 3 up are shown as numbers.
    if (value >= 0 && value < static_cast<float>(ValueName.size()))
        return Framework::ScriptLocalization::Get(ValueName[static_cast<size_t>(value)]);
    return Foundation::Format("{0:0.##}", value);
}

void CardTipAttrSetting::Describe(Engine::Type<CardTipAttrSetting>& type) {
    type.Fields(TAVRO_MEMBERS(CardTipAttrSetting, Name, IconName, ValueName));
}

const CardTipAttrSetting* GameSystemConfig::GetCardTipAttr(std::string_view name) const {
    const auto found = std::ranges::find(CardTipAttr, name, &CardTipAttrSetting::Name);
    return found == CardTipAttr.end() ? nullptr : &*found;
}

// The mask is computed from LayerNames, so the configuration must be filled before this runs.
void GameSystemConfig::Init() { Instance().LayerMask = Engine::LayerMask::Of(Instance().LayerNames); }

void GameSystemConfig::Describe(Engine::Type<GameSystemConfig>& type) {
    type.Fields(TAVRO_MEMBERS(GameSystemConfig, LayerNames, RayCastMaxDistance, UnitTypeOrder, ElementOrder,
                              ProfessionElements, CardTipAttr, LobbyScenes, CanDisguisesRarity, DisguisesObjProbability,
                              DisguisesOpenBookProbability));
}

}  // namespace Tavro::Gameplay::Halvane
