/*
 * Builds a new deck from a profession's row of starting cards and keeps it in the card agent's
 * list while the player chooses. Each Start settles on a deck id and calls BeginDeck, which
 * listens for changes of the list and loads the table; SetProfessionID then fills the deck, puts
 * it in the list and updates the texts and pictures. _deckInfo holds the deck in the making, and
 * while it is empty, choosing and confirming do nothing. Back drops the deck, whereas Confirm
 * sends it and OnRespDeck moves on after a success.
 */
#include "screens/decks/profession_choice.h"

#include <algorithm>

#include "engine/canvas/canvas_image.h"
#include "engine/canvas/localised_text.h"
#include "flow/scenes/additive_scenes.h"
#include "foundation/format.h"
#include "framework/debug_logger.h"
#include "framework/message_cmd.h"
#include "screens/decks/ui_deck_unit.h"
#include "services/agents/card_agent.h"
#include "services/agents/deck_names.h"
#include "tables/account_rows.h"
#include "ui/dialog/ask.h"
#include "ui/pictures/set_picture.h"

namespace Tavro::Gameplay::Halvane {
namespace {

/// The slots beyond a short row keep their cards, and all do when the profession has no row.
void FillWithStartingCards(HVDeckInfoData& deck) {
    const auto* table = AttributeData::InitCardsSoParser::Instance();
    const auto* row =
        table ? table->TryGetData([&](const auto& each) { return each.Class == deck.Profession; }) : nullptr;
    // Without a row the name is cleared, so that a name from the profession chosen before doesn't
    // stay on the deck.
    deck.DeckName = row ? TranslateDeckName(row->Name) : "";
    if (!row) return;
    if (row->CardId.size() > deck.CardList.size())
        Framework::DebugLogger::LogError("The starting deck of profession {0} has too many cards.", deck.Profession);
    // The smaller size bounds the copy: a row that is too long is still used, but cut off at the
    // end of the deck's list.
    std::copy_n(row->CardId.begin(), std::min(row->CardId.size(), deck.CardList.size()), deck.CardList.begin());
}

// Tries the ids 0 to 19 in order and takes the first that the agent has no deck for: with 0, 1 and
// 3 taken it gives 2, and with all 20 taken nothing.
std::optional<int32_t> LowestFreeDeckId() {
    constexpr int32_t idCount = 20;
    for (int32_t id = 0; id < idCount; ++id) {
        if (!HVCardAgent::Instance().FindDeck(id)) return id;
    }
    return std::nullopt;
}

}  // namespace

// Doesn't load the table of starting cards itself. Until that is there, the deck comes back with
// an empty name and its cards as HVDeckInfoData sets them.
HVDeckInfoData NewStartingDeck(HVProfession profession) {
    HVDeckInfoData deck{.DeckId = LowestFreeDeckId().value_or(-1), .Profession = static_cast<int32_t>(profession)};
    FillWithStartingCards(deck);
    return deck;
}

void UIProfessionHelper::Start() {
    const int32_t edited = HVCardAgent::Instance().EditDeckID();
    if (edited >= 0) return Framework::DebugLogger::LogError("[UIProfessionHelper] Deck {0} is being edited.", edited);
    // The id is negative here, so this deck stands in the list without claiming a slot.
    BeginDeck(edited, HVProfession::Sage);
}

void UIProfessionHelper::BeginDeck(int32_t deckId, HVProfession profession) {
    _deckInfo = HVDeckInfoData{.DeckId = deckId, .Profession = static_cast<int32_t>(profession)};
    // Decks that were asked for before, as after a save, come without it.
    HVCardAgent::Instance().OnChangeDeckEvent.Add(this, [this] {
        // After Back or a successful answer _deckInfo is empty, and the deck is no longer put
        // back.
        if (_deckInfo) HVCardAgent::Instance().PutDeck(*_deckInfo);
    });
    // The table may arrive after the screen has gone or Back has dropped the deck, hence both
    // checks. The profession is read from _deckInfo at that moment, so a choice made during the
    // load isn't overwritten by the first one.
    AttributeData::InitCardsSoParser::LoadSO([self = Engine::Ref<UIProfessionHelper>(this)] {
        if (self && self->_deckInfo) self->SetProfessionID(self->_deckInfo->Profession);
    });
}

void UIProfessionHelper::SetProfessionID(int32_t profession) {
    if (!_deckInfo) return;
    _deckInfo->Profession = profession;
    FillWithStartingCards(*_deckInfo);
    HVCardAgent::Instance().PutDeck(*_deckInfo);

    const auto termOf = [profession](const char* suffix) {
        // The number is padded to two digits: profession 3 gives "HV2/Character/100000003/Name",
        // the same number that GetProfessionImage builds by addition.
        return Foundation::Format("HV2/Character/1000000{0}/{1}", Foundation::Format("{0:00}", profession), suffix);
    };
    if (_professionName) _professionName->SetTerm(termOf("Name"));
    if (_professionDesc) _professionDesc->SetTerm(termOf("Desc"));
    Core::UI::SetProfessionPictures(profession, /*figure=*/nullptr, _professionAttribute1, _professionAttribute2);
    Core::UI::SetPicture(_professionFigure, UIDeckUnit::GetProfessionImage(profession, /*isEditing=*/true),
                         SpriteSystem::SpriteType::Character);
}

void UIProfessionHelper::Back(Framework::SceneAdditiveHelper* exit) {
    HVCardAgent::Instance().SetEditDeckID(-1);
    // _deckInfo is emptied before the discard, so that a change event raised by it finds no deck
    // to put back. Once a save has succeeded it is already empty, and nothing is discarded.
    if (std::exchange(_deckInfo, std::nullopt)) HVCardAgent::Instance().DiscardUnsavedDecks();
    if (exit) exit->DoForward();
}

void UIProfessionHelper::Describe(Engine::Type<UIProfessionHelper>& type) {
    using Self = UIProfessionHelper;
    type.Inherit<UIHelper>();
    type.Fields(TAVRO_MEMBERS(Self, _professionName, _professionDesc, _professionAttribute1, _professionAttribute2,
                              _professionFigure));
    type.Operation("SetProfessionID", &Self::SetProfessionID).Operation("Back", &Self::Back);
}

// ---- For an empty slot

void UILobbyCardEditorCharacterSelectHelper::Start() {
    // Doesn't call the inherited Start, which turns down an id of 0 or more; here such an id names
    // the slot to fill.
    HVCardAgent::Instance().RespDeckCallback.Add(this, &UILobbyCardEditorCharacterSelectHelper::OnRespDeck);
    const int32_t edited = HVCardAgent::Instance().EditDeckID();
    // The slot that is marked as edited goes first, and the lowest free one is the fallback. With
    // neither, _deckInfo stays empty and Confirm does nothing.
    if (const auto id = edited >= 0 ? edited : LowestFreeDeckId()) return BeginDeck(*id, _startProfession);
    Framework::DebugLogger::LogError(
        "[UILobbyCardEditorCharacterSelectHelper] Invalid deck ID and no empty data remained.");
}

void UILobbyCardEditorCharacterSelectHelper::Confirm(Framework::SceneAdditiveHelper* forward) {
    // The deck is checked first, so _hasSend is set only when a request really follows. From then
    // on further clicks are ignored until OnRespDeck clears it.
    if (!_deckInfo || std::exchange(_hasSend, true)) return;
    _pendingForward = forward;
    MessageSystem::MessageCmd::ActivateWaitingUI.Broadcast();
    HVCardAgent::Instance().PutDeck(*_deckInfo);  // a refusal has taken it out of the list
    HVCardAgent::Instance().SendReqEditDeck(_deckInfo->DeckId, _deckInfo->Profession, _deckInfo->DeckName,
                                            _deckInfo->CardList);
}

void UILobbyCardEditorCharacterSelectHelper::OnRespDeck(HVCardAck ack) {
    // Answers that come while this screen has no request open are ignored. Clearing the flag
    // before looking at the result lets the player confirm again after an error, with _deckInfo
    // still in place.
    if (!std::exchange(_hasSend, false)) return;
    MessageSystem::MessageCmd::InactivateWaitingUI.Broadcast();
    if (ack != HVCardAck::Success) return Core::UI::ShowError(ack);
    _deckInfo.reset();  // the editor has it from here on
    if (_pendingForward) _pendingForward->DoForward();
}

void UILobbyCardEditorCharacterSelectHelper::Describe(Engine::Type<UILobbyCardEditorCharacterSelectHelper>& type) {
    using Self = UILobbyCardEditorCharacterSelectHelper;
    type.Inherit<UIProfessionHelper>();
    type.Fields(TAVRO_MEMBERS(Self, _startProfession));
    type.Operation("Confirm", &Self::Confirm);
}

}  // namespace Tavro::Gameplay::Halvane
