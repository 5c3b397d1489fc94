#pragma once

#include <cstdint>

#include "foundation/enum_names.h"

namespace Tavro::Gameplay::Halvane {

// What cards are.

TAVRO_ENUM(HVElementType, int32_t, RedStrength = 1, BlueVaries = 2, WhiteLight = 3, GreenNature = 4, BlackDarkness = 5)
TAVRO_ENUM(HVRarity, int32_t, Normal = 0, Rare = 1, SuperRare = 2, UltimateRare = 3)

/// Where a card or a created unit may be placed.
TAVRO_ENUM(HVDeployInitPosType, int32_t, NoLimit = 0, AtStart = 1, FrontCourt = 2, BackCourt = 3, ConservationArea = 4)
/// Whose territory a card may be placed on.
TAVRO_ENUM(HVDeployTerritoryType, int32_t, NoLimit = 0, OwnCamp = 1, EnemyCamp = 2)

// What units are, and whom a target filter admits.

TAVRO_ENUM(HVUnitType, int32_t, None = 0, Monster = 1, Totem = 2, Spell = 3, All = 4)
TAVRO_ENUM(HVMilitaryType, int32_t, None = 0, Ground = 1, Sky = 2, All = 3)
/// The camp of a target, seen from the source.
TAVRO_ENUM(HVTargetCampType, int32_t, None = 0, Enemy = 1, Friend = 2, Both = 3, FriendWithoutSelf = 4,
           AttackTarget = 5)
/// Why a unit cannot act.
TAVRO_ENUM(HVInactiveType, int32_t, Frozen = 0, Daze = 1, Imprison = 2, Stun = 3, Petrifaction = 4)

// How skills work.

/// The shape of a skill's area.
TAVRO_ENUM(HVAffectRangeType, int32_t, SingleTarget = 0, Circle = 1, Rectangle = 2, Fan = 3)
/// How a skill's missile travels.
TAVRO_ENUM(HVMissileType, int32_t, None = 0, FromAttacker = 1, FromSky = 2, FromBehind = 3, FromAltar = 4)
/// Where a skill's effect lands.
TAVRO_ENUM(HVAffectPosition, int32_t, ByPosition = 0, ByTarget = 1)
/// How a spell moves while it channels.
TAVRO_ENUM(HVSpellChannelDirType, int32_t, NoMove = 0, MoveToEnemyCamp = 1, MoveByDir = 2)
/// What makes a unit cast a skill.
TAVRO_ENUM(HVSkillTriggerType, int32_t, None = 0, Hit = 1, Time = 2, Aura = 3, Born = 4, Death = 5, OnHit = 6, Kill = 7,
           Roar = 8, Prepare = 9, Touchdown = 10, Adventage = 11, Disadventage = 12, DeployDone = 13, LeaveBattle = 14,
           EnterBattle = 15, OnDamage = 16, CancelAttack = 17, InitAttack = 18, HpBelowRatio = 19)
TAVRO_ENUM(HVSpellAffectType, int32_t, None = 0, Damage = 1, Heal = 2, Buff = 3, Bash = 4, TakeTerritory = 5,
           DamageShield = 6, Taunt = 7, AuraBuff = 8, Vanish = 9, DeployMonsterCard = 10, ManaRecover = 11, Dead = 12,
           CampBuff = 13, RemoveBuff = 14, DeploySpellCard = 15, ApproachAttackTarget = 16, RemoveSkillTrigger = 17,
           AttachSkillTrigger = 18, ModelScale = 19, UnlockTerritory = 20, BuffBacklash = 21, ChangeAttackPattern = 22,
           SuckingBlood = 23)
/// What a buff does again and again while it lasts.
TAVRO_ENUM(HVBuffCirculateType, int32_t, None = 0, Hp = 1, Summon = 2, DeploySpell = 3, TriggerSpellAffect = 4)

// How a unit creates another unit.

TAVRO_ENUM(HVAutoDeployDataSourceType, int32_t, FromOwnData = 0, FromAttrData = 1, FromCustomData = 2)
TAVRO_ENUM(HVAutoDeployLvSourceType, int32_t, FromEntityUnit = 0, FromSpellAffect = 1)
TAVRO_ENUM(HVAutoDeployHpMaxSourceType, int32_t, FromAttrData = 0, FromOwnData = 1)

// Rewards.

TAVRO_ENUM(HVRewardType, int32_t, None = 0, Card = 1, Orb = 3, Money = 4, Diamond = 5, PurchaseDiamond = 6,
           FreeDiamond = 7, CardPack = 10, CardPackSpecial = 11, CardPackNormal = 12)
TAVRO_ENUM(HVEventRewardType, int32_t, None = 0, NewbieReward = 1, DailyReward = 2, GridReward = 3, GuildReward = 4)

}  // namespace Tavro::Gameplay::Halvane
