#pragma once

#include <cstdint>
#include <vector>

#include "battle/simulation/catalogue_enums.h"

namespace Tavro::Gameplay::Halvane {

/// What a deploy, a unit or a skill carries along for whoever acts on it later; told apart by type.
struct HVCustomData {
    virtual ~HVCustomData() = default;
};

/// The damage of an affect, fixed when its skill is cast, with the caster's attack buffs applied.
struct HVSpellAffectPresetCustomData : HVCustomData {
    int32_t DamagePreset = 0;
};

/// What a created unit takes from the unit or affect that created it.
struct HVAutoDeployMonsterCustomData : HVCustomData {
    int32_t HpMax = 0;
    float HpRatio = 0;  ///< the share of HpMax that it starts with
    int32_t TargetId = 0;
    int32_t SourceUid = 0;  ///< -1 when no unit created it
    int32_t SourceId = 0;
    int32_t Level = 0;
    bool IgnoreBornSkillTriggers = false;
    HVDeployInitPosType DeployInitPosType{};
    float ModelScale = 0;
    std::vector<int32_t> SkillTriggerIds;
    std::vector<int32_t> SkillTriggerLvs;
    int32_t AutoDeployId = 0;
};

}  // namespace Tavro::Gameplay::Halvane
