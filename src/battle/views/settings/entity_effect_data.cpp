/*
 * Registers the effect and sound settings of units and answers lookups in them. GetData finds the
 * setting for an id and level; its events are then found by their own id, or their names are
 * gathered for preloading.
 */
#include "battle/views/settings/entity_effect_data.h"

#include <algorithm>

#include "engine/core/type_registry.h"

namespace Tavro::Gameplay::Halvane {

namespace {

// Serves effect and sound events alike. The result points into the given list, so it holds only
// until that list changes.
template <class Event>
const Event* FirstEventNamed(const std::vector<Event>& events, std::string_view id) {
    const auto found = std::ranges::find(events, id, &Event::ID);
    return found == events.end() ? nullptr : &*found;
}

}  // namespace

void EffectEventData::Describe(Engine::Type<EffectEventData>& type) {
    using Self = EffectEventData;
    type.Fields(TAVRO_MEMBERS(Self, ID, TriggerRatio, MustTrigger, UseTransitionEvent, Loop, EffectStart, EffectFlying,
                              EffectEnd, EffectLink));
}

void EntityEffectSetting::Describe(Engine::Type<EntityEffectSetting>& type) {
    using Self = EntityEffectSetting;
    type.Fields(TAVRO_MEMBERS(Self, ID, LV, EffectHit, EffectEventDatas, AudioEventDatas, AudioTouchDown));
}

const EffectEventData* EntityEffectSetting::FindEffectEvent(std::string_view id) const {
    return FirstEventNamed(EffectEventDatas, id);
}

const AudioEventData* EntityEffectSetting::FindAudioEvent(std::string_view id) const {
    return FirstEventNamed(AudioEventDatas, id);
}

// Adds four names per event, so two events add eight. Names already in the list stay, and repeated
// ones are not filtered out.
void EntityEffectSetting::GetPreloadEffectNames(std::vector<std::string>& names) const {
    for (const auto& event : EffectEventDatas)
        names.insert(names.end(), {event.EffectStart, event.EffectFlying, event.EffectEnd, event.EffectLink});
}

void EntityEffectSetting::GetPreloadAudioNames(std::vector<std::string>& names) const {
    // The name of the sound to load is in Event; ID is only what FindAudioEvent searches by.
    for (const auto& event : AudioEventDatas)
        names.push_back(event.Event);
}

void EntityEffectData::Describe(Engine::Type<EntityEffectData>& type) {
    type.Fields(TAVRO_MEMBERS(EntityEffectData, MonsterEffectSettingList));
}

// The table falls back to the row of level 0 before it gives up, so the warning means that neither
// row exists. It is logged anew on each failed call.
const EntityEffectSetting* EntityEffectData::GetData(int32_t id, int32_t level) const {
    const auto* setting = _table.Find(MonsterEffectSettingList, id, level);
    if (!setting)
        Framework::DebugLogger::LogWarning("[EntityEffectData.GetData] Not found ID: {0}, LV: {1}", id, level);
    return setting;
}

}  // namespace Tavro::Gameplay::Halvane
