#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "records/record_codec.h"

namespace Tavro::Gameplay::Halvane {

using Payload::WireArray;

/// A card that the player owns.
struct HVCardInfoData {
    int32_t CardId = 0;
    uint8_t CardLevel = 0;
    uint8_t CardLevelRead = 0;  ///< the level that the player has seen
    int32_t CardExpRemain = 0;  ///< experience left towards the next level

    TAVRO_FIELDS(CardId, CardLevel, CardLevelRead, CardExpRemain)
};
std::string ToText(const HVCardInfoData& card);

/// A changed card and the Orb that the change yields.
struct HVCardInfoDataWithExtraOrb {
    std::optional<HVCardInfoData> InfoData;
    int32_t ExtraOrb = 0;

    TAVRO_FIELDS(InfoData, ExtraOrb)
};

/// The whole collection.
struct HVCardInitInfoData {
    WireArray<HVCardInfoData> Cards;

    TAVRO_FIELDS(Cards)
};

struct HVDeckInfoData {
    int32_t DeckId = 0;
    std::string DeckName;
    int32_t Profession = 0;  ///< an HVProfession
    WireArray<int32_t> CardList = std::vector<int32_t>(10);

    TAVRO_FIELDS(DeckId, DeckName, Profession, CardList)
};
std::string ToText(const HVDeckInfoData& deck);

struct HVDeckInitInfoData {
    WireArray<HVDeckInfoData> Decks;

    TAVRO_FIELDS(Decks)
};

}  // namespace Tavro::Gameplay::Halvane
