/*
 * Keeps a list of deck records, one for each slot, and fills the slots' units from it. OnCreate
 * sizes the list from a game parameter, and until then the setters return early. They store
 * records through SetSlot, which marks the slots as pending, and then call RefreshPass; FillUnit
 * turns a record into what the unit shows.
 */
#include "screens/decks/ui_scroll_deck_group_helper.h"

#include "framework/console_logger.h"
#include "framework/delay_do_helper.h"
#include "services/agents/card_agent.h"
#include "simulation/catalogue/game_parameters.h"

namespace Tavro::Gameplay::Halvane {

namespace {

// Slots count from 0, so this id can't be that of a deck in a slot.
constexpr int32_t EmptySlotDeckId = -1;

}  // namespace

Foundation::ILogger& UIScrollDeckGroupHelper::Logger() const { return Framework::VexoConsoleLogger::Instance(); }

void UIScrollDeckGroupHelper::OnCreate() {
    if (!CheckParts()) return SetEnabled(false);
    const IParameterAttrData* row = HVParameterAttrDataPostLoader::Get(ParamType::HVCardConst);
    if (!row || row->Param.empty()) {
        Logger().Warn("[UIScrollDeckGroup.Awake] Missing IParameterAttrData: {0}", ParamType::HVCardConst);
        return SetEnabled(false);
    }
    // The first parameter is the number of slots; a negative one counts as 0, which leaves the
    // list present but empty.
    const int slots = std::max(row->Param.front(), 0);
    HVDeckInfoData empty;
    empty.DeckId = EmptySlotDeckId;
    _uiGroup->SetCardAmount(slots);
    _infoList.emplace(static_cast<size_t>(slots), empty);
    ResetPending(slots);
}

void UIScrollDeckGroupHelper::OnStart() {
    Framework::DelayDoHelper::DelayDoAction({this, [this] {
                                                 // The mask is measured first, because the refresh
                                                 // ends in a pass over the slots and they are filled
                                                 // by what is in view.
                                                 MeasureMask();
                                                 RefreshInfo();
                                             }});
}

void UIScrollDeckGroupHelper::RefreshInfo() { SetGroupInfo(HVCardAgent::Instance().DeckList()); }

void UIScrollDeckGroupHelper::SetGroupInfo(const std::vector<HVDeckInfoData>& decks) {
    if (!IsValid()) return;
    // A list longer than the slots is refused as a whole: with 20 slots, 21 decks change nothing.
    if (decks.size() > _infoList->size())
        return Logger().Error("[UIScrollDeckGroup.SetGroupInfo] invalid group length: {0}", decks.size());
    for (const HVDeckInfoData& deck : decks)
        SetSlot(deck.DeckId, deck);
    RefreshPass();
}

void UIScrollDeckGroupHelper::SetElementInfo(int slot, const HVDeckInfoData& deck) {
    if (!IsValid()) return;
    SetSlot(slot, deck);
    RefreshPass();
}

void UIScrollDeckGroupHelper::SetSlot(int slot, const HVDeckInfoData& deck) {
    // The negative check comes first, and std::cmp_greater_equal compares the signed slot with the
    // unsigned size without converting it. Decks whose id is no slot, such as -1, are dropped
    // here.
    if (slot < 0 || std::cmp_greater_equal(slot, _infoList->size())) return;
    (*_infoList)[static_cast<size_t>(slot)] = deck;
    MarkPending(slot);
}

void UIScrollDeckGroupHelper::FillUnit(UIUnit& unit, int slot) {
    const HVDeckInfoData& deck = (*_infoList)[static_cast<size_t>(slot)];
    auto& deckUnit = static_cast<UIDeckUnit&>(unit);
    // SetInitUI has to come first, as HasDeck reads what it sets. A record with the empty id turns
    // a filled unit back into an empty one.
    deckUnit.SetInitUI(deck.DeckId != EmptySlotDeckId);
    if (deckUnit.HasDeck()) deckUnit.SetDeckInfo(deck);
}

void UIScrollDeckGroupHelper::Describe(Engine::Type<UIScrollDeckGroupHelper>& type) {
    type.Inherit<UIScrollGroupCore>();
    type.Fields(TAVRO_MEMBERS(UIScrollDeckGroupHelper, _uiGroup));
    type.Operation("RefreshInfo", &UIScrollDeckGroupHelper::RefreshInfo);
}

}  // namespace Tavro::Gameplay::Halvane
