#pragma once

#include <cstdint>
#include <string>

#include "records/battle_enums.h"

namespace Tavro::Gameplay::Halvane {

/// A card in a player's battle cycle.
struct HVCard {
    HVCardId Id{};
    int32_t Level = 0;
    bool IsFake = false;  ///< the level is borrowed from another card
    int32_t OriginLevel = 0;
};
std::string ToText(const HVCard& card);

/// Damage, or a heal, that waits for its turn.
struct HVDamageData {
    int32_t TarUid = 0;
    int32_t Damage = 0;
    HVEffectSourceType SrcType = HVEffectSourceType::Buff;
    int32_t SrcId = 0;
    int32_t SrcLv = 0;
    int32_t SrcUid = 0;
    bool AllowTriggerSkill = false;
};
std::string ToText(const HVDamageData& damage);

}  // namespace Tavro::Gameplay::Halvane
