/*
 * Puts units on the field, for players' commands as well as for orders that skills and spells
 * create. Both DeployByQueue overloads translate a command into one common order; Deploy checks it
 * and resolves the card into lists of units, and DeployUnits creates them one at a time.
 * GenAutoDeployCustomData works earlier, when an effect fires: it records what a created unit will
 * take from its creator. Because the deployment may come later, the creator's data and buffs are
 * kept under its uid and fetched when the new unit appears.
 */
#include <algorithm>
#include <cmath>

#include "simulation/battle_field.h"
#include "simulation/camp_rules.h"
#include "simulation/catalogue/catalogue.h"
#include "simulation/countdown.h"
#include "simulation/entity_unit.h"
#include "simulation/unit_factory.h"

namespace Tavro::Gameplay::Halvane {

namespace {

// Multiplies before dividing: 30 percent of 250 is 7500 / 100 = 75.
int32_t ShareOfHp(int32_t percent, int32_t hpMax) {
    return TruncateToInt(static_cast<float>(percent) * static_cast<float>(hpMax) / 100.0f);
}

/// The hit points that the catalogue gives what is deployed: a card's first unit, or the unit itself.
int32_t CatalogueHpMax(int32_t deployId, int32_t level) {
    const auto card = HVUtility::JudgeCardType(HVUnitDataMgr::GetCardData(deployId, level));
    const bool hasUnits = card.MonsterCard && !card.MonsterCard->MonsterIds.empty();
    const int32_t unitId = hasUnits ? card.MonsterCard->MonsterIds.front() : deployId;
    const auto* unit = dynamic_cast<const HVEntityUnitData*>(HVUnitDataMgr::GetUnitData(unitId, level));
    // 0 means that the unit is unknown or has no hit points; GenAutoDeployCustomData raises it to
    // 1.
    return unit ? unit->HpMax : 0;
}

}  // namespace

bool HVBattleField::DeployByQueue(const HVDeployInfoData& command, bool isDebugUnits) {
    HVDeployInfoTargetData order;
    order.OwnCamp = static_cast<HVCamp>(command.OwnCamp);
    order.PosX = command.PosX;
    order.PosY = command.PosY;
    order.TargetUid = command.TargetUid;
    // Only a starting value: for a player's command Deploy replaces it with the card's own
    // setting, if the id belongs to a card.
    order.DeployInitPosType = HVDeployInitPosType::AtStart;
    if (command.Card) {
        order.DeployId = command.Card->CardId;
        order.DeployLevel = command.Card->CardLevel;
    }
    HVBattleAck ack;
    return Deploy(order, ack, isDebugUnits, false);
}

// An automatic order keeps its own position type, direction and custom data, which Deploy does not
// replace from the card. It must have a card, since the card is read unconditionally.
bool HVBattleField::DeployByQueue(const HVAutoDeployInfoData& command) {
    HVDeployInfoTargetData order;
    order.OwnCamp = static_cast<HVCamp>(command.OwnCamp);
    order.PosX = command.PosX;
    order.PosY = command.PosY;
    order.TargetUid = command.TargetUid;
    order.Dir = command.Dir;
    order.DeployInitPosType = command.DeployInitPosType;
    order.CustomData = command.CustomData;
    order.DeployId = command.Card->CardId;
    order.DeployLevel = command.Card->CardLevel;
    HVBattleAck ack;
    return Deploy(order, ack, false, true);
}

// Checks come first, so a refused order creates no unit and uses up no uid. The order itself is
// never changed; all that is looked up goes into a separate structure for DeployUnits.
bool HVBattleField::Deploy(const HVDeployInfoTargetData& order, HVBattleAck& ack, bool isDebugUnits,
                           bool isAutoDeploy) {
    ack = HVBattleAck::Success;
    if (order.OwnCamp != HVCamp::Player1 && order.OwnCamp != HVCamp::Player2) {
        Logger->Error("[{0}.Deploy] invalid camp", *this);
        ack = HVBattleAck::InvalidCamp;
        return false;
    }
    // It may come from another machine, and the physics takes real places only.
    if (!std::isfinite(order.PosX) || !std::isfinite(order.PosY)) {
        Logger->Error("[{0}.Deploy] invalid position ({1}, {2})", *this, order.PosX, order.PosY);
        ack = HVBattleAck::UnknownError;
        return false;
    }
    // No player has the energy for so many, but a recording may hold any number.
    if (_unitMap.size() >= MaxUnits) {
        Logger->Error("[{0}.Deploy] the field is full", *this);
        ack = HVBattleAck::UnknownError;
        return false;
    }
    Dump("Tick{0}\tDeploy\tCamp:{1}\tCardId:{2}\tCardLv:{3}\tPosX:{4}\tPosY:{5}\tTar:{6}\n", CurTick, order.OwnCamp,
         order.DeployId, order.DeployLevel, DumpText(order.PosX), DumpText(order.PosY), order.TargetUid);

    HVDeployInfoGenMultipleUnitData units;
    static_cast<HVDeployInfoBaseData&>(units) = order;
    // Starts as a single unit at the exact position, which is what spells and plain unit ids use.
    // A monster card replaces all four lists together; they are parallel, and DeployUnits reads
    // them by the same index.
    units.UnitIds = {order.DeployId};
    units.UnitLvs = {order.DeployLevel};
    units.PosXOffsets = {0.0f};
    units.PosYOffsets = {0.0f};
    if (const auto* record = HVUnitDataMgr::GetCardData(order.DeployId, order.DeployLevel)) {
        const auto card = HVUtility::JudgeCardType(record);
        if (card.MonsterCard && (record->UnitType == HVUnitType::Monster || record->UnitType == HVUnitType::Totem)) {
            units.UnitIds = card.MonsterCard->MonsterIds;
            units.UnitLvs = card.MonsterCard->MonsterLvs;
            units.PosXOffsets = card.MonsterCard->PosXOffsets;
            units.PosYOffsets = card.MonsterCard->PosYOffsets;
        } else if (record->UnitType != HVUnitType::Spell) {
            Foundation::ShareLogger::Instance().Error("[{0}.Deploy] invalid UnitType:{1} of cardId:{2}.", *this,
                                                      record->UnitType, order.DeployId);
            return false;
        }
        units.UnitType = record->UnitType;
        units.DeploySecs = record->DeploySecs;
        units.DeployAsTotem = record->DeployAsTotem;
        // An automatic order has already chosen where its units start, so the card's placement
        // settings apply to players' commands only.
        if (!isAutoDeploy) {
            units.DeployInitPosType = record->DeployInitPosType;
            units.DeployTerritoryType = record->DeployTerritoryType;
        }
    } else {
        Logger->Debug("[{0}.Deploy] _curTick = {1}. cardId = {2} not found.", *this, CurTick, order.DeployId);
        // An id without a card may still name a unit directly. Only its type is taken from the
        // catalogue here.
        const auto* unit = HVUnitDataMgr::GetUnitData(order.DeployId, order.DeployLevel);
        if (!unit) {
            Logger->Error("[{0}.Deploy] _curTick = {1}. Invalid entityId = {2}.", *this, CurTick, order.DeployId);
            return false;
        }
        units.UnitType = unit->UnitType;
    }

    if (!DeployUnits(std::move(units), ack, isDebugUnits, isAutoDeploy)) {
        // An automatic order that comes to nothing counts as cancelled, so it is logged less
        // severely than a failed command.
        if (isAutoDeploy) {
            Logger->Debug("[{0}.Deploy] GenUnit canceled @ {1}/{2}", *this, order.DeployId, order.DeployLevel);
        } else {
            Logger->Error("[{0}.Deploy] GenUnit failed @ {1}/{2}", *this, order.DeployId, order.DeployLevel);
        }
        return false;
    }
    // Only successful commands from outside are recorded; automatic ones arise from the
    // simulation. The position stored is the one requested, not the one DeployUnits settled on, so
    // a replayed command goes through placement again.
    if (_recordReplay && !isAutoDeploy) {
        HVDeployInfoData command;
        command.OwnCamp = static_cast<uint8_t>(order.OwnCamp);
        command.Card = {order.DeployId, order.DeployLevel};
        command.PosX = order.PosX;
        command.PosY = order.PosY;
        command.TargetUid = order.TargetUid;
        CmdQueue.Add(CurTick, std::move(command));
    }
    return true;
}

// The order is taken by value, so changes made to it here do not reach the order that Deploy
// records.
bool HVBattleField::DeployUnits(HVDeployInfoGenMultipleUnitData order, HVBattleAck& ack, bool isDebugUnits,
                                bool isAutoDeploy) {
    HVUnitFactory::FindAvailablePos(order.PosX, order.PosY, *this, order.UnitType, order.DeployInitPosType,
                                    order.DeployTerritoryType, order.OwnCamp,
                                    {order.UnitIds, order.UnitLvs, order.PosXOffsets, order.PosYOffsets}, isAutoDeploy);
    const auto sign = static_cast<float>(HVUtility::GetCampSign(order.OwnCamp));
    // This points into order.CustomData, which the order keeps alive for the whole loop. It stays
    // null for a player's command and for data of another kind.
    const auto* inherited = dynamic_cast<const HVAutoDeployMonsterCustomData*>(order.CustomData.get());
    for (size_t i = 0; i < order.UnitIds.size(); ++i) {
        HVDeployInfoGenSingleUnitData single;
        static_cast<HVDeployInfoGenUnitBaseData&>(single) = order;
        single.UnitId = order.UnitIds[i];
        single.UnitLv = order.UnitLvs[i];
        // Uids only count up, so units of one card get consecutive numbers in list order. A number
        // is spent even if the creation below fails.
        single.Uid = ++_unitUidPtr;
        // Offsets are mirrored by the camp's sign so that a formation faces the right way: with a
        // centre of 10 and an offset of 2, a sign of 1 gives 12 and a sign of -1 gives 8.
        single.PosX = order.PosX + order.PosXOffsets[i] * sign;
        single.PosY = order.PosY + order.PosYOffsets[i] * sign;
        Foundation::ShareLogger::Instance().Debug("[{0}.DeployUnits] unitId = {1}, unitLv = {2}, offset = ({3}, {4})",
                                                  *this, single.UnitId, single.UnitLv, order.PosXOffsets[i],
                                                  order.PosYOffsets[i]);
        // Has to run before GenUnit, which receives the custom data. The inherited pointer still
        // refers to the order's own data, so hit points and skills below come from there.
        if (inherited) TryAdjustEntityUnitCustomData(single, inherited->SourceUid);
        const auto unit = HVUnitFactory::GenUnit(*this, single, isAutoDeploy);
        if (!unit) {
            ack = HVBattleAck::UnitNotExist;
            return false;
        }
        Dump("Tick{0}\tDeployUnits\tUid:{1}\tPosX:{2}\tPosY:{3}\n", CurTick, unit->Uid, DumpText(unit->GetPos().X),
             DumpText(unit->GetPos().Y));
        auto* entity = unit->AsEntityUnit();
        // Hit points are set before the unit is entered in the map and announced, so listeners see
        // the final values.
        if (entity && inherited) TryAdjustEntityUnitHp(*entity, *inherited);
        unit->IsAutoDeploy = isAutoDeploy;
        // The unit is entered before the events are raised, so a listener can already find it by
        // its uid.
        _unitMap.emplace(unit->Uid, unit);

        if (isAutoDeploy) {
            Raise(OnUnitAutoDeployEvent, unit->Uid, *unit, order.DeploySecs, inherited ? inherited->AutoDeployId : 0);
            if (entity && inherited) TryGetEntityUnitExchangeBuffs(*entity, inherited->SourceUid);
            if (entity) TryAdjustEntityUnitSkillTriggers(*entity, inherited);
        } else {
            Raise(OnUnitDeployEvent, unit->Uid, *unit, order.DeploySecs);
        }
        unit->IsDebug = isDebugUnits;
        // Comes last, once inherited buffs and attached skills are in place, so that they can take
        // part in what happens at birth.
        if (entity) entity->TryTriggerSkills(HVSkillTriggerType::Born);
    }
    return true;
}

void HVBattleField::SetUnitIsDebug(int32_t uid, bool isDebug) {
    if (auto* unit = FindUnit(uid)) unit->IsDebug = isDebug;
}

void HVBattleField::StepOfAutoDeploy() {
    RunWhatIsDue(_autoDeployList, [this](const HVAutoDeployInfoData& command) {
        // When _isRunaway is set, orders that fall due create nothing.
        if (!_isRunaway) DeployByQueue(command);
    });
}

// What a created unit takes from the one that created it.

void HVBattleField::TryAdjustEntityUnitCustomData(HVDeployInfoGenSingleUnitData& order, int32_t srcUid) const {
    if (order.UnitType == HVUnitType::Spell) return;
    // Replaces the order's data with what SetEntityUnitCustomDataExchange kept for the source.
    // Without such an entry the order's data stays; spells never take part.
    if (const auto* exchanged = _customDataOnEntityUnitExchange.Find(srcUid)) order.CustomData = *exchanged;
}

void HVBattleField::TryAdjustEntityUnitHp(HVEntityUnit& unit, const HVAutoDeployMonsterCustomData& inherited) {
    // The maximum goes first because the next line reads it back: a maximum of 200 and a ratio of
    // 0.25 give 50 hit points. At least 1 is kept, as StepOfUpdateHp treats anything lower as
    // dead.
    if (inherited.HpMax > 0) unit.SetHpMax(inherited.HpMax);
    unit.Hp = std::max(1, TruncateToInt(static_cast<float>(unit.HpMax()) * inherited.HpRatio));
}

void HVBattleField::TryGetEntityUnitExchangeBuffs(HVEntityUnit& unit, int32_t srcUid) {
    if (_buffManager.GetEntityUnitBuffExchange(unit, srcUid)) {
        Foundation::ShareLogger::Instance().Debug("Got Exchange Buffs from {0} to {1}", srcUid, unit.Uid);
    }
}

void HVBattleField::TryAdjustEntityUnitSkillTriggers(HVEntityUnit& unit,
                                                     const HVAutoDeployMonsterCustomData* inherited) {
    if (inherited) {
        // Ids and levels are parallel lists; GenAutoDeployCustomData fills both to the same
        // length.
        for (size_t i = 0; i < inherited->SkillTriggerIds.size(); ++i)
            unit.AddTriggerSkill(inherited->SkillTriggerIds[i], inherited->SkillTriggerLvs[i], 0);
    }
    // Runs for every automatically deployed entity unit, with or without inherited data, and after
    // the attached skills have been added.
    unit.KeepTriggersOfAutoDeploy();
}

void HVBattleField::SetEntityUnitCustomDataExchange(const HVEntityUnit& unit) {
    // Only a unit that carries data and is on the field leaves an entry. The entry shares the data
    // instead of copying it, so it outlives the unit.
    if (!unit.CustomData || !_unitMap.contains(unit.Uid)) return;
    _customDataOnEntityUnitExchange[unit.Uid] =
        std::dynamic_pointer_cast<const HVAutoDeployMonsterCustomData>(unit.CustomData);
}

// Builds the data that a later deployment inherits, or returns null if the effect has another kind
// of argument, its record is not found, or a required source cannot be resolved. The unit may be
// null as long as the record takes nothing essential from it.
std::shared_ptr<const HVAutoDeployMonsterCustomData> HVBattleField::GenAutoDeployCustomData(
    const HVSpellAffectData& affect, HVEntityUnit* unit) {
    auto& logger = Foundation::ShareLogger::Instance();
    const auto* argument = ArgAs<HVSpellAffectArgsOfDeploySpellCardOfDeployMonsterCard>(affect.Arg);
    const auto* record = argument ? HVUnitDataMgr::GetAutoDeployData(argument->AutoDeployId, affect.Level) : nullptr;
    if (!record) return nullptr;
    // Covers the settings whose code below reads the unit without a check. A new source that reads
    // the unit has to be added here too.
    const bool needsUnit = record->DataSource != HVAutoDeployDataSourceType::FromAttrData ||
                           record->DeployLvSource == HVAutoDeployLvSourceType::FromEntityUnit ||
                           record->HpMaxSource == HVAutoDeployHpMaxSourceType::FromOwnData || record->InheritHpRatio;
    if (needsUnit && !unit) {
        logger.Error("[GenAutoDeployCustomData] No Valid EntityUnit");
        return nullptr;
    }

    auto data = std::make_shared<HVAutoDeployMonsterCustomData>();
    switch (record->DataSource) {
        case HVAutoDeployDataSourceType::FromOwnData: data->TargetId = unit->EntityUnitData->Id; break;
        case HVAutoDeployDataSourceType::FromAttrData: data->TargetId = record->DeployId; break;
        case HVAutoDeployDataSourceType::FromCustomData:
            if (const auto* own = dynamic_cast<const HVAutoDeployMonsterCustomData*>(unit->CustomData.get())) {
                // Takes the id of the unit's creator, not its own. If a unit with id 10 created
                // this one, the new deployment is id 10 again.
                data->TargetId = own->SourceId;
                break;
            }
            [[fallthrough]];
        default: logger.Error("[GenAutoDeployCustomData] No Valid DeployId"); return nullptr;
    }
    switch (record->DeployLvSource) {
        case HVAutoDeployLvSourceType::FromSpellAffect: data->Level = affect.Level; break;
        case HVAutoDeployLvSourceType::FromEntityUnit: data->Level = unit->EntityUnitData->Level; break;
        default: logger.Error("[GenAutoDeployCustomData] No Valid DeployLv"); return nullptr;
    }
    switch (record->HpMaxSource) {
        case HVAutoDeployHpMaxSourceType::FromOwnData:
            data->HpMax = ShareOfHp(record->HpMaxRatio, unit->HpMax());
            break;
        case HVAutoDeployHpMaxSourceType::FromAttrData:
            data->HpMax = ShareOfHp(record->HpMaxRatio, CatalogueHpMax(data->TargetId, affect.Level));
            break;
        default: break;
    }
    // A small share can be cut down to 0, such as 1 percent of 50. TryAdjustEntityUnitHp would
    // take 0 as no override and leave the unit's own maximum in place.
    data->HpMax = std::max(1, data->HpMax);
    data->HpRatio = record->InheritHpRatio ? static_cast<float>(unit->Hp) / static_cast<float>(unit->HpMax()) : 1.0f;
    // Stands after the calculation so that it overrides any share. The ratio cannot lower the
    // result further: TryAdjustEntityUnitHp keeps at least 1 hit point.
    if (unit && _buffManager.HasBuff(*unit, static_cast<int32_t>(HVBuffId::FrozenIllusionShader))) data->HpMax = 1;
    logger.Debug("DeployMonsterCard : HpMax = {0}, HpRatio = {1}", data->HpMax, data->HpRatio);

    // -1 stands for no source unit. DeployUnits uses this uid to look up kept data and buffs.
    data->SourceUid = unit ? unit->Uid : -1;
    data->SourceId = unit ? unit->EntityUnitData->Id : 0;
    data->IgnoreBornSkillTriggers = record->IgnoreSkillTriggerBorn;
    data->DeployInitPosType = record->DeployInitPosType;
    data->ModelScale = unit && record->InheritScale ? unit->Scale : 1.0f;
    data->SkillTriggerIds = record->AttachSkillTriggerIds;
    // Every attached skill gets the level of the effect, whatever level the new unit has.
    data->SkillTriggerLvs.assign(record->AttachSkillTriggerIds.size(), affect.Level);
    data->AutoDeployId = record->Id;
    // Kept now, under the unit's uid, because the source may have left by the time the order is
    // carried out. The same holds for the buffs below.
    if (record->InheritDeployData) {
        if (unit) {
            SetEntityUnitCustomDataExchange(*unit);
        } else {
            logger.Error("[GenAutoDeployCustomData] Try To InheritDeployData but EntityUnit = null @ affectId = {0}",
                         affect.Id);
        }
    }
    if (record->InheritBuff) {
        if (unit) {
            _buffManager.SetEntityUnitBuffExchange(unit->Uid);
        } else {
            logger.Error("[GenAutoDeployCustomData] Try To InheritBuff but EntityUnit = null @ affectId = {0}",
                         affect.Id);
        }
    }
    return data;
}

}  // namespace Tavro::Gameplay::Halvane
