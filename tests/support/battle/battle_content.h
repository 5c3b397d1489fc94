#pragma once

#include <functional>
#include <string>
#include <vector>

#include "simulation/catalogue/catalogue.h"

namespace Tavro::Gameplay::Halvane {

/// A small content made in code: a field of 10 x 16 cells, the game's behaviour texts, and whatever units and effects
/// its user puts into the catalogue.
class BattleContent {
public:
    /// The catalogue must be empty.
    BattleContent();

    /// A round ground monster that walks one cell a second, hits for 5 every second, and can be changed before it is
    /// stored. Its card has the same id.
    void AddMonster(int32_t id, const std::function<void(HVMonsterData&)>& change = {});
    void AddTotem(int32_t id, const std::function<void(HVTotemData&)>& change = {});
    void AddCard(int32_t id, HVUnitType type, const std::function<void(HVMonsterCardData&)>& change = {});

    /// A spell that costs 3 energy and may be cast anywhere, and its card.
    void AddSpell(int32_t id, const std::function<void(HVSpellData&)>& change);

    /// An attack pattern that a unit can be given.
    const HVAttackPatternData* AddPattern(int32_t id, float period, std::vector<float> times,
                                          std::vector<int32_t> damages, std::vector<int32_t> skills = {});
    /// A skill with one affect of the same id, on the single target or a circle around the place.
    void AddSkill(int32_t id, HVSpellAffectType type, std::vector<std::string> arguments,
                  const std::function<void(HVSkillData&, HVSpellAffectData&)>& change = {});
    /// A trigger that casts that skill, or else the one of its own id.
    const HVSkillTriggerData* AddTrigger(int32_t id, HVSkillTriggerType type, std::vector<std::string> arguments = {},
                                         HVTargetCampType target = HVTargetCampType::Friend, int32_t skillId = 0);
    void AddBuff(int32_t id, HVBuffType type, int32_t value, const std::function<void(HVBuffData&)>& change = {});
};

}  // namespace Tavro::Gameplay::Halvane
