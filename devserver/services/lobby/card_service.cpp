/*
 * Answers a player's requests about cards and decks, working straight on the record behind
 * request.Me(). The constructor binds request codes to methods, and apart from ReadCard a
 * successful one passes the new state on as an event through request.Then. EditDeck stores a deck
 * only after CheckDeck accepts it and keeps the list sorted by slot, an order that DeleteDeck
 * relies on to pick a new selected deck.
 */
#include "devserver/services/lobby/card_service.h"

#include "devserver/rules/names.h"
#include "devserver/world/inventory.h"
#include "simulation/catalogue/catalogue.h"
#include "simulation/catalogue/game_parameters.h"

namespace Tavro::DevServer {

using namespace Gameplay::Halvane;

namespace {

constexpr size_t CardsInDeck = 10, LongestDeckName = 32;

// Returns the first rule that the deck breaks, or Success. Slots run from 0 to one below the
// limit, so a limit of 8 allows 0 to 7.
HVCardAck CheckDeck(const Player& player, const HVDeckInfoData& deck) {
    // A deck's id is its slot.
    if (deck.DeckId < 0 || deck.DeckId >= HVParameterAttrDataPostLoader::Param(ParamType::HVCardConst, 0))
        return HVCardAck::ReachDeckLimitError;
    if (deck.CardList.size() != CardsInDeck) return HVCardAck::DeckCardDataError;
    for (const int32_t id : deck.CardList) {
        // The id finds itself once, so a count above 1 means a repeat.
        if (std::ranges::count(deck.CardList, id) > 1) return HVCardAck::HasRepeatCard;
        const auto* owned = FindEntry(player.Cards, &HVCardInfoData::CardId, id);
        if (!owned) return HVCardAck::HasNoCard;
        // The row is sought at the level the player owns. A missing row gets the same answer as a
        // wrong element.
        const auto* card = HVUnitDataMgr::GetCardData(id, owned->CardLevel, true);
        if (!card ||
            !HVUnitDataMgr::CheckProfessionElement(static_cast<HVProfession>(deck.Profession), card->ElementType))
            return HVCardAck::ElementNotMatchProfession;
    }
    // Others see it in the player's profile.
    const bool isGood =
        Tidied(deck.DeckName, LongestDeckName) == deck.DeckName && (deck.DeckName.empty() || !IsBlank(deck.DeckName));
    // An empty name passes. Any other must come out of Tidied unchanged, since the name is judged
    // here and not altered.
    return isGood ? HVCardAck::Success : HVCardAck::InvalidByNameRule;
}

void SendDecks(const Request& request) {
    request.Then(CardCode::EventInitDecks, PayloadOf(HVDeckInitInfoData{request.Me().Decks}));
}

void SendSelectedDeck(const Request& request) {
    request.Then(CardCode::EventSelectedDeckId, HVCardPayload::PayloadDeckId::Create(request.Me().SelectedDeckId));
}

// Points into the player's own list, so writes through it change the record. Null when the player
// lacks the card.
HVCardInfoData* CardNamedBy(const Request& request) {
    return FindEntry(request.Me().Cards, &HVCardInfoData::CardId,
                     request.Read<HVCardPayload::PayloadCardId, int32_t>());
}

}  // namespace

CardService::CardService(World& world) : GameService(world, SubsystemCategory::HVCardSystem, Acks::Plain<HVCardAck>()) {
    using namespace CardCode;
    On(ReqRetrive, RespRetrive, &CardService::Retrieve);
    On(ReqRetriveSelectedDeckId, RespRetriveSelectedDeckId, &CardService::RetrieveSelectedDeck);
    On(ReqEditDeck, RespEditDeck, &CardService::EditDeck);
    On(ReqDeleteDeck, RespDeleteDeck, &CardService::DeleteDeck);
    On(ReqSelectDeck, RespSelectDeck, &CardService::SelectDeck);
    On(ReqLevelUpCardByDust, RespLevelUpCardByDust, &CardService::LevelUpCard);
    On(ReqReadCard, Command::None, &CardService::ReadCard);
}

Answer CardService::Retrieve(const Request& request) {
    request.Then(CardCode::EventInitCards, PayloadOf(HVCardInitInfoData{request.Me().Cards}));
    SendDecks(request);
    return {};
}

Answer CardService::RetrieveSelectedDeck(const Request& request) {
    SendSelectedDeck(request);
    return {};
}

Answer CardService::EditDeck(const Request& request) {
    auto deck = request.Record<HVDeckInfoData>();
    Player& me = request.Me();
    if (deck.DeckId == -1) {  // a new one: it gets the first free slot
        // The id is raised before each test, so the search starts at 0: with slots 0, 1 and 3
        // taken it stops at 2. When every slot is full it stops at the limit, which CheckDeck then
        // refuses.
        do {
            ++deck.DeckId;
        } while (FindEntry(me.Decks, &HVDeckInfoData::DeckId, deck.DeckId));
    }
    if (const HVCardAck verdict = CheckDeck(me, deck); verdict != HVCardAck::Success) return verdict;
    EnsureEntry(me.Decks, &HVDeckInfoData::DeckId, deck.DeckId) = deck;
    std::ranges::sort(me.Decks, {}, &HVDeckInfoData::DeckId);
    SendDecks(request);
    return {};
}

Answer CardService::DeleteDeck(const Request& request) {
    const auto id = request.Read<HVCardPayload::PayloadDeckId, int32_t>();
    Player& me = request.Me();
    if (std::erase_if(me.Decks, [id](const HVDeckInfoData& deck) { return deck.DeckId == id; }) == 0)
        return HVCardAck::NoDeck;
    if (me.Decks.empty()) return HVCardAck::DeckDataError;
    SendDecks(request);
    // The front deck has the lowest slot: of decks 0, 3 and 5, if 3 was selected and is deleted, 0
    // becomes selected.
    if (me.SelectedDeckId == id) {
        me.SelectedDeckId = me.Decks.front().DeckId;
        SendSelectedDeck(request);
    }
    return {};
}

Answer CardService::SelectDeck(const Request& request) {
    const auto id = request.Read<HVCardPayload::PayloadDeckId, int32_t>();
    if (!FindEntry(request.Me().Decks, &HVDeckInfoData::DeckId, id)) return HVCardAck::NoDeck;
    request.Me().SelectedDeckId = id;
    SendSelectedDeck(request);
    return {};
}

/// Orb makes up for the experience that a card lacks.
Answer CardService::LevelUpCard(const Request& request) {
    HVCardInfoData* card = CardNamedBy(request);
    if (!card) return HVCardAck::HasNoCard;
    if (card->CardLevel >= HVGeneralParam::CardLevelMax) return HVCardAck::UnknownError;
    // Entry 0 is the step from level 1 to 2. If that needs 100 and the rate is 2, 30 leftover
    // experience counts as 60 and 40 Orb is due; 60 leftover gives -20, which max turns into 0.
    const int32_t price = HVGeneralParam::CardLevelUpExp[card->CardLevel - 1u] -
                          card->CardExpRemain * HVParameterAttrDataPostLoader::Param(ParamType::DustToExp, 0);
    if (!Inventory::Spend(_world, request.Me(), {HVCurrencyType::Orb, std::max(price, 0)}))
        return HVCardAck::DustNotEnough;
    ++card->CardLevel;
    card->CardExpRemain = 0;
    request.Then(CardCode::EventCardToExp, PayloadOf(HVCardInfoDataWithExtraOrb{*card, 0}));
    return {};
}

Answer CardService::ReadCard(const Request& request) {
    // LevelUpCard raises CardLevel alone, so the two differ until the card is read again.
    if (HVCardInfoData* card = CardNamedBy(request)) card->CardLevelRead = card->CardLevel;
    return {};
}

}  // namespace Tavro::DevServer
