/*
 * Shows the owned cards and, below them, those the player lacks, on one run of units numbered from
 * 1. Data goes one way: reload both lists, filter, sort, then give each unit the card at its
 * place. In lazy mode the content's height is computed from the counts, units are painted once
 * scrolling reaches them, and only faces near the view stay on. Changes of cards merely raise a
 * flag, which OnLateUpdate turns into one reload.
 */
#include "screens/collection/card_list.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "battle/screens/cards/ui_card.h"
#include "battle/screens/cards/ui_card_unit.h"
#include "engine/canvas/button.h"
#include "engine/canvas/layout_group.h"
#include "engine/canvas/scroll_view.h"
#include "engine/canvas/text.h"
#include "engine/core/game.h"
#include "framework/debug_logger.h"
#include "framework/message_cmd.h"
#include "screens/collection/filter_helper.h"
#include "services/agents/card_agent.h"
#include "services/agents/misc_data_agent.h"
#include "simulation/catalogue/catalogue.h"
#include "ui/cards/battle_card.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {
namespace {

// SetCardRead writes the card's own level here, so 0 means that the card was never marked as read.
bool IsNewCard(const HVCardInfoData& card) { return card.CardLevelRead == 0; }

void ShowCardMarks(UICard& face) {
    const HVCardInfoData* owned = HVCardAgent::Instance().FindCard(face.CardData()->ID);
    face.SetNewTip(owned && IsNewCard(*owned));
    // Read level 2 at card level 3 gives this mark; read level 0 gives only the new mark, so the
    // two never show together.
    face.SetLevelUpTip(owned && !IsNewCard(*owned) && owned->CardLevelRead != owned->CardLevel);
    face.SetCanEnhanceTip(CanLevelUp(face.CardData()->ID));
}

void SetCardRead(HVCardInfoData card) {
    // The exchange sets the read level and compares the old one in one go: 2 at card level 3 is
    // stored and sent, 3 at level 3 sends nothing. The card is a copy, so the agent's record
    // changes only through UpdateCardInfo.
    if (std::exchange(card.CardLevelRead, card.CardLevel) == card.CardLevel) return;
    HVCardAgent::Instance().UpdateCardInfo(card);
    HVCardAgent::Instance().SendReqReadCard(card.CardId);
}

float VerticalPadding(const Engine::LayoutGroup& layout) { return layout.Padding().y + layout.Padding().w; }

/// A grid as it would be with so many cards.
struct CardBlock {
    const Engine::GridLayout& Grid;
    int Columns, Count;

    float RowHeight() const { return Grid.CellSize().y + Grid.Spacing().y; }
    float Height() const {
        // Rounds up to full rows: 7 cards in 3 columns take (7 + 2) / 3 = 3 rows. Columns must be
        // at least 1.
        return RowHeight() * static_cast<float>((Count + Columns - 1) / Columns) + VerticalPadding(Grid);
    }
    /// How many of its cards begin above that depth.
    int CardsDownTo(float depth) const {
        // A row that has begun counts in full: at depth 250 with rows of 100 and 3 columns, three
        // rows make 9 cards, or Count if that is less. A negative depth gives 0.
        return std::clamp(Columns * static_cast<int>(std::ceil(depth / RowHeight())), 0, Count);
    }
};

}  // namespace

void UICardListHelper::Start() {
    if (!_cardGroup) return Framework::DebugLogger::LogError("[UICardListHelper.Start] CardGroup not found.");
    auto& player = HVMiscDataAgent::Instance();
    player.OnEventCurrencyCallback.Add(this, [this](const HVCurrencyInfoData& currency) {
        if (currency.CurrencyType == static_cast<int32_t>(HVCurrencyType::Orb)) RefreshMarks();
    });
    // Only the flag is raised, so several changes in one frame cost a single reload.
    player.MiscInfoDataCallback.Add(this, [this] { _hasCardChanged = true; });
    HVCardAgent::Instance().OnChangeCardListEvent.Add(this, [this](int32_t) { _hasCardChanged = true; });
    _cardGroup->OnNewCard.Add(this, &UICardListHelper::OnNewCard);
    ReloadAllCardList();
    ReloadOwnedCardList();
    UISafeSet::DoNextFrame({this, &UICardListHelper::SetStartView});
}

void UICardListHelper::SetStartView() {
    _hasInitCard = true;
    // With no limit on the index, OnNewCard paints every unit that has a card.
    if (!IsLazy()) _showCardIndex = std::numeric_limits<int>::max();
    FilterCardList();
    if (IsLazy()) _scrollRect->OnValueChanged.Add(this, &UICardListHelper::OnScroll);
}

void UICardListHelper::OnLateUpdate() {
    // Before SetStartView has run, the exchange is not reached, so a change that comes early keeps
    // its flag.
    if (!_hasInitCard || !std::exchange(_hasCardChanged, false)) return;
    ReloadAllCardList();
    ReloadOwnedCardList();
    FilterCardList();
}

void UICardListHelper::OnDestroy() {
    MessageSystem::MessageCmd::IsOtherPlayerInfo.Clear();
    if (Engine::Game::Current().IsQuitting()) return;
    for (const UICard* face : Faces()) {
        const HVCardInfoData* owned = HVCardAgent::Instance().FindCard(face->CardData()->ID);
        // Closing the screen clears the level-up marks of the cards that had a face; new cards
        // stay new until they are clicked or SetNewRead runs.
        if (owned && !IsNewCard(*owned)) SetCardRead(*owned);
    }
}

// ---- The lists

void UICardListHelper::ReloadAllCardList() {
    const auto records = CardsAtBeginLevel();
    _lackedCardList.clear();
    for (const HVCardData* record : records) {
        if (!HVCardAgent::Instance().FindCard(record->Id))
            _lackedCardList.push_back(std::make_shared<BattleCard>(*record));
    }
    // The total includes the owned cards.
    UISafeSet::SetText(_allCountText, static_cast<int32_t>(records.size()));
}

void UICardListHelper::ReloadOwnedCardList() {
    _ownedCardList = HVCardAgent::Instance().GetBattleCards(/*profession=*/-1);
    UISafeSet::SetText(_ownedCountText, static_cast<int32_t>(_ownedCardList.size()));
}

void UICardListHelper::FilterCardList() {
    _showCardList = FilterCards(_ownedCardList, _filterUI.Get());
    _lackedShowCardList = FilterCards(_lackedCardList, _filterUI.Get());
    UISafeSet::SetActive(_notOwnedTip, !_lackedShowCardList.empty());
    UISafeSet::SetActive(_notOwnedParent, !_lackedShowCardList.empty());
    UISafeSet::SetActive(_noCardTip, ShownCount() == 0);
    // Sorting ends in ReloadGroup, so filtering needs no refresh of its own.
    SortCardList(_sortType);
}

void UICardListHelper::SortCardList(SortType sortType) {
    _sortType = sortType;
    SortCardHelper::SortCard(sortType, _showCardList);
    // The lacked cards keep this order whatever sort the player picks.
    SortCardHelper::SortCard(SortType::RankStage, _lackedShowCardList);
    if (_cardGroup) ReloadGroup();
}

void UICardListHelper::ReloadGroup() {
    // Must come before the painting, because OnNewCard reads the index and the near range that are
    // set here.
    if (IsLazy()) SetHeightAndIndex();
    for (UICardUnit* unit : _cardGroup->CardList())
        OnNewCard(unit);
    // Units that a filter leaves over are only hidden.
    const int wanted = _preLoad ? ShownCount() : std::min(_showCardIndex, ShownCount());
    // Growing the amount makes the missing units, which reach OnNewCard through the group's event.
    // With preloading all units exist at once, but those past _showCardIndex stay unpainted.
    if (wanted > _cardGroup->CardAmount()) _cardGroup->SetCardAmount(wanted);
}

// ---- The cards

void UICardListHelper::OnNewCard(UICardUnit* unit) {
    unit->Object().SetActive(unit->Index <= ShownCount());
    if (unit->Index > ShownCount()) return;
    auto place = static_cast<size_t>(unit->Index - 1);
    const bool isOwned = place < _showCardList.size();
    // With 10 owned cards, unit 13 has place 12 and so shows the lacked card at place 2.
    if (!isOwned) place -= _showCardList.size();
    if (const auto& grid = isOwned ? _ownedParent : _notOwnedParent) {
        Engine::SceneObject& object = unit->Object();
        // A unit keeps its number while the owned count changes, so it may have to move to the
        // other grid.
        if (object.Parent() != &grid->Object()) object.SetParent(&grid->Object(), /*keepWorldPose=*/false);
        if (std::cmp_not_equal(object.SiblingIndex(), place)) object.SetSiblingIndex(static_cast<int>(place));
    }
    SwitchFace(*unit);
    // Units not reached yet already have their place in the grid, but get no card before the
    // scroll comes to them.
    if (unit->Index > _showCardIndex) return;

    const auto& card = (isOwned ? _showCardList : _lackedShowCardList)[place];
    UICard& face = UICard::Of(*unit);
    // The same card at the same level is not drawn again; ownership and marks are still renewed
    // below, as they can change without it.
    if (const auto& shown = face.CardData(); !shown || shown->ID != card->ID || shown->Level != card->Level)
        face.Show(card);
    ShowOwnership(face, isOwned);
    ShowCardMarks(face);
    UISafeSet::SetButtonInteractable(unit->Object().Get<Engine::Button>(), true);
    // A unit is painted many times, and without clearing, one click would be handled once for each
    // painting.
    unit->OnClick.Clear();
    unit->OnClick.Add(this, &UICardListHelper::OnClickCard);
}

void UICardListHelper::OnClickCard(UIUnit* unit) {
    const HVCardInfoData* owned = HVCardAgent::Instance().FindCard(UICard::Of(*unit).CardData()->ID);
    // A lacked card opens under the flag for other players' cards, so the detail does not treat it
    // as the player's own.
    if (!owned) return MessageSystem::MessageCmd::IsOtherPlayerInfo.Set();
    SetCardRead(*owned);
    MessageSystem::MessageCmd::IsOtherPlayerInfo.Clear();
}

void UICardListHelper::SetNewRead() {
    const auto cards = HVCardAgent::Instance().CardList();
    for (auto card = cards.rbegin(); card != cards.rend(); ++card) {
        if (IsNewCard(*card)) SetCardRead(*card);
    }
}

std::vector<UICard*> UICardListHelper::Faces() const {
    std::vector<UICard*> faces;
    if (!_cardGroup) return faces;
    for (const UICardUnit* unit : _cardGroup->CardList()) {
        // Inactive faces count too, since SwitchFace turns off those far from the view. Units
        // without a card are left out, so callers can use CardData without a check.
        auto* face = unit->Object().GetInChildren<UICard>(/*includeInactive=*/true);
        if (face && face->CardData()) faces.push_back(face);
    }
    return faces;
}

void UICardListHelper::RefreshMarks() const {
    for (UICard* face : Faces())
        ShowCardMarks(*face);
}

// ---- Filling by and by

// The content gets its height from the counts, since its layout knows only the units that are there.
void UICardListHelper::SetHeightAndIndex() {
    Engine::Rectangle& content = *_scrollRect->Content();
    float padding = 0;
    // Adds up the padding of the layouts between the owned grid and the content; the grid's own
    // padding is part of CardBlock::Height.
    for (auto* above = _ownedParent->Object().Parent(); above && above->IsDescendantOf(&content.Object());
         above = above->Parent()) {
        if (const auto* layout = above->Get<Engine::LayoutGroup>()) padding += VerticalPadding(*layout);
    }
    const int columns = std::max(_ownedParent->ColumnCount(), 1);
    const CardBlock owned{*_ownedParent, columns, static_cast<int>(_showCardList.size())};
    const CardBlock lacked{*_notOwnedParent, columns, static_cast<int>(_lackedShowCardList.size())};
    const float header = _notOwnedTip ? _notOwnedTip->Height() : 0;

    // Left on, the fitter would set the height from the units present and undo the computed one.
    if (auto* fitter = content.Object().Get<Engine::ContentFitter>()) fitter->SetEnabled(false);
    const float height = padding + owned.Height() + (lacked.Count > 0 ? header + lacked.Height() : 0);
    if (content.Height() != height) content.SetHeight(height);

    const auto cardsDownTo = [&](const Engine::Vec3& corner, float further) {
        // With the content's top at 0, a corner at -900 and padding 40, the depth is 860. Take
        // rows of 200, 4 columns, 12 owned cards, no grid padding and a header of 60: all 12 owned
        // cards begin above it, and 860 - 600 - 60 = 200 leaves one lacked row, so the result is
        // 16.
        const float depth = content.Local().Top() - content.Object().ToLocal(corner).y - padding + further;
        return owned.CardsDownTo(depth) + lacked.CardsDownTo(depth - owned.Height() - header);
    };
    const auto view = _scrollRect->Viewport().WorldCorners();
    // The index never shrinks, so cards once reached stay painted when the player scrolls back.
    _showCardIndex = std::max(_showCardIndex, cardsDownTo(view[0], 0));
    // This leaves at least one spare row on each side. With the view's top at depth 900, rows of
    // 200 and 4 columns, 500 covers three rows, so the range starts at card 13, one row above the
    // topmost visible one.
    _nearView = {cardsDownTo(view[1], -2 * owned.RowHeight()) + 1, cardsDownTo(view[0], owned.RowHeight())};
}

// A canvas walks all that is active on it in every frame of a scroll, and a face has many parts.
void UICardListHelper::SwitchFace(const UICardUnit& unit) const {
    // Only the face is switched; the unit stays active and keeps its place in the grid.
    UICard::Of(unit).Object().SetActive(!IsLazy() || (unit.Index >= _nearView.first && unit.Index <= _nearView.second));
}

void UICardListHelper::OnScroll(Engine::Vec2) {
    // Both values are kept first, because SetHeightAndIndex overwrites them.
    const int painted = _showCardIndex;
    const auto wasNear = _nearView;
    SetHeightAndIndex();
    if (_nearView != wasNear) {
        for (const UICardUnit* unit : _cardGroup->CardList())
            SwitchFace(*unit);
    }
    // Paints the units that exist but were not reached before, as after preloading; units still
    // missing are made below and painted through the group's event.
    for (int index = painted + 1; index <= std::min(_showCardIndex, _cardGroup->CardAmount()); ++index)
        OnNewCard(_cardGroup->GetCard(index));
    if (_showCardIndex > _cardGroup->CardAmount()) _cardGroup->SetCardAmount(_showCardIndex);
}

void UICardListHelper::Describe(Engine::Type<UICardListHelper>& type) {
    using Self = UICardListHelper;
    type.Inherit<UIHelper>();
    type.Fields(TAVRO_MEMBERS(Self, _scrollRect, _cardGroup, _filterUI, _noCardTip, _allCountText, _ownedCountText,
                              _ownedParent, _notOwnedTip, _notOwnedParent, _dynamicLoad, _preLoad));
    type.Operation("ClickCostButton", &Self::ClickCostButton).Operation("ClickRarityButton", &Self::ClickRarityButton);
    type.Operation("ClickElementButton", &Self::ClickElementButton);
    type.Operation("ClickLevelButton", &Self::ClickLevelButton);
    type.Operation("FilterCardList", &Self::FilterCardList).Operation("SetNewRead", &Self::SetNewRead);
}

}  // namespace Tavro::Gameplay::Halvane
