/*
 * Works out friend, foe and permitted targets for units and spells. In these tests the source
 * counts with the camp it serves at the moment and the target with the camp it belongs to, so the
 * relation need not be the same both ways round. CanAttack combines the camp test with the filters
 * for unit type and military type.
 */
#include "simulation/camp_rules.h"

#include "simulation/entity_unit.h"

namespace Tavro::Gameplay::Halvane::HVUtility {

HVCamp GetOppositeCamp(HVCamp camp) {
    switch (camp) {
        case HVCamp::Player1: return HVCamp::Player2;
        case HVCamp::Player2: return HVCamp::Player1;
        default: return HVCamp::Obeserver;
    }
}

int32_t GetCampSign(HVCamp camp) {
    switch (camp) {
        case HVCamp::Player1: return 1;
        case HVCamp::Player2: return -1;
        default: return 0;
    }
}

HVCamp GetSubmitCamp(const HVEntityUnit& unit) {
    return unit.IsMindControlled() ? GetOppositeCamp(unit.OwnCamp) : unit.OwnCamp;
}

bool IsEnemyCamp(const HVEntityUnit& source, const HVEntityUnit& target) { return IsEnemyCamp(source, target.OwnCamp); }

// While a Player1 unit is mind-controlled it serves Player2, so targets whose OwnCamp is Player1
// are its enemies and Player2's units are its friends.
bool IsEnemyCamp(const HVEntityUnit& source, HVCamp targetCamp) { return GetSubmitCamp(source) != targetCamp; }

bool IsFriendlyCamp(const HVEntityUnit& source, const HVEntityUnit& target) {
    return IsFriendlyCamp(source, target.OwnCamp);
}

bool IsFriendlyCamp(const HVEntityUnit& source, HVCamp targetCamp) { return GetSubmitCamp(source) == targetCamp; }

std::vector<HVCamp> JudgeSpellTargetCamps(HVTargetCampType type, HVCamp srcCamp) {
    switch (type) {
        case HVTargetCampType::Enemy: return {GetOppositeCamp(srcCamp)};
        case HVTargetCampType::Friend: return {srcCamp};
        case HVTargetCampType::Both: return {srcCamp, GetOppositeCamp(srcCamp)};
        default: return {};
    }
}

std::vector<HVCamp> JudgeSpellAffectCamps(const HVSpellAffectData& affect, HVCamp srcCamp) {
    return JudgeSpellTargetCamps(affect.TargetType, srcCamp);
}

bool CanAttack(const HVEntityUnit& source, const HVEntityUnit& target) {
    const auto& attacker = *source.EntityUnitData;
    switch (attacker.TargetCampType) {
        case HVTargetCampType::None: return false;
        case HVTargetCampType::Enemy:
            if (IsFriendlyCamp(source, target)) return false;
            break;
        case HVTargetCampType::Friend:
            if (IsEnemyCamp(source, target)) return false;
            break;
        // Both lands here: no camp test, only the type filters below.
        default: break;
    }
    return CanAttackWithUnitType(attacker.TargetUnitType, target.EntityUnitData->UnitType) &&
           CanAttackWithMilitaryType(attacker.TargetMilitaryType, target.EntityUnitData->MilitaryType);
}

bool CanAttackWithUnitType(HVUnitType attackerTargets, HVUnitType target) {
    // A spell is refused before All is considered, so even a source that targets every unit type
    // cannot attack one.
    if (attackerTargets == HVUnitType::None || target == HVUnitType::Spell) return false;
    return attackerTargets == HVUnitType::All || attackerTargets == target;
}

bool CanAttackWithMilitaryType(HVMilitaryType attackerTargets, HVMilitaryType target) {
    if (attackerTargets == HVMilitaryType::None) return false;
    return attackerTargets == HVMilitaryType::All || attackerTargets == target;
}

CardKind JudgeCardType(const HVCardData* card) {
    // A dynamic_cast of a null card gives null, so no card falls through both tests to the empty
    // result. That result still has UnitType Spell, so test the CardKind itself before reading its
    // type.
    if (const auto* monster = dynamic_cast<const HVMonsterCardData*>(card)) return {card->UnitType, monster, nullptr};
    if (const auto* spell = dynamic_cast<const HVSpellCardData*>(card)) return {HVUnitType::Spell, nullptr, spell};
    return {};
}

}  // namespace Tavro::Gameplay::Halvane::HVUtility
