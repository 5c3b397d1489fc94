#pragma once

#include <cstdint>

#include "simulation/catalogue/catalogue_records.h"

namespace Tavro::Gameplay::Halvane {

class StateDigest;

/// One skill trigger of one unit, with its running state.
struct SkillTriggerCacheData {
    SkillTriggerCacheData(int32_t indexOfSkill, const HVSkillTriggerData& trigger);

    /// Makes it ready to be launched again, or for the first time.
    void Reset(bool isInitialize);
    void AddTo(StateDigest& digest) const;

    int32_t IndexOfSkill;
    const HVSkillTriggerData* AttrData;
    int32_t TargetUid = 0;       ///< of the latest launch
    float OnAffectTime = 0.0f;   ///< seconds until the cast takes effect
    float TotalCastTime = 0.0f;  ///< seconds until it ends
    bool IsSkillCasted = false;
    float CooldownTime = 0.0f;
    int32_t EventCount = 0;  ///< hits or kills since it last fired
};

}  // namespace Tavro::Gameplay::Halvane
