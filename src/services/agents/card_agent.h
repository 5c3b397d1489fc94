#pragma once

#include <map>
#include <memory>
#include <vector>

#include "records/card_records.h"
#include "services/game_agent.h"

namespace Tavro::Gameplay::Halvane {

class BattleCard;

/// The player's cards and decks. A change that the player asks for is there once the server has sent it back.
class HVCardAgent : public GameAgent<HVCardAgent> {
public:
    HVCardAgent();

    /// Cards and decks.
    void SendReqRetrive();
    void SendReqRetriveSelectedDeckId();
    void SendReqEditDeck(int32_t deckId, int32_t profession, std::string deckName, std::vector<int32_t> cardIds);
    void SendReqDeleteDeck(int32_t deckId);
    /// The deck counts as selected at once, whatever an answer to an earlier choice says.
    void SendReqSelectDeck(int32_t deckId);
    void SendReqLevelUpCardByDust(int32_t cardId);
    /// The player has seen the card's level.
    void SendReqReadCard(int32_t cardId);
    void OnClientCommand(const ConsoleWords& words);

    /// Cards, decks and the selected deck have all arrived once.
    bool IsReady() const { return _isReady; }
    const std::vector<HVCardInfoData>& CardList() const { return _cardList; }
    const std::vector<HVDeckInfoData>& DeckList() const { return _deckList; }
    /// Null when the player has none of that id.
    const HVCardInfoData* FindCard(int32_t cardId) const;
    const HVDeckInfoData* FindDeck(int32_t deckId) const;
    /// Shows a deck in the list, in the place of the one with its id, before the server has it.
    void PutDeck(const HVDeckInfoData& deck);
    /// The list is again what the server has. So it is after every refusal.
    void DiscardUnsavedDecks() { _deckList = _savedDecks; }
    /// -1 until it is known.
    int32_t SelectedDeckID() const { return _selectedDeckId; }
    /// Negative while no deck is edited. One deck can't take the place of another: set a negative id in between.
    int32_t EditDeckID() const { return _editDeckId; }
    void SetEditDeckID(int32_t deckId);

    /// Takes the place of the card with its id, or joins the collection.
    void UpdateCardInfo(const std::optional<HVCardInfoData>& card);
    /// The owned cards that suit a profession; all of them for one below 1.
    std::vector<std::shared_ptr<BattleCard>> GetBattleCards(int32_t profession) const;

    Foundation::Event<const HVCardInfoDataWithExtraOrb&> OnHVCardOrbToExpEvent;
    Foundation::Event<const HVCardInfoDataWithExtraOrb&> OnHVCardOrbAddEvent;
    /// Null when the server's word could not be read.
    Foundation::Event<const HVCardInfoData*> OnCardToExpEvent;
    /// With the player's choice, and whenever the server tells it.
    Foundation::Event<> OnSelectDeckEvent;
    Foundation::Event<> OnChangeDeckEvent;
    /// By card id.
    std::map<int32_t, Foundation::Event<>> OnChangeCardEvent;
    Foundation::Event<int32_t> OnChangeCardListEvent;
    /// Whenever cards, decks or the selected deck arrive and all three are there.
    Foundation::Event<> OnInitReadyEvent;
    /// How editing or deleting a deck went.
    Foundation::Event<HVCardAck> RespDeckCallback;
    Foundation::Event<HVCardAck> RespLevelUpCallback;

private:
    void ForgetPlayer() override;
    void OnRespSelectDeck(HVCardAck ack);
    void OnEventAddCard(const HVCardInfoDataWithExtraOrb& added);
    void OnEventInitCards(const HVCardInitInfoData& collection);
    void OnEventInitDecks(const HVDeckInitInfoData& decks);
    void OnEventSelectedDeckId(int32_t deckId);
    void OnEventCardToExp(const HVCardInfoDataWithExtraOrb& changed);
    void NotifyCardChange(int32_t cardId);
    void CheckReady();

    bool _isReady = false;
    int32_t _selectedDeckId = -1;
    int _awaitedSelections = 0;  // while there are any, the server's word is older than the player's
    int32_t _editDeckId = -1;
    std::vector<HVCardInfoData> _cardList;
    std::vector<HVDeckInfoData> _deckList, _savedDecks;
};

}  // namespace Tavro::Gameplay::Halvane
