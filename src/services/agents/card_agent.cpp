/*
 * Keeps the player's cards, decks and selected deck in step with the server, and turns calls from
 * screens and the console into requests. The constructor binds message codes to handlers, which
 * fill the lists and then raise events for listeners. CheckReady joins cards, decks and the
 * selected id, so their order of arrival doesn't matter. _deckList is what is shown and may hold
 * drafts from PutDeck, while _savedDecks is the copy to fall back on. A count of unanswered
 * selections decides whether the player's choice or the server's word wins.
 */
#include "services/agents/card_agent.h"

#include <algorithm>

#include "records/subsystem_category.h"
#include "services/agents/deck_names.h"
#include "services/console/console_line.h"
#include "services/keyed_list.h"
#include "services/session_owner.h"
#include "simulation/catalogue/catalogue.h"
#include "ui/cards/battle_card.h"

namespace Tavro::Gameplay::Halvane {

HVCardAgent::HVCardAgent() : GameAgent(SubsystemCategory::HVCardSystem) {
    using namespace CardCode;
    using namespace HVCardPayload;
    using Self = HVCardAgent;
    Handle({
        Answer<Resp>(RespRetrive, "OnRespRetrive"),
        Answer<Resp>(RespRetriveSelectedDeckId, "OnRespRetriveSelectedDeckId"),
        Answer<Resp>(RespEditDeck, "OnRespEditDeck", &Self::RespDeckCallback).Unlocking(ReqEditDeck),
        Answer<Resp>(RespDeleteDeck, "OnRespDeleteDeck", &Self::RespDeckCallback).Unlocking(ReqDeleteDeck),
        Answer<Resp>(RespSelectDeck, "OnRespSelectDeck", &Self::OnRespSelectDeck),
        Answer<Resp>(RespLevelUpCardByDust, "OnRespLevelUpCardByDust", &Self::RespLevelUpCallback)
            .Answering(ReqLevelUpCardByDust),
        Record(EventAddCard, "OnEventAddCard", &Self::OnEventAddCard),
        Record(EventInitCards, "OnEventInitCards", &Self::OnEventInitCards),
        Record(EventInitDecks, "OnEventInitDecks", &Self::OnEventInitDecks),
        Values(EventSelectedDeckId, "OnEventSelectedDeckId", &PayloadDeckId::Parse, &Self::OnEventSelectedDeckId)
            .Complaining("Failed"),
        Record(EventCardToExp, "OnEventCardToExp", &Self::OnEventCardToExp).Complaining("Failed").Otherwise([this] {
            OnCardToExpEvent(nullptr);
        }),
    });
    // A refused edit or delete throws away the drafts that PutDeck placed in the list. Success
    // copies nothing here: _savedDecks changes when OnEventInitDecks brings the decks anew.
    RespDeckCallback.Add([this](HVCardAck ack) {
        if (ack != HVCardAck::Success) DiscardUnsavedDecks();
    });
    // A count left above zero would make OnEventSelectedDeckId ignore the server's id, so it
    // starts over with the connection.
    Core::IGameServerConnection::GameServicePeer()->OnReset.Add(this, [this] { _awaitedSelections = 0; });
}

// --- Requests ---

void HVCardAgent::SendReqRetrive() { Request(CardCode::ReqRetrive, "[HVCardAgent.SendReqRetrive]"); }

void HVCardAgent::SendReqRetriveSelectedDeckId() {
    Request(CardCode::ReqRetriveSelectedDeckId, "[HVCardAgent.SendReqRetriveSelectedDeckId]");
}

void HVCardAgent::SendReqEditDeck(int32_t deckId, int32_t profession, std::string deckName,
                                  std::vector<int32_t> cardIds) {
    // The screens show a translated name, so it is turned back into the table's name before
    // sending. _deckList isn't touched: a caller who wants the change visible before the answer
    // uses PutDeck.
    const HVDeckInfoData deck{deckId, DeckNameToKeep(deckName), profession, std::move(cardIds)};
    Request(CardCode::ReqEditDeck, Payload::RecordPayload<HVDeckInfoData>::CreatePayload(deck),
            "[HVCardAgent.SendReqEditDeck] {0}", deck);
    // Undone by the RespEditDeck row in the constructor, which names the same code in Unlocking.
    Lock(CardCode::ReqEditDeck);
}

void HVCardAgent::SendReqDeleteDeck(int32_t deckId) {
    Request(CardCode::ReqDeleteDeck, HVCardPayload::PayloadDeckId::Create(deckId),
            "[HVCardAgent.SendReqDeleteDeck] deckId = {0}", deckId);
    Lock(CardCode::ReqDeleteDeck);
}

void HVCardAgent::SendReqSelectDeck(int32_t deckId) {
    _selectedDeckId = deckId;
    // A request that didn't go out isn't counted, as no answer would lower the count again.
    // Choosing deck 3 and then 5 makes it 2, and while it is above 0 the server's late word about
    // 3 can't overwrite 5.
    if (Request(CardCode::ReqSelectDeck, HVCardPayload::PayloadDeckId::Create(deckId),
                "[HVCardAgent.SendReqSelectDeck] = {0}", deckId))
        ++_awaitedSelections;
    OnSelectDeckEvent();
}

void HVCardAgent::SendReqLevelUpCardByDust(int32_t cardId) {
    Request(CardCode::ReqLevelUpCardByDust, HVCardPayload::PayloadCardId::Create(cardId),
            "[HVCardAgent.SendReqLevelUpCardByDust] = {0}", cardId);
}

void HVCardAgent::SendReqReadCard(int32_t cardId) {
    Request(CardCode::ReqReadCard, HVCardPayload::PayloadCardId::Create(cardId), "[HVCardAgent.SendReqReadCard] = {0}",
            cardId);
}

void HVCardAgent::OnClientCommand(const ConsoleWords& words) {
    const ConsoleLine line(words);
    line.On("ReqRetrive", this, &HVCardAgent::SendReqRetrive)
        .On("ReqRetriveSelectedDeckId", this, &HVCardAgent::SendReqRetriveSelectedDeckId)
        .On("ReqDeleteDeck", this, &HVCardAgent::SendReqDeleteDeck)
        .On("ReqSelectDeck", this, &HVCardAgent::SendReqSelectDeck)
        .On("ReqLevelUpCardByDust", this, &HVCardAgent::SendReqLevelUpCardByDust)
        .On("ReqReadCard", this, &HVCardAgent::SendReqReadCard)
        .On("ReqEditDeck", [&](int32_t deckId, int32_t profession, std::string name, std::vector<int32_t> cardIds) {
            // A shorter list is filled up with zeros: three ids become those three and seven
            // zeros. A longer one is refused rather than cut.
            constexpr size_t deckSize = 10;
            if (cardIds.size() > deckSize) return line.Refuse();
            cardIds.resize(deckSize);
            SendReqEditDeck(deckId, profession, std::move(name), std::move(cardIds));
        });
}

// --- The collection ---

void HVCardAgent::ForgetPlayer() {
    _isReady = false;
    _selectedDeckId = _editDeckId = -1;
    _cardList.clear();
    _deckList.clear();
    _savedDecks.clear();
}

// The pointer leads into _cardList, so it must not be held across a call that adds or clears
// cards.
const HVCardInfoData* HVCardAgent::FindCard(int32_t cardId) const {
    return KeyedList::Find(_cardList, cardId, &HVCardInfoData::CardId);
}

const HVDeckInfoData* HVCardAgent::FindDeck(int32_t deckId) const {
    return KeyedList::Find(_deckList, deckId, &HVDeckInfoData::DeckId);
}

void HVCardAgent::PutDeck(const HVDeckInfoData& deck) { KeyedList::Merge(_deckList, deck, &HVDeckInfoData::DeckId); }

void HVCardAgent::SetEditDeckID(int32_t deckId) {
    // While deck 4 is edited, a call with 7 is ignored; -1 ends the edit, and then 7 is taken.
    if (deckId < 0 || _editDeckId < 0) _editDeckId = deckId;
}

void HVCardAgent::UpdateCardInfo(const std::optional<HVCardInfoData>& card) {
    if (!card) return Log().Error("[HVCardAgent.UpdateCardInfo] card info data is null");
    KeyedList::Merge(_cardList, *card, &HVCardInfoData::CardId);
    NotifyCardChange(card->CardId);
}

std::vector<std::shared_ptr<BattleCard>> HVCardAgent::GetBattleCards(int32_t profession) const {
    std::vector<std::shared_ptr<BattleCard>> cards;
    for (const auto& owned : _cardList) {
        // Owned cards without data for their id and level are left out, so the result can be
        // shorter than CardList().
        const auto* card = HVUnitDataMgr::GetCardData(owned.CardId, owned.CardLevel, /*isStrictMode=*/true);
        if (!card) continue;
        if (profession < 1 ||
            HVUnitDataMgr::CheckProfessionElement(static_cast<HVProfession>(profession), card->ElementType))
            cards.push_back(std::make_shared<BattleCard>(*card));
    }
    return cards;
}

void HVCardAgent::NotifyCardChange(int32_t cardId) {
    // Looked up with find because operator[] would add an empty event to the map for a card that
    // has no listeners.
    if (const auto listeners = OnChangeCardEvent.find(cardId); listeners != OnChangeCardEvent.end())
        listeners->second();
    OnChangeCardListEvent(cardId);
}

void HVCardAgent::CheckReady() {
    // An empty list counts as not yet arrived, but deck id 0 counts as known. _isReady then stays
    // true until ForgetPlayer, while the event is raised again on later passes.
    if (_selectedDeckId < 0 || _cardList.empty() || _deckList.empty()) return;
    _isReady = true;
    OnInitReadyEvent();
}

// --- Events ---

void HVCardAgent::OnEventAddCard(const HVCardInfoDataWithExtraOrb& added) {
    if (!added.InfoData) return Log().Error("[HVCardAgent.OnEventAddCard] HVCardInfoDataPayloadPayloadHelper failed");
    // Raised before the card joins _cardList, so a listener can still tell with FindCard whether
    // the card is new.
    OnHVCardOrbAddEvent(added);
    const HVCardInfoData& card = *added.InfoData;
    Log().Debug("[HVCardAgent.OnEventAddCard] cardId = {0}, cardLevel = {1}", card.CardId, card.CardLevel);
    // A card already held keeps its stored data, yet its listeners are notified all the same.
    if (FindCard(card.CardId)) {
        Log().Error("[HVCardAgent.OnEventAddCard] card repition.");
    } else {
        _cardList.push_back(card);
    }
    NotifyCardChange(card.CardId);
}

void HVCardAgent::OnEventInitCards(const HVCardInitInfoData& collection) {
    _cardList.clear();
    for (const auto& card : collection.Cards) {
        _cardList.push_back(card);
        // Listeners run while the list is still being filled: they find this card and those before
        // it, not the ones that follow.
        NotifyCardChange(card.CardId);
    }
    CheckReady();
}

void HVCardAgent::OnEventInitDecks(const HVDeckInitInfoData& decks) {
    _deckList = decks.Decks;
    for (HVDeckInfoData& deck : _deckList)
        deck.DeckName = TranslateDeckName(deck.DeckName);
    // Copied after the translation, so that DiscardUnsavedDecks brings back names in the player's
    // language.
    _savedDecks = _deckList;
    CheckReady();
    OnChangeDeckEvent();
}

// The ack isn't looked at, since a refusal ends the wait too. The floor matters when an answer
// comes after the count was reset: -1 would fail the test for 0 in OnEventSelectedDeckId.
void HVCardAgent::OnRespSelectDeck(HVCardAck) { _awaitedSelections = std::max(_awaitedSelections - 1, 0); }

void HVCardAgent::OnEventSelectedDeckId(int32_t deckId) {
    if (_awaitedSelections == 0) _selectedDeckId = deckId;
    // Logs the id that the server sent, which differs from _selectedDeckId when the player's newer
    // choice was kept.
    Log().Debug("[HVCardAgent.OnEventSelectedDeckId] _selectedDeckId = {0}", deckId);
    CheckReady();
    OnSelectDeckEvent();
}

void HVCardAgent::OnEventCardToExp(const HVCardInfoDataWithExtraOrb& changed) {
    if (!changed.InfoData) {
        Log().Error("[HVCardAgent.OnEventCardToExp] Failed");
        return OnCardToExpEvent(nullptr);
    }
    OnHVCardOrbToExpEvent(changed);
    HVCardInfoData card = *changed.InfoData;
    // The new level is marked as read in the stored card, and SendReqReadCard below tells the
    // server the same.
    card.CardLevelRead = card.CardLevel;
    UpdateCardInfo(card);
    SendReqReadCard(card.CardId);
    // The list is already up to date for listeners. The pointer is to a local copy, so they must
    // not keep it after the call.
    OnCardToExpEvent(&card);
    Log().Debug("[HVCardAgent.OnEventCardToExp] Id = {0}, Level = {1}, ExpRemain = {2}", card.CardId, card.CardLevel,
                card.CardExpRemain);
}

}  // namespace Tavro::Gameplay::Halvane
