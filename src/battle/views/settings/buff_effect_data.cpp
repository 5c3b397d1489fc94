/*
 * Registers the members of the buff looks and finds the look for a buff's id and level.
 */
#include "battle/views/settings/buff_effect_data.h"

#include "engine/core/type_registry.h"

namespace Tavro::Gameplay::Halvane {

void BuffEffectSetting::Describe(Engine::Type<BuffEffectSetting>& type) {
    using Self = BuffEffectSetting;
    type.Fields(TAVRO_MEMBERS(Self, ID, LV, EffectName, ShaderEffect, AlphaModifier));
}

void BuffEffectData::Describe(Engine::Type<BuffEffectData>& type) {
    type.Fields(TAVRO_MEMBERS(BuffEffectData, BuffEffectList));
}

// With rows for levels 0 and 3, level 3 gets its own row and level 2 that of level 0. The result
// points into BuffEffectList.
const BuffEffectSetting* BuffEffectData::GetData(int32_t id, int32_t level) const {
    const auto* setting = _table.Find(BuffEffectList, id, level);
    if (!setting) Framework::DebugLogger::LogWarning("[BuffEffectData.GetData] Not found ID: {0}, LV: {1}", id, level);
    return setting;
}

}  // namespace Tavro::Gameplay::Halvane
