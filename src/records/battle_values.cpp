/*
 * Renders a card and a damage entry as short texts that show two fields of each.
 */
#include "records/battle_values.h"

#include "foundation/format.h"

namespace Tavro::Gameplay::Halvane {

using Foundation::Format;

std::string ToText(const HVCard& card) { return Format("HVCard({0}/{1})", card.Id, card.Level); }

std::string ToText(const HVDamageData& damage) { return Format("HVDamageData({0}/{1})", damage.TarUid, damage.Damage); }

}  // namespace Tavro::Gameplay::Halvane
