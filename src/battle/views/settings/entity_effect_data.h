#pragma once

#include <string>
#include <vector>

#include "battle/views/settings/art_setting.h"
#include "battle/views/settings/setting_table.h"

namespace Tavro::Gameplay::Halvane {

/// The effect packs of one moment of a unit or a skill; an empty name is no effect.
struct EffectEventData {
    std::string ID;
    // When an animation state fires it; see StateEvent.
    double TriggerRatio = 0;
    bool MustTrigger = false, UseTransitionEvent = false, Loop = false;
    std::string EffectStart, EffectFlying, EffectEnd, EffectLink;

    static void Describe(Engine::Type<EffectEventData>& type);
};

/// The effects and sounds of a monster or totem at one level.
struct EntityEffectSetting {
    int32_t ID = 0, LV = 0;
    /// Plays on whom this unit hits.
    std::string EffectHit;
    std::vector<EffectEventData> EffectEventDatas;
    std::vector<AudioEventData> AudioEventDatas;
    AudioEventData AudioTouchDown;

    // The first of that id, or null.
    const EffectEventData* FindEffectEvent(std::string_view id) const;
    const AudioEventData* FindAudioEvent(std::string_view id) const;

    // Append those of the events, empty ones too; not the hit and not the touch-down.
    void GetPreloadEffectNames(std::vector<std::string>& names) const;
    void GetPreloadAudioNames(std::vector<std::string>& names) const;

    static void Describe(Engine::Type<EntityEffectSetting>& type);
};

class EntityEffectData : public Framework::Config<EntityEffectData>, public IHVEffectData<EntityEffectSetting> {
public:
    static constexpr std::string_view Folder = "HV";

    std::vector<EntityEffectSetting> MonsterEffectSettingList;

    const EntityEffectSetting* GetData(int32_t id, int32_t level) const override;

    static void Describe(Engine::Type<EntityEffectData>& type);

private:
    SettingTable<EntityEffectSetting> _table;
};

}  // namespace Tavro::Gameplay::Halvane
