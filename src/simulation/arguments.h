#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <type_traits>
#include <variant>
#include <vector>

#include "simulation/catalogue/catalogue_enums.h"

namespace Tavro::Gameplay::Halvane {

// The arguments of skill triggers, spell affects and periodic buffs. Tables give them as lists of texts, whose meaning
// depends on the type of the record; each type that takes arguments has a record of its own here.

struct HVSkillTriggerArgsOfHit {
    int32_t AttackTimes = 0;    ///< fires on every so many hits
    std::string EffectPrepare;  ///< the effect that views show one hit before; empty for none
};
struct HVSkillTriggerArgsOfTime {
    float CirculateStart = 0;      ///< seconds before the first firing
    float CirculateFrequency = 0;  ///< seconds between firings
};
struct HVSkillTriggerArgsOfOnHit {
    float CooldownTime = 0;   ///< seconds after a firing
    int32_t AttackTimes = 0;  ///< hits taken that it needs to fire
};
struct HVSkillTriggerArgsOfOnDamage {
    float CooldownTime = 0;
    int32_t AttackTimes = 0;
};
struct HVSkillTriggerArgsOfKill {
    float CooldownTime = 0;
    int32_t KillTimes = 0;
};
struct HVSkillTriggerArgsOfHpBelowRatio {
    int32_t Percent = 0;
};

using HVSkillTriggerArg =
    std::variant<std::monostate, HVSkillTriggerArgsOfHit, HVSkillTriggerArgsOfTime, HVSkillTriggerArgsOfOnHit,
                 HVSkillTriggerArgsOfOnDamage, HVSkillTriggerArgsOfKill, HVSkillTriggerArgsOfHpBelowRatio>;

struct HVSpellAffectArgsOfHpChange {
    int32_t Amount = 0;
};
struct HVSpellAffectArgsOfBuff {
    int32_t BuffId = 0;
};
struct HVSpellAffectArgsOfAuraBuff {
    int32_t BuffId = 0;
    HVTargetCampType TargetCampType{};
};
struct HVSpellAffectArgsOfBash {
    float Distance = 0;
};
struct HVSpellAffectArgsOfTakeTerritory {
    int32_t Radius = 0;
};
struct HVSpellAffectArgsOfManaRecover {
    int32_t Amount = 0;
};
struct HVSpellAffectArgsOfDeploySpellCard {
    int32_t CardId = 0;
    int32_t CardLevel = 0;
    HVDeployInitPosType InitPosType{};
    float PosOffsetX = 0;
    float PosOffsetY = 0;
    float DelaySecs = 0;
};
/// Of the card that deploys what an auto-deploy record says.
struct HVSpellAffectArgsOfDeploySpellCardOfDeployMonsterCard : HVSpellAffectArgsOfDeploySpellCard {
    int32_t AutoDeployId = 0;
};
struct HVSpellAffectArgsOfSkillTrigger {
    int32_t SkillTriggerId = 0;
};
struct HVSpellAffectArgsOfModelScale {
    float FinalScale = 0;
};
struct HVSpellAffectArgsOfUnlockTerritory {
    HVTargetCampType TargetGrid{};
};
struct HVSpellAffectArgsOfBuffBacklash {
    int32_t BuffId = 0;
    int32_t SkillId = 0;
};
struct HVSpellAffectArgsOfChangeAttackPattern {
    int32_t AttackPattern = 0;
};
struct HVSpellAffectArgsOfSuckingBlood {
    float SuckingRatio = 0;
};

using HVSpellAffectArg =
    std::variant<std::monostate, HVSpellAffectArgsOfHpChange, HVSpellAffectArgsOfBuff, HVSpellAffectArgsOfAuraBuff,
                 HVSpellAffectArgsOfBash, HVSpellAffectArgsOfTakeTerritory, HVSpellAffectArgsOfManaRecover,
                 HVSpellAffectArgsOfDeploySpellCard, HVSpellAffectArgsOfDeploySpellCardOfDeployMonsterCard,
                 HVSpellAffectArgsOfSkillTrigger, HVSpellAffectArgsOfModelScale, HVSpellAffectArgsOfUnlockTerritory,
                 HVSpellAffectArgsOfBuffBacklash, HVSpellAffectArgsOfChangeAttackPattern,
                 HVSpellAffectArgsOfSuckingBlood>;

struct HVBuffCirculateArgsOfHp {
    int32_t HpVariety = 0;  ///< hit points more or, below 0, less each period
};
struct HVBuffCirculateArgsOfSummon {
    int32_t CardId = 0;
    int32_t CardLevel = 0;
    float PosOffsetY = 0;
};
struct HVBuffCirculateArgsOfDeploySpell {
    int32_t CardId = 0;
    int32_t CardLevel = 0;
    float PosOffsetY = 0;
    float DelaySecs = 0;
};
struct HVBuffCirculateArgsOfDeploySpellOfDeployMonsterCard : HVBuffCirculateArgsOfDeploySpell {
    int32_t TransformCardId = 0;
    float HpMaxRatio = 0;
    bool IgnoreBornSkillTriggers = false;
    std::vector<int32_t> SkillTriggerIds;
};
struct HVBuffCirculateArgsOfTriggerSpellAffect {
    int32_t SpellAffectId = 0;
};

using HVBuffCirculateArg =
    std::variant<std::monostate, HVBuffCirculateArgsOfHp, HVBuffCirculateArgsOfSummon, HVBuffCirculateArgsOfDeploySpell,
                 HVBuffCirculateArgsOfDeploySpellOfDeployMonsterCard, HVBuffCirculateArgsOfTriggerSpellAffect>;

/// The arguments as T, also when they hold a record that extends T; null when they are of another kind.
template <class T, class... Kinds>
const T* ArgAs(const std::variant<Kinds...>& arguments) {
    return std::visit(
        [](const auto& held) -> const T* {
            if constexpr (std::is_convertible_v<decltype(&held), const T*>) {
                return &held;
            } else {
                return nullptr;
            }
        },
        arguments);
}

template <class T, class... Kinds>
const T* ArgAs(const std::variant<Kinds...>&& temporary) = delete;

// Made from the texts of a table row, by position. A text that is missing or no number throws std::invalid_argument.

HVSkillTriggerArg MakeSkillTriggerArg(HVSkillTriggerType type, std::span<const std::string> texts);
HVSpellAffectArg MakeSpellAffectArg(HVSpellAffectType type, std::span<const std::string> texts);
HVBuffCirculateArg MakeBuffCirculateArg(HVBuffCirculateType type, std::span<const std::string> texts);

}  // namespace Tavro::Gameplay::Halvane
