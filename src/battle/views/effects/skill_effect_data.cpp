/*
 * Finds the look and sound of a skill, or the look of a hit, by id and level. The settings sit in
 * lists that are described to the type registry, and each lookup searches its list through the
 * table kept beside it.
 */
#include "battle/views/effects/skill_effect_data.h"

#include "engine/core/type_registry.h"

namespace Tavro::Gameplay::Halvane {

using Framework::DebugLogger;

void SkillEffectSetting::Describe(Engine::Type<SkillEffectSetting>& type) {
    using Self = SkillEffectSetting;
    type.Fields(TAVRO_MEMBERS(Self, ID, LV, EffectEventData, AudioEventData));
}

// The names go behind those already in the list, and duplicates are kept.
void SkillEffectSetting::GetPreloadEffectNames(std::vector<std::string>& names) const {
    const auto& event = EffectEventData;
    names.insert(names.end(), {event.EffectStart, event.EffectFlying, event.EffectEnd, event.EffectLink});
}

void SkillEffectData::Describe(Engine::Type<SkillEffectData>& type) {
    type.Fields(TAVRO_MEMBERS(SkillEffectData, SkillEffectSettingList));
}

// A pair that is not found gives null after the warning, so the caller has to check the result
// before using it.
const SkillEffectSetting* SkillEffectData::GetData(int32_t id, int32_t level) const {
    const auto* setting = _table.Find(SkillEffectSettingList, id, level);
    if (!setting) DebugLogger::LogWarning("[SkillEffectSetting.GetData] Not found ID: {0}, LV: {1}", id, level);
    return setting;
}

void SkillHitEffectSetting::Describe(Engine::Type<SkillHitEffectSetting>& type) {
    using Self = SkillHitEffectSetting;
    type.Fields(TAVRO_MEMBERS(Self, ID, LV, EffectHit, GlowHit));
}

void SkillHitEffectData::Describe(Engine::Type<SkillHitEffectData>& type) {
    type.Fields(TAVRO_MEMBERS(SkillHitEffectData, SkillHitEffectList));
}

// Null after the warning, like the skill lookup above; no default setting takes its place.
const SkillHitEffectSetting* SkillHitEffectData::GetData(int32_t id, int32_t level) const {
    const auto* setting = _table.Find(SkillHitEffectList, id, level);
    if (!setting) DebugLogger::LogWarning("[SkillHitEffectData.GetData] Not found ID: {0}, LV: {1}", id, level);
    return setting;
}

}  // namespace Tavro::Gameplay::Halvane
