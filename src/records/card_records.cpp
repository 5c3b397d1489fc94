#include "records/card_records.h"

#include "foundation/format.h"
#include "records/battle_enums.h"

namespace Tavro::Gameplay::Halvane {

using Foundation::Format;

std::string ToText(const HVCardInfoData& card) {
    return Format("HVCardInfoData({0}/{1}/r{2})", card.CardId, card.CardLevel, card.CardLevelRead);
}

std::string ToText(const HVDeckInfoData& deck) {
    return Format("HVDeckInfoData({0}/{1}/{2})", deck.DeckId, static_cast<HVProfession>(deck.Profession),
                  deck.DeckName);
}

}  // namespace Tavro::Gameplay::Halvane
