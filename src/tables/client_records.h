#pragma once

#include <string>
#include <utility>

#include "simulation/catalogue/catalogue_records.h"
#include "simulation/catalogue/event_rewards.h"
#include "tables/battle_rows.h"
#include "tables/economy_rows.h"

namespace Tavro::Gameplay::Halvane {

// The records that the client keeps in the battle's catalogue: those of the simulation, with what screens and views
// show. Whoever needs that casts the catalogue's record.

struct HVMonsterClientData : HVMonsterData, AttributeData::UnitViewColumns {
    HVMonsterClientData(const AttributeData::MonsterAttrData& row, HVEntityUnitData unit)
        : HVMonsterData(std::move(unit)), UnitViewColumns(row) {}
};

struct HVTotemClientData : HVTotemData, AttributeData::UnitViewColumns {
    HVTotemClientData(const AttributeData::MonsterAttrData& row, HVEntityUnitData unit)
        : HVTotemData(std::move(unit)), UnitViewColumns(row) {}
};

struct HVMonsterCardClientData : HVMonsterCardData, AttributeData::CardViewColumns {
    explicit HVMonsterCardClientData(const AttributeData::MonsterCardAttrData& row)
        : HVMonsterCardData(row), CardViewColumns(row), DeployRadius(row.DeployRadius) {}

    float DeployRadius;
};

struct HVSpellCardClientData : HVSpellCardData, AttributeData::CardViewColumns {
    explicit HVSpellCardClientData(const AttributeData::SpellAttrData& row)
        : HVSpellCardData(row),
          CardViewColumns(row),
          AiName(row.AiName),
          ChannelNum(row.ChannelNum),
          ChannelPeriod(row.ChannelPeriod),
          ChannelDir(row.ChannelDir),
          ChannelSpeed(row.ChannelSpeed) {}

    std::string AiName;
    int32_t ChannelNum;
    float ChannelPeriod;
    int32_t ChannelDir;
    float ChannelSpeed;
};

// Skills and affects have nothing that only views would read.
using HVSkillClientData = HVSkillData;
using HVSpellAffectClientData = HVSpellAffectData;

struct HVEventRewardClientData : HVEventRewardData {
    explicit HVEventRewardClientData(const AttributeData::EventRewardAttrData& row)
        : HVEventRewardData(row), Name(row.Name), Icon(row.Icon) {}

    std::string Name;
    std::string Icon;
};

}  // namespace Tavro::Gameplay::Halvane
