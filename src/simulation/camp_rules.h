#pragma once

#include <cstdint>
#include <vector>

#include "simulation/catalogue/catalogue_records.h"

namespace Tavro::Gameplay::Halvane {

class HVEntityUnit;

namespace HVUtility {

/// The other player's camp; observers have none.
HVCamp GetOppositeCamp(HVCamp camp);
/// 1 for Player1, -1 for Player2, who sees the field turned around.
int32_t GetCampSign(HVCamp camp);
/// The camp for which the unit fights now: the other one while it is mind-controlled.
HVCamp GetSubmitCamp(const HVEntityUnit& unit);

// Friend and foe: the camp that the source serves against the camp that the target belongs to.

bool IsEnemyCamp(const HVEntityUnit& source, const HVEntityUnit& target);
bool IsEnemyCamp(const HVEntityUnit& source, HVCamp targetCamp);
bool IsFriendlyCamp(const HVEntityUnit& source, const HVEntityUnit& target);
bool IsFriendlyCamp(const HVEntityUnit& source, HVCamp targetCamp);

/// The camps at which a spell of that target type aims, in the order in which it reaches them.
std::vector<HVCamp> JudgeSpellTargetCamps(HVTargetCampType type, HVCamp srcCamp);
std::vector<HVCamp> JudgeSpellAffectCamps(const HVSpellAffectData& affect, HVCamp srcCamp);

/// Whether the target passes all target filters of the source.
bool CanAttack(const HVEntityUnit& source, const HVEntityUnit& target);
bool CanAttackWithUnitType(HVUnitType attackerTargets, HVUnitType target);
bool CanAttackWithMilitaryType(HVMilitaryType attackerTargets, HVMilitaryType target);

/// What a card is: one of the two records is set, none for something else or no card.
struct CardKind {
    HVUnitType UnitType = HVUnitType::Spell;
    const HVMonsterCardData* MonsterCard = nullptr;
    const HVSpellCardData* SpellCard = nullptr;

    explicit operator bool() const { return MonsterCard || SpellCard; }
};
CardKind JudgeCardType(const HVCardData* card);

}  // namespace HVUtility
}  // namespace Tavro::Gameplay::Halvane
