/*
 * Answers what the lobby asks and changes the player's profile as it orders. A request runs
 * through the wrapper built in AddLobbyCommand, which checks that somebody is playing, calls the
 * handler, sends the ack if the service has one for that code, and then sends the events. Handlers
 * never send anything themselves: they read or change the Profile and return an Outcome. Two
 * tables tie it together, one with the numbering of each service and one with the handlers.
 */
#include <algorithm>

#include "battle/simulation/catalogue/catalogue.h"
#include "battle/simulation/catalogue/game_parameters.h"
#include "devserver/commands.h"
#include "devserver/server.h"
#include "foundation/clock.h"
#include "records/account_payloads.h"
#include "records/announce_records.h"
#include "records/currency.h"
#include "records/replay_records.h"
#include "records/shop_records.h"

namespace Tavro::DevServer {

using namespace Foundation;
using namespace Gameplay::Halvane;
using Gameplay::Payload::RecordPayload;

namespace {

using enum SubsystemCategory;

// A message that follows the ack. Without a category of its own it goes out under the service that
// was asked.
struct Event {
    int16_t Code;
    Params Parameters;
    std::optional<SubsystemCategory> Category = {};  ///< when another service tells it
};

/// How a request went: refused, or done, and then what the server tells after its answer.
struct Outcome {
    // Not explicit, so that a handler can simply return an enumerator such as HVCardAck::NoDeck.
    // The number is kept and the enum type is lost, which lets one Outcome serve all services.
    template <class Refusal>
    requires std::is_enum_v<Refusal> Outcome(Refusal ack) : Ack(static_cast<int32_t>(ack)) {}
    // Ack stays 0 here, which tells the client that the request was done; an empty list means done
    // with nothing more to tell.
    Outcome(std::initializer_list<Event> events = {}) : Events(events) {}

    int32_t Ack = 0;
    std::vector<Event> Events;
};
using Handler = Outcome (*)(Profile& player, const Params& parameters);

/// What has the same number in the acks of all services.
enum CommonAck : int32_t { ParseReqError = 1, NoPlayer = 3 };

// --- The account's header. The way to the lobby waits for the player's name ---

Outcome GetPlayerInfo(Profile& player, const Params&) {
    using namespace Gameplay::Common;
    using enum PlayerInfoDataPropertyLongType;
    const LongInfoTable numbers{{Level, 1}, {Gold, player.Progress.Money}, {Diamond, player.Progress.Diamond}};
    const StringInfoTable texts{{PlayerInfoDataPropertyStringType::PlayerName, player.PlayerName}};
    return {
        {GetPlayerInfoRequestRespCmdHelper::Code, GetPlayerInfoRequestRespCmdHelper::CreatePayload(numbers, texts)}};
}

Outcome CheckServerTime(Profile&, const Params&) {
    using Answer = Gameplay::Common::CheckServerTimeRespCmdHelper;
    return {{Answer::Code, Answer::CreatePayload(Clock::Current().Now().Ticks())}};
}

// --- Cards and decks ---

Event DecksEvent(const Profile& player) {
    // Carries the whole list of decks, so the same event serves the first request and every later
    // change.
    return {15, RecordPayload<HVDeckInitInfoData>::CreatePayload(HVDeckInitInfoData{player.Decks})};
}

Outcome RetrieveCards(Profile& player, const Params&) {
    return {{14, RecordPayload<HVCardInitInfoData>::CreatePayload(HVCardInitInfoData{player.Cards})},
            DecksEvent(player)};
}

Event SelectedDeckEvent(const Profile& player) {
    // Sent on request, after a selection, and when deleting a deck moves the selection to another.
    return {16, HVCardPayload::PayloadDeckId::Create(player.SelectedDeckId)};
}

Outcome RetrieveSelectedDeck(Profile& player, const Params&) { return {SelectedDeckEvent(player)}; }

auto FindDeck(Profile& player, int32_t deckId) {
    // The result points into player.Decks, so adding or erasing a deck makes it invalid.
    return std::ranges::find(player.Decks, deckId, &HVDeckInfoData::DeckId);
}

// Gives the first thing that is wrong with a deck sent by the client, and changes nothing.
// EditDeck stores a deck only after Success.
HVCardAck CheckDeck(const Profile& player, const HVDeckInfoData& deck) {
    constexpr size_t cardsInDeck = 10;
    // Ids run from 0 to DeckSlots() - 1. As EditDeck replaces a deck with the same id, this range
    // also limits how many decks it can build up.
    if (deck.DeckId < 0 || deck.DeckId >= PlayerStore::DeckSlots()) return HVCardAck::ReachDeckLimitError;
    if (deck.CardList.size() != cardsInDeck) return HVCardAck::DeckCardDataError;
    for (const int32_t id : deck.CardList) {
        // Counts over the whole list, so a card held twice is found at its first place.
        if (std::ranges::count(deck.CardList, id) > 1) return HVCardAck::HasRepeatCard;
        const auto owned = std::ranges::find(player.Cards, id, &HVCardInfoData::CardId);
        if (owned == player.Cards.end()) return HVCardAck::HasNoCard;
        // Looks the card up at the level the player owns, not at one that the client names.
        const auto* card = HVUnitDataMgr::GetCardData(id, owned->CardLevel, true);
        if (!card ||
            !HVUnitDataMgr::CheckProfessionElement(static_cast<HVProfession>(deck.Profession), card->ElementType))
            return HVCardAck::ElementNotMatchProfession;
    }
    return HVCardAck::Success;
}

Outcome EditDeck(Profile& player, const Params& parameters) {
    std::optional<HVDeckInfoData> deck;
    // Reading can succeed and still yield no record, so both are checked before the deck is used.
    if (!RecordPayload<HVDeckInfoData>::ParsePayload(parameters, deck) || !deck) return ParseReqError;
    const HVCardAck verdict = CheckDeck(player, *deck);
    if (verdict != HVCardAck::Success) return verdict;
    // An id in use means that the deck is edited in place; a new id adds a deck at the end.
    const auto found = FindDeck(player, deck->DeckId);
    if (found != player.Decks.end()) {
        *found = *deck;
    } else {
        player.Decks.push_back(*deck);
    }
    return {DecksEvent(player)};
}

Outcome DeleteDeck(Profile& player, const Params& parameters) {
    int32_t deckId = 0;
    if (!HVCardPayload::PayloadDeckId::Parse(parameters, deckId)) return ParseReqError;
    const auto found = FindDeck(player, deckId);
    if (found == player.Decks.end()) return HVCardAck::NoDeck;
    // The last deck can't go, so front() below finds one to select.
    if (player.Decks.size() == 1) return HVCardAck::DeckDataError;
    player.Decks.erase(found);
    // When another deck was selected, the selection stays and only the list is told. Otherwise the
    // first remaining deck takes over, and the client hears of both, the list first.
    if (player.SelectedDeckId != deckId) return {DecksEvent(player)};
    player.SelectedDeckId = player.Decks.front().DeckId;
    return {DecksEvent(player), SelectedDeckEvent(player)};
}

Outcome SelectDeck(Profile& player, const Params& parameters) {
    int32_t deckId = 0;
    if (!HVCardPayload::PayloadDeckId::Parse(parameters, deckId)) return ParseReqError;
    // Keeps the selection on a deck that exists; DeleteDeck keeps to the same rule.
    if (FindDeck(player, deckId) == player.Decks.end()) return HVCardAck::NoDeck;
    player.SelectedDeckId = deckId;
    return {SelectedDeckEvent(player)};
}

/// Orb makes up for the experience that a card lacks.
Outcome LevelUpCard(Profile& player, const Params& parameters) {
    int32_t cardId = 0;
    if (!HVCardPayload::PayloadCardId::Parse(parameters, cardId)) return ParseReqError;
    const auto card = std::ranges::find(player.Cards, cardId, &HVCardInfoData::CardId);
    if (card == player.Cards.end()) return HVCardAck::HasNoCard;
    // Has to come before the price: the table is read at level - 1, and a card at the highest
    // level has no next step to pay for.
    if (card->CardLevel >= HVGeneralParam::CardLevelMax) return HVCardAck::UnknownError;
    // If the step takes 100 experience, the card has 30 and the parameter is 2, the price is 100 -
    // 30 * 2 = 40.
    const int32_t price = HVGeneralParam::CardLevelUpExp[card->CardLevel - 1u] -
                          card->CardExpRemain * HVParameterAttrDataPostLoader::Param(ParamType::DustToExp, 0);
    if (price > player.Progress.Dust) return HVCardAck::DustNotEnough;
    // From here on nothing can refuse, so payment, level and experience change together or not at
    // all.
    player.Progress.Dust -= price;
    ++card->CardLevel;
    // The experience has gone into the price, so it must not count again for the next level.
    card->CardExpRemain = 0;
    // Holds what is left after paying, not the amount paid.
    const HVCurrencyInfoData orb{static_cast<int32_t>(HVCurrencyType::Orb), player.Progress.Dust};
    // The balance belongs to the progress service and therefore names its category; the card's
    // event goes out under the card service.
    return {{43, RecordPayload<HVCurrencyInfoData>::CreatePayload(orb), HVMiscDataSystem},
            {17, RecordPayload<HVCardInfoDataWithExtraOrb>::CreatePayload(HVCardInfoDataWithExtraOrb{*card, 0})}};
}

Outcome ReadCard(Profile& player, const Params& parameters) {
    int32_t cardId = 0;
    HVCardPayload::PayloadCardId::Parse(parameters, cardId);
    const auto card = std::ranges::find(player.Cards, cardId, &HVCardInfoData::CardId);
    // Notes that the player has seen this level. Request 6 lies beyond the card service's answered
    // ones, so for an unknown card nothing happens and nothing is told.
    if (card != player.Cards.end()) card->CardLevelRead = card->CardLevel;
    return {};
}

// --- Progress ---

Outcome RetrieveProgress(Profile& player, const Params&) {
    return {{39, RecordPayload<HVMiscDataInfoData>::CreatePayload(player.Progress)}};
}

// Does nothing, but the wrapper still sends ack 0, and that is the reply.
Outcome Ping(Profile&, const Params&) { return {}; }

Outcome ChangeName(Profile& player, const Params& parameters) {
    std::string name;
    if (!HVMiscDataPayload::ChangeName::Parse(parameters, name)) return ParseReqError;
    // The same length rule as when the player is created.
    if (!PlayerStore::HasValidLength(name)) return HVMiscDataAck::CheckValidStringFailed;
    player.PlayerName = name;
    return {};
}

Outcome RetrieveVouchers(Profile&, const Params&) {
    // An empty list is sent all the same, so the client gets its event and not just an ack.
    return {{45, RecordPayload<HVVoucherInfoDataList>::CreatePayload(
                     HVVoucherInfoDataList{WireArray<HVVoucherInfoData>::Empty()})}};
}

Outcome RetrieveServerTime(Profile&, const Params&) {
    const auto& clock = Clock::Current();
    return {{47, HVMiscDataPayload::EventRetrieveServerTime::Create(clock.Now().WithKind(DateTimeKind::Unspecified),
                                                                    clock.UtcNow())}};
}

Outcome GetAccountPriority(Profile&, const Params&) {
    return {{48, HVMiscDataPayload::EventGetAccountPriority::Create(Gameplay::Common::AccountPriority::Normal)}};
}

Outcome SetTutorialProgress(Profile& player, const Params& parameters) {
    int32_t progress = 0;
    if (!HVMiscDataPayload::TutorialProgress::Parse(parameters, progress)) return ParseReqError;
    player.Progress.TutorialProgress = progress;
    return {};
}

Outcome ReadRankStageMax(Profile& player, const Params&) {
    // Copies the highest stage reached into the one seen, so the two differ again only after a new
    // record.
    player.Progress.RankStageMaxRead = player.Progress.RankStageMax;
    return {};
}

// --- Purchase limits, head icons, quests, announcements ---

Outcome RetrievePurchaseLimits(Profile&, const Params&) {
    return {{2, RecordPayload<HVShopLimitNumInfoDataList>::CreatePayload(
                    HVShopLimitNumInfoDataList{WireArray<HVShopLimitNumInfoData>::Empty()})}};
}

Outcome RetrieveHeadIcons(Profile& player, const Params&) {
    return {{6, RecordPayload<HVHeadIconListInfoData>::CreatePayload(HVHeadIconListInfoData{player.HeadIcons})}};
}

Outcome ReadHeadIcons(Profile& player, const Params&) {
    for (auto& icon : player.HeadIcons)
        icon.Read = true;
    return {};
}

Outcome SelectHeadIcon(Profile& player, const Params& parameters) {
    int32_t icon = 0;
    HVHeadIconPayload::HeadIconId::Parse(parameters, icon);
    // Only an icon in the player's own list can be selected.
    if (std::ranges::count(player.HeadIcons, icon, &HVHeadIconInfoData::HeadIconId) == 0)
        return HVHeadIconAck::InvalidIconId;
    player.Progress.SelectedHeadIconId = icon;
    return {};
}

Outcome RetrieveQuests(Profile& player, const Params&) {
    return {{14, RecordPayload<HVQuestInfoDataList>::CreatePayload(HVQuestInfoDataList{player.Quests})}};
}

Outcome NextQuestTime(Profile&, const Params&) {
    // Date() drops the time of day: asked at 15:00 on the 3rd, this gives 0:00 on the 4th.
    const DateTime tomorrow = Clock::Current().Now().Date() + TimeSpan::FromDays(1);
    return {{15, HVQuestPayload::EventNextQuestTime::Create(tomorrow)}};
}

/// One exchange a day, and none so far.
Outcome GetChangeQuestPeriod(Profile&, const Params&) {
    // The period runs from this midnight to the next, and the default DateTime stands for the
    // exchange that hasn't happened.
    const DateTime today = Clock::Current().Now().Date();
    return {{16, HVQuestPayload::EventGetChangeQuestPeriod::Create(DateTime(), today, today + TimeSpan::FromDays(1))}};
}

/// There are none, but the lobby opens only when it knows.
Outcome RetrieveAnnouncements(Profile&, const Params&) {
    return {{1, HVAnnounceInfoDataPayloadPayloadHelper::CreatePayload(false, {}, WireArray<ArticleData>::Empty())}};
}

/// The answers of a service follow one another as its requests do, and tell how these went. Where they tell other
/// things they count as events here.
struct Service {
    SubsystemCategory Category;
    int16_t AnsweredRequests;  ///< so many, from 0 on; the others have no answer
    // The answer's code is this plus the request's code: request 2 of the card service is answered
    // with 7 + 2 = 9.
    int16_t FirstAnswer;
    // May be null only where AnsweredRequests is 0, since the loop that registers it then never
    // runs.
    Handler Refuse;
};

// One function for each ack enum, because each service has its own number for UnknownError.
template <class Ack>
Outcome Refuse(Profile&, const Params&) {
    return Ack::UnknownError;
}

// The answers of a service must end below its events: the progress service has answers 20 to 38,
// and its events here begin at 39.
constexpr Service Services[] = {
    {PlayerManager, 0, 0, nullptr},
    {HVCardSystem, 6, 7, Refuse<HVCardAck>},
    {HVReplaySystem, 3, 3, Refuse<HVReplayAck>},
    {HVMiscDataSystem, 19, 20, Refuse<HVMiscDataAck>},
    {HVShopCommonSystem, 1, 1, Refuse<HVShopCommonAck>},
    {HVCurrencyShopSystem, 1, 1, Refuse<HVCurrencyShopAck>},
    {HVHeadIconSystem, 3, 3, Refuse<HVHeadIconAck>},
    {HVQuestSystem, 7, 7, Refuse<HVQuestAck>},
    {HVAnnounceSystem, 0, 0, nullptr},
};

struct LobbyCommand {
    SubsystemCategory Category;
    int16_t Code;
    Handler Handle;
};

// A row takes effect only if its category also stands in Services, which the registration walks
// through.
constexpr LobbyCommand LobbyCommands[] = {
    {PlayerManager, 0, CheckServerTime},
    {PlayerManager, 7, GetPlayerInfo},
    {HVCardSystem, 0, RetrieveCards},
    {HVCardSystem, 1, RetrieveSelectedDeck},
    {HVCardSystem, 2, EditDeck},
    {HVCardSystem, 3, DeleteDeck},
    {HVCardSystem, 4, SelectDeck},
    {HVCardSystem, 5, LevelUpCard},
    {HVCardSystem, 6, ReadCard},
    {HVMiscDataSystem, 0, RetrieveProgress},
    {HVMiscDataSystem, 1, Ping},
    {HVMiscDataSystem, 3, ChangeName},
    {HVMiscDataSystem, 4, RetrieveVouchers},
    {HVMiscDataSystem, 5, RetrieveServerTime},
    {HVMiscDataSystem, 6, GetAccountPriority},
    {HVMiscDataSystem, 12, SetTutorialProgress},
    {HVMiscDataSystem, 18, ReadRankStageMax},
    {HVShopCommonSystem, 0, RetrievePurchaseLimits},
    {HVHeadIconSystem, 0, RetrieveHeadIcons},
    {HVHeadIconSystem, 1, ReadHeadIcons},
    {HVHeadIconSystem, 2, SelectHeadIcon},
    {HVQuestSystem, 0, RetrieveQuests},
    {HVQuestSystem, 3, NextQuestTime},
    {HVQuestSystem, 4, GetChangeQuestPeriod},
    {HVAnnounceSystem, 0, RetrieveAnnouncements},
};

void AddLobbyCommand(CommandTable& commands, const Service& service, int16_t code, Handler handle) {
    constexpr int16_t noAnswer = -1;
    // For the card service request 5 gives 12, while request 6 gives -1 and stays without an ack.
    const auto answer = code < service.AnsweredRequests ? static_cast<int16_t>(service.FirstAnswer + code) : noAnswer;
    // The progress service alone tells its ack in four bytes.
    const auto ack = [isWide = service.Category == HVMiscDataSystem](int32_t value, const Params&) -> Params {
        return {{0, isWide ? Value(value) : Value(static_cast<int16_t>(value))}};
    };
    // Captures by value, since the command table keeps this function long after the call has
    // returned.
    const auto run = [=](Server&, Session& session, const Params& parameters) {
        // Checked once for all handlers, which therefore take a Profile by reference and needn't
        // ask whether the player exists.
        const bool isPlaying = session.Player && session.Player->PlayerId != 0;
        const Outcome outcome = isPlaying ? handle(*session.Player, parameters) : NoPlayer;
        // The ack goes first, also for a refusal; a refused Outcome has no events, so the loop
        // then sends nothing.
        if (answer != noAnswer) session.Send(service.Category, answer, ack(outcome.Ack, parameters));
        for (const Event& event : outcome.Events)
            session.Send(event.Category.value_or(service.Category), event.Code, event.Parameters);
    };
    // The same ack function builds the answer when a request is refused from outside the handler,
    // so both have the same width.
    commands.Add(service.Category, code, {run, answer, ack});
}

}  // namespace

// For each service, refusals are registered first and the real handlers after them.
// CommandTable::Add overwrites an entry with the same category and code, so the order matters: the
// other way round, every answered request would be refused.
void AddLobbyCommands(CommandTable& commands) {
    for (const Service& service : Services) {
        // What is not played here is refused, so that no screen waits for it.
        for (int16_t code = 0; code < service.AnsweredRequests; ++code)
            AddLobbyCommand(commands, service, code, service.Refuse);
        for (const LobbyCommand& command : LobbyCommands) {
            if (command.Category == service.Category) AddLobbyCommand(commands, service, command.Code, command.Handle);
        }
    }
}

}  // namespace Tavro::DevServer
