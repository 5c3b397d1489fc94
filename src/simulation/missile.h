/*
 * Describes a skill on its way to a target: who sent it, where it goes, how long it still flies
 * and what it brings along.
 */
#pragma once

#include <limits>
#include <memory>
#include <string>

#include "simulation/catalogue/catalogue_records.h"
#include "simulation/deploy_orders.h"

namespace Tavro::Gameplay::Halvane {

class HVUnitBase;

/// A skill in flight.
struct HVMissile {
    /// The target uid of a missile without one.
    static constexpr int32_t NoTarget = std::numeric_limits<int32_t>::min();

    int32_t SrcId = 0;
    // Shared ownership keeps the source unit's object alive for as long as the missile exists.
    std::shared_ptr<HVUnitBase> SrcUnit;
    HVCamp SrcCamp = HVCamp::Obeserver;
    int32_t TarUid = NoTarget;
    const HVSkillData* TriggerSkill = nullptr;
    float SecsLeft = 0.0f;
    Vector2 TarPos;
    Vector2 Dir;
    bool SearchSubmitCamp = false;
    float AffectRatio = 1.0f;
    bool IsAttackSkill = false;
    std::shared_ptr<const HVCustomData> CustomData;
};
std::string ToText(const HVMissile& missile);

}  // namespace Tavro::Gameplay::Halvane
