/*
 * Copies a deck into one of the player's slots, by a drop or a tap. OnStart takes the deck being
 * edited as the source unless SetCopyDeckInfo has already given one, and both ways also set the
 * callback that leaves the screen. A drop and a toggle meet in OnClickHandler, which fills
 * _targetDeckInfo and then either opens the overwrite popup or goes straight to
 * ConfirmCopyDeckInfo. _hasSend stays true from that request until OnRespDeck gets an answer, and
 * blocks further choices meanwhile.
 */
#include "screens/decks/copy_deck.h"

#include "battle/screens/cards/ui_card.h"
#include "battle/screens/cards/ui_card_unit.h"
#include "battle/screens/hand/drag_items.h"
#include "engine/canvas/button.h"
#include "engine/canvas/canvas_image.h"
#include "engine/canvas/rectangle.h"
#include "engine/canvas/text.h"
#include "flow/scenes/additive_scenes.h"
#include "framework/debug_logger.h"
#include "framework/message_cmd.h"
#include "screens/collection/card_models.h"
#include "screens/decks/ui_scroll_deck_group_helper.h"
#include "services/agents/card_agent.h"
#include "ui/cards/battle_card.h"
#include "ui/dialog/ask.h"
#include "ui/view/ui_message_helper.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {
namespace {

// Takes the deck by value, so that the id changed for display does not reach the stored source.
void RefreshElement(UIDeckUnit& widget, HVDeckInfoData deck) {
    if (deck.DeckId == NoSlotDeckId) deck.DeckId = -1;  // its number is 0
    widget.SetInitUI(true);
    widget.SetDeckInfo(deck);
}

void RefreshCardList(UICardGroup& row, const HVDeckInfoData& deck) {
    const BattleCards cards = CardsAtOwnedLevel(deck.CardList);
    // The amount is set before the units are read. The loop steps through cards and units together
    // without an end test, so the group must not hold more units than there are cards.
    row.SetCardAmount(static_cast<int>(cards.size()));
    auto card = cards.begin();
    for (const UICardUnit* unit : row.CardList())
        UICard::Of(*unit).Show(*card++);
}

}  // namespace

void UICopyDeckHelper::OnCreate() {
    namespace Cmd = MessageSystem::MessageCmd;
    if (InitValidation()) {
        _scrollGroup = Object().Get<UIScrollDeckGroupHelper>();
        _dragableItem = _copyDeck->Object().GetInChildren<DragableItem>(/*includeInactive=*/true);
        _confirmOverwriteButton->OnClick.Add(this, &UICopyDeckHelper::ConfirmCopyDeckInfo);
        HVCardAgent::Instance().RespDeckCallback.Add(this, &UICopyDeckHelper::OnRespDeck);
    } else {
        // _scrollGroup and _dragableItem stay null on this path, so no drag listener is added
        // below and Slots() is empty.
        SetEnabled(false);
    }
    if (_dragableItem) {
        // Read before a drag can move the part, since PutDragPartBack returns it to this place.
        _defaultDeckUnitPosition = Engine::Rectangle::Of(_dragableItem->Object()).Position();
        Cmd::BeginDrag.AddListener(this, [this](const Engine::Pointer&) { _overlapUnit = nullptr; });
        Cmd::Dragging.AddListener(this, &UICopyDeckHelper::OnDrag);
        Cmd::EndDrag.AddListener(this, &UICopyDeckHelper::OnEndDrag);
    }
    UIScene::OnCreate();
}

// Stops at the first missing reference, so one log line may hide others. The forward and message
// helpers are not in the table; they are optional and tested where they are used.
bool UICopyDeckHelper::InitValidation() const {
    const std::pair<bool, const char*> references[] = {
        {!_copyDeck, "CopyDeck"},
        {!_copyPopupUI, "Copy Popup"},
        {!_sourceDeck, "Source Deck Info"},
        {!_targetDeck, "Target Deck Info"},
        {!_sourceCardGroup, "Source Deck Card Info"},
        {!_targetCardGroup, "Target Deck Card Info"},
        {!_confirmOverwriteButton, "Confirm Copy Button"},
    };
    for (const auto& [isMissing, name] : references) {
        if (!isMissing) continue;
        Framework::DebugLogger::LogError("[UICopyDeckHelper.InitValidation] Missing {0} Ref.", name);
        return false;
    }
    return true;
}

void UICopyDeckHelper::OnStart() {
    if (!_onEditDeckInfo) TryGetEditDeckInfo();
    for (UIDeckUnit* slot : Slots()) {
        slot->SetInitUI(HVCardAgent::Instance().FindDeck(slot->Index - 1) != nullptr);
        slot->OnToggleChanged.Add(this, &UICopyDeckHelper::OnToggleChangedHandler);
    }
}

// Gives an empty list when the scroll group is missing, which spares the callers' loops a test of
// their own.
std::vector<UIDeckUnit*> UICopyDeckHelper::Slots() const {
    return _scrollGroup && _scrollGroup->UIGroup() ? _scrollGroup->UIGroup()->CardList() : std::vector<UIDeckUnit*>();
}

// ---- The source

void UICopyDeckHelper::TryGetEditDeckInfo() {
    const auto& agent = HVCardAgent::Instance();
    // A negative id means that no deck is being edited. The source and its callback then stay
    // unset, and OnClickHandler ignores the slots.
    const HVDeckInfoData* deck = agent.EditDeckID() >= 0 ? agent.FindDeck(agent.EditDeckID()) : nullptr;
    if (!deck) return;
    _onEditDeckInfo = *deck;
    RefreshElement(*_copyDeck, *deck);
    _onCopyConfirmedEvents = [this] {
        if (_backToDeckListFromDeckEditorHelper) _backToDeckListFromDeckEditorHelper->DoForward();
    };
}

// Null changes nothing and returns false. Otherwise the deck is copied, so the caller's need not
// outlive the call, and it replaces a source that was set before.
bool UICopyDeckHelper::SetCopyDeckInfo(const HVDeckInfoData* deck) {
    if (!deck) return false;
    _onEditDeckInfo = *deck;
    if (_copyDeck) RefreshElement(*_copyDeck, *deck);
    _onCopyConfirmedEvents = [this] {
        namespace Cmd = MessageSystem::MessageCmd;
        constexpr int decksPage = 1;
        if (!_backToDeckListFromPlayerInfoHelper) return;
        _backToDeckListFromPlayerInfoHelper->DoForward();
        // The page is turned only if the lobby menu has a listener. Both messages carry the same
        // page, so that menu and scroll position agree.
        if (!Cmd::OnClickLobbyMenu.HaveListener()) return;
        Cmd::OnClickLobbyMenu.Broadcast(decksPage);
        Cmd::OnLobbyScrollChanged.Broadcast(decksPage);
    };
    return true;
}

// ---- The copy

void UICopyDeckHelper::OnToggleChangedHandler(UIUnit* unit, bool isOn) {
    // A toggle that goes off is ignored, as it chooses no slot.
    if (isOn) OnClickHandler(unit);
}

void UICopyDeckHelper::OnClickHandler(UIUnit* unit) {
    const auto* slot = dynamic_cast<UIDeckUnit*>(unit);
    if (!slot) {
        return Framework::DebugLogger::LogWarning("[UICopyDeckHelper.OnClickHandler] Invalid ui unit: {0}",
                                                  unit->Object().Name());
    }
    const int32_t slotId = slot->Index - 1;
    // Nothing happens without a source, on the slot that the source itself holds, or while a
    // request is under way. The unit with Index 3 stands for slot 2, so a source with DeckId 2
    // cannot be copied onto it.
    if (!_onEditDeckInfo || slotId == _onEditDeckInfo->DeckId || _hasSend) return;
    _targetDeckInfo = _onEditDeckInfo;
    _targetDeckInfo->DeckId = slotId;

    // A held slot waits for the confirm button, with both decks shown side by side.
    // _targetDeckInfo is already filled, and that is what the button sends.
    if (const HVDeckInfoData* held = HVCardAgent::Instance().FindDeck(slotId)) {
        _copyPopupUI->SetActive(true);
        RefreshElement(*_sourceDeck, *_onEditDeckInfo);
        RefreshCardList(*_sourceCardGroup, *_onEditDeckInfo);
        RefreshElement(*_targetDeck, *held);
        RefreshCardList(*_targetCardGroup, *held);
        return;
    }
    // A free slot needs no question: the part is laid on it and the copy is sent at once. It stays
    // there unless the answer is a failure.
    if (const auto* place = slot->Object().Child(0); place && _dragableItem)
        _dragableItem->Object().SetPosition(place->Position());
    UISafeSet::SetActive(slot->SelectedImage, true);
    RefreshElement(*_copyDeck, *_targetDeckInfo);  // it lies there with the number of that place
    ConfirmCopyDeckInfo();
}

void UICopyDeckHelper::ConfirmCopyDeckInfo() {
    // The target is tested first, so a call without one leaves _hasSend false. The exchange lets a
    // second press through to nothing until an answer has come.
    if (!_targetDeckInfo || std::exchange(_hasSend, true)) return;
    if (_msgActivateWaitingUI) _msgActivateWaitingUI->SendMessage();
    const HVDeckInfoData& copy = *_targetDeckInfo;
    HVCardAgent::Instance().PutDeck(copy);
    HVCardAgent::Instance().SendReqEditDeck(copy.DeckId, copy.Profession, copy.DeckName, copy.CardList);
}

void UICopyDeckHelper::OnRespDeck(HVCardAck ack) {
    // The callback also brings answers to requests made elsewhere; _hasSend tells whether this
    // screen was waiting. A success of another's request is passed over, while a failure is shown
    // whoever asked.
    const bool isOwn = std::exchange(_hasSend, false);
    if (ack == HVCardAck::Success && !isOwn) return;
    if (_msgInactivateWaitingUI) _msgInactivateWaitingUI->SendMessage();
    if (ack != HVCardAck::Success) {
        // Undoes what a free slot did to the view: the place of the part, the mark and the number
        // of the target. _targetDeckInfo is kept, so the confirm button can send it again.
        PutDragPartBack();
        if (_onEditDeckInfo) RefreshElement(*_copyDeck, *_onEditDeckInfo);
        return Core::UI::ShowError(ack);
    }
    HVCardAgent::Instance().SendReqRetrive();
    HVCardAgent::Instance().SetEditDeckID(-1);
    _targetDeckInfo.reset();
    // Comes last, since it leaves this screen and the edit id must be cleared by then.
    if (_onCopyConfirmedEvents) _onCopyConfirmedEvents();
}

// ---- Dragging

void UICopyDeckHelper::OnDrag(const Engine::Pointer& pointer) {
    Engine::SceneObject& dragged = _dragableItem->Object();
    dragged.SetPosition({pointer->Position, 0});
    // Half the dragged part's size on screen. With a size of 200 by 100 and a scale of 1 the reach
    // is 100 by 50, so a slot 80 across and 60 up from the pointer is missed.
    const Engine::Vec2 reach = Engine::Rectangle::Of(dragged).Size() * Engine::Vec2(dragged.LossyScale()) * 0.5f;
    _overlapUnit = nullptr;
    for (UIDeckUnit* slot : Slots()) {
        const Engine::Vec2 distance = glm::abs(Engine::Vec2(slot->Object().Position()) - pointer->Position);
        // IsInView leaves out slots that are scrolled away, though their positions may lie under
        // the pointer. If several are hit, the last in the list is kept.
        const bool isHit = distance.x <= reach.x && distance.y <= reach.y && _scrollGroup->IsInView(slot->Index);
        if (isHit) _overlapUnit = slot;
        UISafeSet::SetActive(slot->SelectedImage, isHit);
    }
}

void UICopyDeckHelper::OnEndDrag(const Engine::Pointer&) {
    // Must come before the choice. It clears the marks and moves the part home, which would undo
    // what OnClickHandler sets up on a free slot.
    PutDragPartBack();
    if (const auto slot = std::exchange(_overlapUnit, nullptr)) OnClickHandler(slot.Get());
}

void UICopyDeckHelper::PutDragPartBack() {
    if (_dragableItem) Engine::Rectangle::Of(_dragableItem->Object()).SetPosition(_defaultDeckUnitPosition);
    for (const UIDeckUnit* slot : Slots())
        UISafeSet::SetActive(slot->SelectedImage, false);
}

// _scrollGroup and _dragableItem are not listed, because OnCreate looks them up.
void UICopyDeckHelper::Describe(Engine::Type<UICopyDeckHelper>& type) {
    using Self = UICopyDeckHelper;
    type.Inherit<UIScene>();
    type.Fields(TAVRO_MEMBERS(Self, _copyDeck, _copyPopupUI, _sourceDeck, _targetDeck, _sourceCardGroup,
                              _targetCardGroup, _confirmOverwriteButton, _backToDeckListFromDeckEditorHelper,
                              _backToDeckListFromPlayerInfoHelper, _msgActivateWaitingUI, _msgInactivateWaitingUI));
}

}  // namespace Tavro::Gameplay::Halvane
