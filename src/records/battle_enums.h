#pragma once

#include <cstdint>

#include "foundation/enum_names.h"

namespace Tavro::Gameplay::Halvane {

/// The side of a unit or player. Player1 advances towards +Y.
TAVRO_ENUM(HVCamp, uint8_t, Obeserver = 0, Player1 = 1, Player2 = 2)

/// What a deck is: each profession holds cards of two elements.
TAVRO_ENUM(HVProfession, int32_t, SwordMan = 1, Sage = 2, Lich = 3, Druid = 4, Berserker = 5, Elf = 6, Alchemist = 7,
           Barbarian = 8, Witch = 9, Necromancer = 10)

/// The cards with rules of their own; any other card's id is a plain number.
TAVRO_ENUM(HVCardId, int32_t, Tsunami = 200020100, SpellRecycle = 200020500, SummonPrepare = 200030400,
           TotemRecycle = 200050700, DeployMonsterCard = 200090100)

/// What the battle service answers.
TAVRO_ENUM(HVBattleAck, int16_t, Success = 0, ParseReqError = 1, ParseRespError = 2, NoPlayer = 3, NoBattleField = 4,
           InvalidBattleField = 5, BattleFieldDisposed = 6, NoBattleCards = 7, NoPermission = 8, UseCardFailed = 9,
           DeployAtInvalidTick = 10, UnitNotExist = 11, InvalidCamp = 12, UnknownError = 13)

/// Where damage, a heal or an effect comes from.
TAVRO_ENUM(HVEffectSourceType, uint8_t, Buff = 0, Monster = 1, SpellAffect = 2, SpellAffectWithDamage = 3)

}  // namespace Tavro::Gameplay::Halvane
