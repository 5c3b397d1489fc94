#pragma once

#include <array>
#include <cstdint>

#include "foundation/enum_names.h"

namespace Tavro::Gameplay::Halvane {

/// The kinds of value that buffs change.
TAVRO_ENUM(HVBuffType, int32_t, None, AttackDamage, MoveSpeed, IgnoreEnemyFlag, AttackSpeedPercent, MoveSpeedPercent,
           ZeroDamageFlag, AttackDamagePercent, ConcealFlag, SpellShieldFlag, FrozenFlag, DamageApportionFlag, DazeFlag,
           TsunamiImmuneFlag, DamageBoostOnDebuff, AttachSkillTrigger, SpellDamagePercent, MeleeDamageReflection,
           MeleeDamageReflectionPercent, MindControlledFlag, SkillTriggerSealedFlag, ImprisonFlag, Count)

/// The buff values of one holder, summed by kind: of a unit, a camp or a buff record.
struct HVBuffValue {
    static constexpr float PercentBase = 100.0f;
    /// The readers of the speed percents take nothing lower.
    static constexpr int32_t GeneralBuffPercentMin = -90;

    std::array<int32_t, static_cast<size_t>(HVBuffType::Count)> ValueList{};

    int32_t& operator[](HVBuffType type) { return ValueList[static_cast<size_t>(type)]; }
    int32_t operator[](HVBuffType type) const { return ValueList[static_cast<size_t>(type)]; }

    void Clear() { ValueList.fill(0); }
    void CopyFrom(const HVBuffValue& source) { ValueList = source.ValueList; }
    /// Adds the values of a buff record. An unknown buff is logged and adds nothing.
    void SumUp(int32_t buffId, int32_t buffLv);

    /// The factor that a percent change stands for: 1.3 for 30.
    static float CalcPercentProp(int32_t buffValue) {
        return (static_cast<float>(buffValue) + PercentBase) / PercentBase;
    }

    friend bool operator==(const HVBuffValue&, const HVBuffValue&) = default;
};

}  // namespace Tavro::Gameplay::Halvane
