#pragma once

#include "battle/simulation/battle_field.h"
#include "battle/simulation/monster.h"
#include "battle/simulation/territory_cover.h"
#include "battle_data_fixture.h"

namespace Tavro::Gameplay::Halvane {

/// A field of 10 x 16 cells, the usual behaviour, and whatever units and effects a test puts into the catalogue.
class BattleFixture : public BattleDataFixture {
protected:
    BattleFixture();

    /// A round ground monster that walks one cell a second, hits for 5 every second, and can be changed before it is
    /// stored. Its card has the same id.
    void AddMonster(int32_t id, const std::function<void(HVMonsterData&)>& change = {});
    void AddTotem(int32_t id, const std::function<void(HVTotemData&)>& change = {});
    void AddCard(int32_t id, HVUnitType type, const std::function<void(HVMonsterCardData&)>& change = {});

    /// An attack pattern that a unit can be given.
    const HVAttackPatternData* AddPattern(int32_t id, float period, std::vector<float> times,
                                          std::vector<int32_t> damages, std::vector<int32_t> skills = {});
    /// A skill with one affect of the same id, on the single target or a circle around the place.
    void AddSkill(int32_t id, HVSpellAffectType type, std::vector<std::string> arguments,
                  const std::function<void(HVSkillData&, HVSpellAffectData&)>& change = {});
    /// A trigger that casts the skill of the same id.
    const HVSkillTriggerData* AddTrigger(int32_t id, HVSkillTriggerType type, std::vector<std::string> arguments = {},
                                         HVTargetCampType target = HVTargetCampType::Friend);
    void AddBuff(int32_t id, HVBuffType type, int32_t value, const std::function<void(HVBuffData&)>& change = {});

    /// Deploys a card's unit and returns the latest one made.
    HVEntityUnit& Deploy(HVBattleField& field, HVCamp camp, int32_t cardId, Vector2 position);
    static void Step(HVBattleField& field, int ticks = 1);
};

}  // namespace Tavro::Gameplay::Halvane
