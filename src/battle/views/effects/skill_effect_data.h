#pragma once

#include <string>
#include <vector>

#include "battle/views/settings/entity_effect_data.h"

namespace Tavro::Gameplay::Halvane {

/// How a skill looks and sounds at one level.
struct SkillEffectSetting {
    int32_t ID = 0, LV = 0;
    Halvane::EffectEventData EffectEventData;
    Halvane::AudioEventData AudioEventData;

    // Append, empty names too.
    void GetPreloadEffectNames(std::vector<std::string>& names) const;
    void GetPreloadAudioNames(std::vector<std::string>& names) const { names.push_back(AudioEventData.Event); }

    static void Describe(Engine::Type<SkillEffectSetting>& type);
};

class SkillEffectData : public Framework::Config<SkillEffectData>, public IHVEffectData<SkillEffectSetting> {
public:
    static constexpr std::string_view Folder = "HV";

    std::vector<SkillEffectSetting> SkillEffectSettingList;

    const SkillEffectSetting* GetData(int32_t id, int32_t level) const override;

    static void Describe(Engine::Type<SkillEffectData>& type);

private:
    SettingTable<SkillEffectSetting> _table;
};

/// How a unit looks when a spell affect of that level hits it.
struct SkillHitEffectSetting {
    int32_t ID = 0, LV = 0;
    std::string EffectHit;
    /// A texture of ArtSetting's folder.
    std::string GlowHit;

    static void Describe(Engine::Type<SkillHitEffectSetting>& type);
};

class SkillHitEffectData : public Framework::Config<SkillHitEffectData>, public IHVEffectData<SkillHitEffectSetting> {
public:
    static constexpr std::string_view Folder = "HV";

    std::vector<SkillHitEffectSetting> SkillHitEffectList;

    const SkillHitEffectSetting* GetData(int32_t id, int32_t level) const override;

    static void Describe(Engine::Type<SkillHitEffectData>& type);

private:
    SettingTable<SkillHitEffectSetting> _table;
};

}  // namespace Tavro::Gameplay::Halvane
