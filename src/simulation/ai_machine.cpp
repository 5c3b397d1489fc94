/*
 * Decides where a card is to be deployed, and picks a target for single-target spells that have
 * none. CalcBestDeployPosition branches by card type: a spell's skill goes straight to the search
 * over skills, while a totem card is first reduced to its reach and its timed skills and then
 * searched for ever later moments. Candidate places are samples, SAMPLE_COUNT to a grid cell, and
 * the two Check methods judge a single sample by the owner of its ground or by the front between
 * the camps.
 */
#include "simulation/ai_machine.h"

#include <algorithm>
#include <array>

#include "simulation/battle_field.h"
#include "simulation/camp_rules.h"
#include "simulation/catalogue/catalogue.h"
#include "simulation/entity_unit.h"

namespace Tavro::Gameplay::Halvane {
namespace {

using Foundation::ShareLogger;

constexpr float NoLimit = 999.0f;

/// The triggers whose skills count for the place of a totem.
constexpr std::array SkillTriggerTypeList = {HVSkillTriggerType::Born, HVSkillTriggerType::DeployDone,
                                             HVSkillTriggerType::Time};

/// Adds an item with its time, or keeps the larger time of one that is there; tells whether it was there.
template <class T>
bool Renew(std::vector<std::pair<const T*, float>>& times, const T* item, float secs) {
    // Items are the same when their addresses are, not when their contents match. An item known
    // with 0 that comes again with 1.5 ends up with 1.5.
    for (auto& [known, time] : times) {
        if (known != item) continue;
        time = std::max(time, secs);
        return true;
    }
    times.emplace_back(item, secs);
    return false;
}

}  // namespace

// The extra sample in each direction puts one on both edges of the field. With 10 cells and a
// SAMPLE_COUNT of 2 there would be 21 columns, and the centre would be 11, the middle one when
// counting from 1. The weights are sized from _columns and _rows, so those must be declared before
// the map.
HVAIMachine::HVAIMachine(const HVBattleField& battlefield, Foundation::ILogger& logger, Foundation::Random random)
    : _battlefield(battlefield),
      _logger(logger),
      _random(random),
      _columns(BattleRules::Get().GridXNum * SAMPLE_COUNT + 1),
      _rows(BattleRules::Get().GridYNum * SAMPLE_COUNT + 1),
      SAMPLE_CENTER_X(BattleRules::Get().GridXNum * SAMPLE_COUNT / 2 + 1),
      SAMPLE_CENTER_Y(BattleRules::Get().GridYNum * SAMPLE_COUNT / 2 + 1),
      DeployPositionWeightsMap(static_cast<size_t>(_columns * _rows)) {}

bool HVAIMachine::CalcBestDeployPosition(HVDeployInfoTargetData& order) {
    const auto card = HVUtility::JudgeCardType(HVUnitDataMgr::GetCardData(order.DeployId, order.DeployLevel));
    if (!card) {
        ShareLogger::Instance().Error("[{0}.CalcBestDeployPosition] Cannot cast any CardType", "HVAIMachine");
        return false;
    }
    switch (card.UnitType) {
        // A monster card is accepted with whatever place the order already carries.
        case HVUnitType::Monster: return true;
        case HVUnitType::Totem: return CalcBestDeployPositionOfTotem(order, *card.MonsterCard);
        case HVUnitType::Spell: return CalcBestDeployPositionOfSpell(order, *card.SpellCard);
        default: return false;
    }
}

// The card's only skill takes effect after its deploy time. There is no totem, hence no reach to
// pass on, and a card whose skill isn't found is not deployed.
bool HVAIMachine::CalcBestDeployPositionOfSpell(HVDeployInfoTargetData& order, const HVSpellCardData& card) {
    const auto* skill = HVUnitDataMgr::GetSkillData(card.SkillRef, card.Level);
    return skill && CalcBestDeployPositionOfSkills(order, {{skill, card.DeploySecs}}, nullptr);
}

bool HVAIMachine::CalcBestDeployPositionOfTotem(HVDeployInfoTargetData& order, const HVMonsterCardData& card) {
    TotemReach reach = ReachOf(card);
    // The shortest life among the card's totems counts; without any totem it stays at NoLimit.
    float existTime = NoLimit;
    for (const auto* unit : reach.Units) {
        if (unit->UnitType == HVUnitType::Totem) existTime = std::min(existTime, unit->ExistTime);
    }
    const SkillTimes skills = SkillsOf(card, reach);

    // The search looks ahead no further than half the totem's life after it is deployed. With an
    // ExistTime of 10 and DeploySecs of 1 the limit is 6, so the moments tried run from 1 up to 6.
    // The first one is tried in any case, because the loop tests the limit at its end.
    const float limit = existTime * 0.5f + card.DeploySecs;
    reach.FutureSecs = card.DeploySecs;
    do {
        const bool isFound = CalcBestDeployPositionOfSkills(order, skills, &reach);
        reach.FutureSecs += TOTEM_FUTURE_SECS_DIVISION;
        if (isFound) {
            Debug("[{0}.CalcBestDeployPositionOfTotem] Deploy Succes with futureSecs {1}", reach.FutureSecs);
            return true;
        }
    } while (reach.FutureSecs <= limit);
    Debug("[{0}.CalcBestDeployPositionOfTotem] Reach FutureSecsLimit , Cancel Deploy");
    return false;
}

HVAIMachine::TotemReach HVAIMachine::ReachOf(const HVMonsterCardData& card) const {
    TotemReach reach;
    // Starts high because the smallest attack range among the totems is wanted, while for the aura
    // it is the largest.
    reach.AttackRadius = NoLimit;
    // Ids and levels are parallel lists, so MonsterLvs needs an entry for each id.
    for (size_t i = 0; i < card.MonsterIds.size(); ++i) {
        const auto* unit =
            dynamic_cast<const HVEntityUnitData*>(HVUnitDataMgr::GetUnitData(card.MonsterIds[i], card.MonsterLvs[i]));
        if (!unit) continue;
        Debug("[{0}.CalcBestDeployPositionOfTotem] Get TotemData = {1}", unit->Id);
        reach.Units.push_back(unit);
        // Other units stay in the list but have no say in the radii.
        if (unit->UnitType != HVUnitType::Totem) continue;
        Debug("[{0}.CalcBestDeployPositionOfTotem] Cast TotemData OK = {1}", unit->Id);
        reach.AttackRadius = std::min(reach.AttackRadius, unit->AttackRange);
        reach.AuraRadius = std::max(reach.AuraRadius, unit->AuraRadius);
        // This unit must reach at least as far as its own body: with a smallest range of 0.5 so
        // far and a Radius of 1.5, the reach becomes 1.5. It also asks for a place at the front.
        if (unit->Id == BlockingUnitId) {
            reach.AttackRadius = std::max(reach.AttackRadius, unit->Radius);
            reach.ForceFront = true;
        }
    }
    return reach;
}

// Works in two passes, because totems may share a trigger and triggers may share a skill. Each
// skill is listed once, with the latest of its times.
HVAIMachine::SkillTimes HVAIMachine::SkillsOf(const HVMonsterCardData& card, const TotemReach& reach) const {
    std::vector<std::pair<const HVSkillTriggerData*, float>> triggers;
    for (const auto* unit : reach.Units) {
        if (unit->UnitType != HVUnitType::Totem) continue;
        for (const auto* trigger : unit->SkillTriggerDatas) {
            const auto type = trigger->SkillTriggerType;
            if (std::ranges::find(SkillTriggerTypeList, type) == SkillTriggerTypeList.end()) continue;
            // A Born trigger counts from 0, the others from the end of deployment. With DeploySecs
            // of 2, a skill that hangs on both a Born and a DeployDone trigger is listed with 2.
            const bool isRenewed = Renew(triggers, trigger, type == HVSkillTriggerType::Born ? 0.0f : card.DeploySecs);
            Debug(isRenewed ? "[{0}.CalcBestDeployPositionOfTotem] Renew SkillTrigger = {1}"
                            : "[{0}.CalcBestDeployPositionOfTotem] Get SkillTrigger = {1}",
                  trigger->Id);
        }
    }
    SkillTimes skills;
    for (const auto& [trigger, secs] : triggers) {
        const auto* skill = HVUnitDataMgr::GetSkillData(trigger->SkillId, trigger->Level);
        if (!skill) continue;
        const bool isRenewed = Renew(skills, skill, secs);
        Debug(isRenewed ? "[{0}.CalcBestDeployPositionOfTotem] Renew Skill = {1}, DeploySecs = {2}"
                        : "[{0}.CalcBestDeployPositionOfTotem] Add Skill = {1}, DeploySecs = {2}",
              skill->Id, secs);
    }
    return skills;
}

void HVAIMachine::CalcBestSpellSingleTarget(HVDeployInfoTargetData& order) const {
    const auto* card =
        dynamic_cast<const HVSpellCardData*>(HVUnitDataMgr::GetCardData(order.DeployId, order.DeployLevel, true));
    const auto* skill = card ? HVUnitDataMgr::GetSkillData(card->SkillRef, card->Level) : nullptr;
    // An order that already has a target keeps it, and skills of another range type need none.
    if (!skill || skill->OwnRangeType != HVAffectRangeType::SingleTarget || order.TargetUid > 0) return;

    std::vector<const HVSpellAffectData*> affects;
    for (const int32_t id : skill->SpellAffectIds) {
        if (const auto* affect = HVUnitDataMgr::GetSpellAffectData(id, skill->Level)) affects.push_back(affect);
    }
    const HVEntityUnit* nearest = nullptr;
    // Starting from the skill's radius leaves out units beyond it, and afterwards the value
    // shrinks to the nearest valid unit.
    float best = skill->AffectRadius;
    for (const auto& [uid, other] : _battlefield.UnitMap()) {
        const auto* unit = other->AsEntityUnit();
        if (!unit) continue;
        const float distance = unit->DistBetweenPoint({order.PosX, order.PosY});
        // The first unit may stand exactly on the radius, but a later one must be strictly nearer.
        // With a radius of 3 and two valid units at distance 3, the one met first in the map is
        // kept.
        if (nearest ? distance >= best : distance > best) continue;
        // A unit has to be valid for all of the skill's affects. If none were found the condition
        // holds for every unit, as all_of does on an empty list.
        const bool isValid = std::ranges::all_of(affects, [&](const auto* affect) {
            return _battlefield.IsValidSpellAffectTarget(true, *affect, true, 0, order.OwnCamp, *unit, false);
        });
        if (!isValid) continue;
        nearest = unit;
        best = distance;
    }
    // With no valid unit in range the order is left without a target.
    if (!nearest) return;
    order.TargetUid = nearest->Uid;
    ShareLogger::Instance().Error("[{0}.CalcBestSpellSingleTarget] deployData.TargetUid <= 0 and Set to {1}",
                                  "HVAIMachine", order.TargetUid);
}

bool HVAIMachine::CheckDeployPositionOwner(const HVDeployInfoTargetData& order, Sample sample) const {
    return _battlefield.GetGridCampByPos(GetRealPos(sample)) == order.OwnCamp;
}

// Tells whether the sample lies in the band between the two camps' foremost units, no wider than
// the units themselves reach.
bool HVAIMachine::CheckForceFront(std::span<const HVEntityUnit* const> units, Sample sample) const {
    const auto& rules = BattleRules::Get();
    const float halfWidth = static_cast<float>(rules.GridXNum) * 0.5f;
    const float halfHeight = static_cast<float>(rules.GridYNum) * 0.5f;
    // The X range starts inside out, so the first unit sets both ends, and without units no sample
    // passes. The Y range starts as the whole height and is only narrowed.
    float xMin = halfWidth, xMax = -halfWidth, yLow = -halfHeight, yHigh = halfHeight;
    for (const auto* unit : units) {
        const Vector2 position = unit->GetPos();
        const float radius = unit->EntityUnitData->Radius;
        xMin = std::min(xMin, position.X - radius);
        xMax = std::max(xMax, position.X + radius);
        // Player1 pushes the lower bound up and Player2 the upper bound down. With Player1 at Y -4
        // and -1 and Player2 at 3, the band runs from -1 to 3. Once the fronts have passed each
        // other, the band is empty and no sample fits.
        if (unit->OwnCamp == HVCamp::Player1) yLow = std::max(yLow, position.Y);
        if (unit->OwnCamp == HVCamp::Player2) yHigh = std::min(yHigh, position.Y);
    }
    Debug("[{0}.CheckForceFront] TestRange : X = ({1} , {2}) , Y = ({3} , {4})", xMin, xMax, yLow, yHigh);
    const Vector2 place = GetRealPos(sample);
    return xMin <= place.X && place.X <= xMax && yLow <= place.Y && place.Y <= yHigh;
}

}  // namespace Tavro::Gameplay::Halvane
