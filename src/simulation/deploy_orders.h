#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "records/battle_records.h"
#include "simulation/catalogue/catalogue_enums.h"
#include "simulation/sim_math.h"

namespace Tavro::Gameplay::Halvane {

/// What a unit or a skill carries along for whoever it creates or hits.
struct HVCustomData {
    virtual ~HVCustomData() = default;
};

/// The damage of a skill, fixed as it is cast, with what strengthens the caster.
struct HVSpellAffectPresetCustomData : HVCustomData {
    int32_t DamagePreset = 0;
};

/// What a created unit takes from the unit or effect that created it.
struct HVAutoDeployMonsterCustomData : HVCustomData {
    int32_t HpMax = 0;
    float HpRatio = 0.0f;  ///< the share of its hit points that it starts with
    int32_t TargetId = 0;  ///< the card or unit to create
    int32_t SourceUid = 0;
    int32_t SourceId = 0;
    int32_t Level = 0;
    bool IgnoreBornSkillTriggers = false;
    HVDeployInitPosType DeployInitPosType{};
    float ModelScale = 0.0f;
    std::vector<int32_t> SkillTriggerIds;
    std::vector<int32_t> SkillTriggerLvs;
    int32_t AutoDeployId = 0;
};

/// A deploy that the simulation itself orders, after a delay.
struct HVAutoDeployInfoData : HVDeployInfoData {
    HVAutoDeployInfoData(HVCamp camp, int32_t cardId, int32_t cardLevel, Vector2 position) {
        OwnCamp = static_cast<uint8_t>(camp);
        Card = {cardId, cardLevel};
        PosX = position.X;
        PosY = position.Y;
    }

    float DelaySecs = 0.0f;
    Vector2 Dir;
    HVDeployInitPosType DeployInitPosType{};
    std::shared_ptr<const HVCustomData> CustomData;
};

/// What all orders to deploy say.
struct HVDeployInfoBaseData {
    HVCamp OwnCamp = HVCamp::Obeserver;
    float PosX = 0.0f;
    float PosY = 0.0f;
    Vector2 Dir;
    int32_t TargetUid = 0;
    HVDeployInitPosType DeployInitPosType{};
    std::shared_ptr<const HVCustomData> CustomData;
};

/// The order to deploy a card, or a single unit where there is no such card.
struct HVDeployInfoTargetData : HVDeployInfoBaseData {
    int32_t DeployId = 0;
    int32_t DeployLevel = 0;
};

struct HVDeployInfoGenUnitBaseData : HVDeployInfoBaseData {
    HVUnitType UnitType{};
    float DeploySecs = 0.0f;
    bool DeployAsTotem = false;
    HVDeployTerritoryType DeployTerritoryType{};
};

/// The order to create the units of a card. The lists run parallel, an entry for each unit.
struct HVDeployInfoGenMultipleUnitData : HVDeployInfoGenUnitBaseData {
    std::vector<int32_t> UnitIds;
    std::vector<int32_t> UnitLvs;
    std::vector<float> PosXOffsets;
    std::vector<float> PosYOffsets;
};

/// The order to create one unit.
struct HVDeployInfoGenSingleUnitData : HVDeployInfoGenUnitBaseData {
    int32_t UnitId = 0;
    int32_t UnitLv = 0;
    int32_t Uid = 0;
};

}  // namespace Tavro::Gameplay::Halvane
