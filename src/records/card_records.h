#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "foundation/enum_names.h"
#include "records/payload.h"

namespace Tavro::Gameplay::Halvane {

using Payload::WireArray;

namespace CardCode {
enum : int16_t {
    ReqRetrive = 0,
    ReqRetriveSelectedDeckId = 1,
    ReqEditDeck = 2,
    ReqDeleteDeck = 3,
    ReqSelectDeck = 4,
    ReqLevelUpCardByDust = 5,
    ReqReadCard = 6,

    RespRetrive = 7,
    RespRetriveSelectedDeckId = 8,
    RespEditDeck = 9,
    RespDeleteDeck = 10,
    RespSelectDeck = 11,
    RespLevelUpCardByDust = 12,

    EventAddCard = 13,
    EventInitCards = 14,
    EventInitDecks = 15,
    EventSelectedDeckId = 16,
    EventCardToExp = 17,
};
}  // namespace CardCode

TAVRO_ENUM(HVCardAck, int16_t, Success = 0, ParseReqError = 1, ParseRespError = 2, NoPlayer = 3, NoPlayerData = 4,
           CardNotExist = 5, HasNoCard = 6, NoDeck = 7, ReachDeckLimitError = 8, DeckDataError = 9,
           DeckCardDataError = 10, ElementNotMatchProfession = 11, HasRepeatCard = 12, NoCard = 13, DustNotEnough = 14,
           InvalidByNameRule = 15, UnknownError = 16)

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

    static constexpr std::string_view PayloadHelper = "HVCardInfoDataPayloadPayloadHelper";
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

namespace HVCardPayload {
using PayloadDeckId = Payload::KeyedPayload<Payload::At<3, int32_t>>;
using PayloadCardId = Payload::KeyedPayload<Payload::At<1, int32_t>>;
using Resp = Payload::AckPayload<HVCardAck>;
}  // namespace HVCardPayload

}  // namespace Tavro::Gameplay::Halvane
