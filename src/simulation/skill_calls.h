#pragma once

#include <memory>
#include <optional>
#include <stdexcept>

#include "simulation/catalogue/catalogue_records.h"
#include "simulation/deploy_orders.h"
#include "simulation/spell_affect_range.h"

namespace Tavro::Gameplay::Halvane {

class HVEntityUnit;
class HVUnitBase;

/// A skill being used: everything that its effects need to know.
struct SkillCall {
    const HVSkillData* SkillData = nullptr;
    HVCamp SrcCamp = HVCamp::Obeserver;  ///< on whose behalf
    HVUnitBase* SrcUnit = nullptr;
    HVEntityUnit* TarEntityUnit = nullptr;
    Vector2 TarPos;
    Vector2 NormalDir;
    bool SearchSubmitCamp = false;  ///< whether targets are told apart by the camp that they serve
    float AffectRatio = 1.0f;
    bool IsAttackSkill = false;
    std::shared_ptr<const HVCustomData> CustomData;
};

/// A spell affect on its way from a skill or buff to those whom it reaches.
struct SpellAffectCall {
    int32_t SrcUnitUid = -1;
    HVCamp SrcCamp = HVCamp::Obeserver;
    bool SearchSubmitCamp = false;
    Vector2 Pos;
    Vector2 Dir;
    bool IsMelee = false;
    /// Aimed at one unit, not at an area.
    bool IsSingle = false;
    int32_t SingleTargetUnitUid = -1;
    std::optional<HVSpellAffectRange> AoeRange;
    float AffectRatio = 1.0f;
    bool IsAttackSkill = false;
    std::shared_ptr<const HVCustomData> CustomData;
};

/// The argument that the catalogue gives every affect of its type.
template <class T>
const T& ArgOf(const HVSpellAffectData& affect) {
    if (const T* argument = ArgAs<T>(affect.Arg)) return *argument;
    throw std::logic_error("A spell affect lacks the argument of its type.");
}

}  // namespace Tavro::Gameplay::Halvane
