#pragma once

#include <string>
#include <vector>

#include "battle/views/settings/art_setting.h"
#include "battle/views/settings/setting_table.h"

namespace Tavro::Gameplay::Halvane {

/// How a unit looks while a buff of that level is on it.
struct BuffEffectSetting {
    int32_t ID = 0, LV = 0;
    std::string EffectName;
    /// No tint while its colour is clear.
    ShaderSetting ShaderEffect;
    /// The model's opacity.
    float AlphaModifier = 1;

    static void Describe(Engine::Type<BuffEffectSetting>& type);
};

class BuffEffectData : public Framework::Config<BuffEffectData>, public IHVEffectData<BuffEffectSetting> {
public:
    static constexpr std::string_view Folder = "HV";

    std::vector<BuffEffectSetting> BuffEffectList;

    const BuffEffectSetting* GetData(int32_t id, int32_t level) const override;

    static void Describe(Engine::Type<BuffEffectData>& type);

private:
    SettingTable<BuffEffectSetting> _table;
};

}  // namespace Tavro::Gameplay::Halvane
