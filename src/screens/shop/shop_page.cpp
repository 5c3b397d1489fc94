/*
 * Builds the shop's tiles from the offers for the player's rank, keeps them in step with clock,
 * tickets and purchase counts, and runs a purchase from the button to the server's answer.
 * BuildCatalogue fills the tile list and the maps, then ApplyCounters and ApplyVouchers lay the
 * account's data over them, and both run again when their agents report. Coroutines wait for the
 * start of a sale and the end of a limit's period. Choose keeps the offer's id and the way of
 * paying, OnConfirmBuy sends them, and OnAnswer finds the tile again by that id.
 */
#include "screens/shop/shop_page.h"

#include <optional>
#include <string>
#include <utility>

#include "assets/factories/sprite_factory.h"
#include "engine/canvas/canvas_image.h"
#include "engine/canvas/localised_text.h"
#include "engine/canvas/text.h"
#include "engine/core/scene_object.h"
#include "engine/core/type_registry.h"
#include "flow/tables/calendar_checker.h"
#include "foundation/clock.h"
#include "foundation/date_time.h"
#include "foundation/format.h"
#include "framework/debug_logger.h"
#include "framework/framework.h"
#include "framework/message_cmd.h"
#include "media/audio/audio_manager.h"
#include "net/schedule/activity_checker.h"
#include "records/player_records.h"
#include "records/shop_records.h"
#include "screens/rewards/reward_data.h"
#include "screens/rewards/reward_show.h"
#include "services/agents/misc_data_agent.h"
#include "services/agents/shop_agents.h"
#include "simulation/catalogue/game_parameters.h"
#include "tables/account_rows.h"
#include "tables/activity_rows.h"
#include "tables/economy_rows.h"
#include "tables/routine_kind.h"
#include "ui/dialog/ask.h"
#include "ui/pictures/set_picture.h"
#include "ui/tabs/ui_tabs_controller.h"
#include "ui/view/ui_safe_set.h"

namespace Tavro::Gameplay::Halvane {

namespace {

constexpr auto SaleRoutine = static_cast<int32_t>(AttributeData::RoutineKind::Sale),
               LimitRoutine = static_cast<int32_t>(AttributeData::RoutineKind::PurchaseLimit);

Foundation::DateTime ShopTime() { return HVMiscDataAgent::Instance().ServerLocalTime(); }

const AttributeData::RoutineAttrData* FindRoutine(int32_t id, int32_t subId) {
    // An id below 1 means that the offer has no such routine. Callers take null as a sale without
    // a window or a limit that isn't renewed.
    if (subId < 1) return nullptr;
    return AttributeData::RoutineSoParser::Instance()->TryGetData(
        [&](const auto& row) { return row.Id == id && row.SubId == subId; });
}

// Such a tile starts hidden, and ApplyVouchers decides whether the player's tickets bring
// something out.
bool TakesOnlyTickets(const AttributeData::CurrencyShopAttrData& offer) {
    return offer.DiamondActualPrice <= 0 && offer.GoldActualPrice <= 0 && offer.TicketId > 0;
}

void AllowLobbyScroll(bool isAllowed) { MessageSystem::MessageCmd::SetLobbyScrollActive.BroadcastIfHeard(isAllowed); }

void ShowTicket(const Engine::Ref<Engine::CanvasImage>& image, int32_t ticketId) {
    // The image is captured as a copy, because the callback may come after this call has returned.
    // A ticket missing from the table leaves the picture unchanged.
    AttributeData::VoucherSoParser::LoadSO([image, ticketId] {
        const auto* tickets = AttributeData::VoucherSoParser::Instance();
        if (const auto* ticket = tickets ? tickets->TryGetData(ticketId) : nullptr)
            Core::UI::SetPicture(image, ticket->IconID, SpriteSystem::SpriteType::CurrencyIcon);
    });
}

void ShowPrices(UIPackUnit& tile) {
    const AttributeData::CurrencyShopAttrData& offer = *tile.CurrencyShopData;
    UISafeSet::SetText(tile.DiamondValueText, offer.DiamondActualPrice);
    UISafeSet::SetText(tile.GoldValueText, offer.GoldActualPrice);
    // Other kinds have just the plain prices; their discount texts and buy buttons are not touched
    // here.
    if (tile.ProductType != HVRewardType::CardPackSpecial) return;

    // The struck-out texts take the ActualPrice fields and the reduced ones the ShowPrice fields:
    // an ActualPrice of 100 and a ShowPrice of 80 give a struck-out 100 beside 80.
    UISafeSet::SetText(tile.DiamondDelValueText, offer.DiamondActualPrice);
    UISafeSet::SetText(tile.DiamondDisValueText, offer.DiamondShowPrice);
    UISafeSet::SetText(tile.GoldDelValueText, offer.GoldActualPrice);
    UISafeSet::SetText(tile.GoldDisValueText, offer.GoldShowPrice);
    // The diamond prices decide for gold as well, so the plain and the discount texts of both
    // currencies switch together.
    const bool hasDiscount = offer.DiamondActualPrice != offer.DiamondShowPrice;
    for (const auto& text : {tile.DiamondValueText, tile.GoldValueText})
        UISafeSet::SetActive(text, !hasDiscount);
    for (const auto& text :
         {tile.DiamondDelValueText, tile.DiamondDisValueText, tile.GoldDelValueText, tile.GoldDisValueText})
        UISafeSet::SetActive(text, hasDiscount);
    UISafeSet::SetActive(tile.DiamondBuyButton, offer.DiamondActualPrice > 0);
    UISafeSet::SetActive(tile.GoldBuyButton, offer.GoldActualPrice > 0);
}

}  // namespace

void UIShopHelper::Start() {
    // The sources are patterns for MakeTile, which clones them and switches each copy on.
    for (const Tile& source :
         {_specialPackSource, _normalPackSource, _normalTicketPackSource, _orbPackSource, _diamondPackSource})
        UISafeSet::SetActive(source, false);
    MessageSystem::MessageCmd::UIToDiamondShop.AddListener(this, &UIShopHelper::OnConfirmLackDiamond);
    HVMiscDataAgent::Instance().MiscInfoDataCallback.Add(this, &UIShopHelper::BuildCatalogue);
    HVMiscDataAgent::Instance().OnServerClock.Add(this, &UIShopHelper::BuildCatalogue);
    HVMiscDataAgent::Instance().VoucherInfoDataCallback.Add(this, &UIShopHelper::ApplyVouchers);
    HVShopCommonAgent::Instance().OnEventRetrieveNumLimitCallback.Add(this, &UIShopHelper::ApplyCounters);
    HVCurrencyShopAgent::Instance().OnRespShopCallback.Add(this, &UIShopHelper::OnAnswer);
    // The player's record may be there already, so the first build doesn't wait for an event.
    // Without a record it returns at once, and MiscInfoDataCallback brings it back later.
    BuildCatalogue();
}

// ---- The tiles

void UIShopHelper::BuildCatalogue() {
    const HVMiscDataInfoData* record = HVMiscDataAgent::Instance().MiscInfoData();
    if (!record) return;
    // By the device's clock, which rules until the server's is known, sales may have begun or ended.
    const Foundation::TimeSpan shift = ShopTime() - Foundation::Clock::Current().Now();
    // What counts is how far the server's time has moved against the device's since the last call.
    // With the same rank, a shift going from 0 to 3 seconds rebuilds everything, while one from
    // 3.0 to 3.4 seconds keeps the tiles.
    const int64_t error = std::exchange(_clockShift, shift).Ticks - shift.Ticks;
    // The exchange stands first in the condition, so the new rank is stored whatever the clock
    // says.
    if (std::exchange(_rankLv, record->RankStage) == record->RankStage &&
        std::abs(error) < Foundation::TimeSpan::PerSecond)
        return;
    // The list is emptied before its tiles are destroyed. Some may be dead already, such as ticket
    // copies that ApplyVouchers removed, hence the check.
    for (const Tile& tile : std::exchange(_packUnitList, {})) {
        if (tile) tile->Object().DestroyNow();
    }
    _packGroup.clear();
    _normalTicketPackGroup.clear();
    _ticketRefProductGroup.clear();

    for (const AttributeData::CurrencyShopAttrData& offer : AttributeData::CurrencyShopSoParser::Instance()->Data()) {
        // Offers for another rank, and those whose product is missing, get no tile.
        const auto* product =
            offer.RankLv == _rankLv ? AttributeData::ProductSoParser::Instance()->TryGetData(offer.PruductId) : nullptr;
        const Tile tile =
            product ? MakeTile(SourceOf(static_cast<HVRewardType>(product->MerchType)), *product, offer) : nullptr;
        if (!tile) continue;
        // Each special tile takes the same place, pushing earlier ones back: offers A, B and C end
        // up as C, B, A behind the first child.
        if (tile->ProductType == HVRewardType::CardPackSpecial) tile->Object().SetSiblingIndex(1);
        if (TakesOnlyTickets(offer)) tile->Object().SetActive(false);
        // Entered before SetUp, which closes a tile whose sale is over. CloseTile takes it out of
        // the map; entering it afterwards would leave a destroyed tile there.
        _packGroup[offer.ID] = tile;
        SetUp(*tile);
    }
    ApplyCounters();
    // Comes last because it ends in RefreshSections, which goes by the tiles that are visible once
    // the tickets are known.
    ApplyVouchers();
}

auto UIShopHelper::SourceOf(HVRewardType kind) const -> Tile {
    switch (kind) {
        case HVRewardType::Orb: return _orbPackSource;
        case HVRewardType::PurchaseDiamond: return _diamondPackSource;
        case HVRewardType::CardPackNormal: return _normalPackSource;
        case HVRewardType::CardPackSpecial: return _specialPackSource;
        // A kind without a source gives null, from which MakeTile makes nothing, so its products
        // stay out of the shop.
        default: return nullptr;
    }
}

auto UIShopHelper::MakeTile(const Tile& source, const AttributeData::ProductAttrData& product,
                            const AttributeData::CurrencyShopAttrData& offer) -> Tile {
    if (!source) return nullptr;
    Engine::SceneObject* object = source->Object().Clone(source->Object().Parent());
    object->SetName(Foundation::Format("{0}_{1}", source->Object().Name(), offer.ID));
    object->SetActive(true);
    UIPackUnit* tile = object->Get<UIPackUnit>();
    tile->ProductType = static_cast<HVRewardType>(product.MerchType);
    // The tile keeps pointers to both rows, not copies, so the tables must stay loaded for as long
    // as the tile lives.
    tile->ProductData = &product;
    tile->CurrencyShopData = &offer;
    // Every tile made here joins the list, ticket copies included, so the next rebuild finds them
    // all.
    return _packUnitList.emplace_back(tile);
}

void UIShopHelper::SetUp(UIPackUnit& tile) {
    const AttributeData::CurrencyShopAttrData& offer = *tile.CurrencyShopData;
    // Makes a handler that passes the clicked tile on to Choose, together with the way of paying
    // that belongs to the button.
    const auto choose = [this](ShopType type) {
        return UIPackUnit::Callback(this, [this, type](UIPackUnit& chosen) { Choose(chosen, type); });
    };
    // The limit has to be in place before ApplyCounters sends a count, since SetShoppedNum
    // measures against it.
    tile.SetLimit(offer.Limit);
    if (!FindRoutine(LimitRoutine, offer.RoutineIdLimitRefresh))
        UISafeSet::SetLocalText(tile.RemainLabelText, "UI/Shop/LeftForEver");
    tile.OnClose = {this, &UIShopHelper::CloseTile};
    tile.OnClickTickBuy = choose(ShopType::Ticket);
    tile.OnClickDiamondBuy = choose(ShopType::Diamond);
    tile.OnClickGoldBuy = choose(ShopType::Gold);
    UISafeSet::SetLocalText(tile.PackNameText, tile.ProductData->Name);
    UISafeSet::SetText(tile.PackCurrencyText, tile.ProductData->MerchArg);
    tile.ProductType == HVRewardType::CardPackSpecial ? tile.LoadPackageImage(true) : tile.LoadProductIconImage(true);
    ShowPrices(tile);

    UISafeSet::SetParentActive(tile.TicketBuyButton, offer.TicketId > 0);
    if (offer.TicketId > 0) {
        // A ticket leads to one offer; if two offers take the same ticket, the one set up last
        // gets the count. The ticket copy of a normal pack writes the same id again, which changes
        // nothing.
        _ticketRefProductGroup[offer.TicketId] = offer.ID;
        UISafeSet::SetText(tile.TicketCountText, 0);
        ShowTicket(tile.TicketImage, offer.TicketId);
        // Off until ApplyVouchers reports a count above zero.
        UISafeSet::SetButtonInteractable(tile.TicketBuyButton, false);
    }
    FollowLimitPeriod(tile, std::nullopt);
    // Has to be the last step, as it may close and destroy the tile.
    SetPackTime(tile);
}

void UIShopHelper::CloseTile(UIPackUnit& tile) {
    // A normal pack and its ticket copy share the offer's id, so closing either one drops the
    // offer from both maps.
    _packGroup.erase(tile.CurrencyShopData->ID);
    _normalTicketPackGroup.erase(tile.CurrencyShopData->ID);
    // The call can come from the tile's own OnLateUpdate through OnClose. The maps and the list
    // therefore let go of it first, and the object is destroyed after that.
    std::erase(_packUnitList, &tile);
    tile.Object().SetActive(false);
    tile.Object().Destroy();
    if (_hasSpecialPack) RefreshSections();  // else the first catalogue is still being built
}

void UIShopHelper::ApplyVouchers() {
    const auto& vouchers = HVMiscDataAgent::Instance().VoucherInfoData();
    if (vouchers.empty()) {
        // The destroyed copies remain in _packUnitList as dead references, which RefreshSections
        // and BuildCatalogue skip.
        for (const auto& [id, copy] : std::exchange(_normalTicketPackGroup, {}))
            copy->Object().DestroyNow();
        for (const auto& [id, tile] : _packGroup) {
            if (TakesOnlyTickets(*tile->CurrencyShopData)) tile->Object().SetActive(false);
        }
    }
    for (const auto& [ticket, count] : vouchers) {
        const auto offerId = _ticketRefProductGroup.find(ticket);
        // Passes over tickets that no offer here takes, and offers whose sale has closed in the
        // meantime.
        if (offerId == _ticketRefProductGroup.end() || !_packGroup.contains(offerId->second)) continue;
        const int32_t id = offerId->second;
        UIPackUnit& tile = *_packGroup[id];
        // Other kinds show the ticket count on their own tile. A normal pack keeps that tile for
        // currency and gets a second one for tickets.
        if (tile.ProductType != HVRewardType::CardPackNormal) {
            if (tile.ProductType == HVRewardType::CardPackSpecial && TakesOnlyTickets(*tile.CurrencyShopData))
                tile.Object().SetActive(count > 0);
            tile.SetTicketNum(count);
            continue;
        }
        // The copy is made when the first tickets turn up. When they run out it isn't removed:
        // SetTicketNum hides it and shows it again with the next ticket.
        if (count > 0 && !_normalTicketPackGroup.contains(id)) {
            if (const Tile copy = MakeTile(_normalTicketPackSource, *tile.ProductData, *tile.CurrencyShopData)) {
                copy->IsNormalTicketPack = true;
                _normalTicketPackGroup[id] = copy;
                SetUp(*copy);
            }
        }
        // Looked up anew, because SetUp may have closed the copy, and CloseTile then took it out
        // of the map.
        if (_normalTicketPackGroup.contains(id)) _normalTicketPackGroup[id]->SetTicketNum(count);
    }
    RefreshSections();
}

void UIShopHelper::RefreshSections() {
    bool hasSpecial = false, hasTickets = false;
    for (const Tile& tile : _packUnitList) {
        // Asks for the tile's own flag, so that tiles on a page that is switched off still count.
        if (!tile || !tile->Object().IsActiveSelf()) continue;
        hasSpecial |= tile->ProductType == HVRewardType::CardPackSpecial;
        hasTickets |= tile->IsNormalTicketPack;
    }
    UISafeSet::SetActive(_normalTicketPackTitle, hasTickets);
    // The tabs are rebuilt when the special section comes or goes, not at every change of a ticket
    // count.
    if (!_tabs || std::exchange(_hasSpecialPack, hasSpecial) == hasSpecial) return;

    // Remembered before the tabs are cleared; the new tabs are other objects, so the choice is
    // restored by name.
    const auto chosen = _tabs->SelectedTab();
    const auto add = [this](const std::string& term, const Engine::Ref<Engine::SceneObject>& page) {
        _tabs->AddTab(std::make_shared<Core::UI::UITabData>(term, page.Get(), nullptr, nullptr, &Object()));
    };
    _tabs->ClearTabs();
    UISafeSet::SetActive(_specialTab, false);
    // The special tab is added first, ahead of the currency tab.
    if (hasSpecial) add(_specialTabTerm, _specialTab);
    add(_currencyTabTerm, _currencyTab);
    if (chosen) _tabs->SelectTab(chosen->Name);
}

// ---- Sales and limits

void UIShopHelper::SetPackTime(UIPackUnit& tile) {
    // Off unless a sale is running: a tile without a sale routine has no countdown, and SetTime
    // switches it on.
    tile.SetTimeUIActive(false);
    const AttributeData::RoutineAttrData* sale = FindRoutine(SaleRoutine, tile.CurrencyShopData->RoutineIdSell);
    if (!sale) return;
    Foundation::DateTime start;
    // A start time that can't be parsed is logged, and the tile stays as it is, without a
    // countdown.
    if (!Framework::ActivityManager::RepositoryHelper::ParseStringToDateTime(sale->ExecutionStartTime, start))
        return Framework::DebugLogger::LogError("[UIShopHelper.SetPackTime] Failed to parse start time: {0}",
                                                sale->ExecutionStartTime);
    // The duration is in minutes: a sale that starts at 10:00 with a duration of 90 ends at 11:30.
    const Foundation::DateTime end = start + Foundation::TimeSpan{sale->Duration * Foundation::TimeSpan::PerMinute};
    // Three cases follow: a sale that is over closes its tile, a running one starts the countdown,
    // and a coming one hides the tile until AwaitSale shows it.
    if (ShopTime() > end) return CloseTile(tile);
    if (ShopTime() >= start) return tile.SetTime(start, end);
    tile.Object().SetActive(false);
    StartRoutine(AwaitSale(&tile, start, end));
}

// The arguments are taken by value, since the coroutine outlives the call that started it.
Engine::Routine UIShopHelper::AwaitSale(Tile tile, Foundation::DateTime start, Foundation::DateTime end) {
    co_await Engine::Seconds(static_cast<float>((start - ShopTime()).TotalSeconds()));
    // A rebuild may have destroyed the tile during the wait.
    if (!tile) co_return;
    tile->Object().SetActive(true);
    tile->RefreshUI();
    tile->SetTime(start, end);
    // A special tile that appears now may need its tab, and a ticket copy its title.
    RefreshSections();
}

void UIShopHelper::ApplyCounters() {
    const auto& counters = HVShopCommonAgent::Instance().ShopLimitNumInfoData;
    if (!counters) return;
    for (const HVShopLimitNumInfoData& counter : *counters) {
        const auto tile = _packGroup.find(counter.ShopId);
        // Counters may name offers that have no tile here, for instance those of another rank.
        if (tile == _packGroup.end()) continue;
        // The count goes in first, as FollowLimitPeriod may find its period over and set it back
        // to 0.
        tile->second->SetShoppedNum(counter.ShoppedNum);
        FollowLimitPeriod(*tile->second, counter.LastRefreshTime);
    }
}

void UIShopHelper::FollowLimitPeriod(UIPackUnit& tile, std::optional<Foundation::DateTime> since) {
    // Without a routine the limit isn't renewed, and there is nothing to wait for.
    const AttributeData::RoutineAttrData* period =
        FindRoutine(LimitRoutine, tile.CurrencyShopData->RoutineIdLimitRefresh);
    if (!period) return;
    const Foundation::DateTime now = ShopTime();
    // The window is looked up for the moment the count dates from, or for now when none is given,
    // so that a count from a past period finds the end of that period.
    auto windows =
        CalendarChecker::Checker().TryGetActivityDataExecutionInfo(period->Id, period->SubId, since.value_or(now));
    Foundation::DateTime start, end;
    if (!windows || !windows->TryGetNextExecutionTime(start, end)) return;
    // The count belongs to a period that has ended, so it starts again at 0. The second call
    // passes no date and can't enter this branch, so the recursion is one level deep.
    if (since && now >= end) {
        tile.SetShoppedNum(0);
        return FollowLimitPeriod(tile, std::nullopt);
    }
    constexpr float margin = 0.5f;
    // Counters can arrive again during a wait; stopping the former one keeps a single wait per
    // tile.
    StopRoutine(tile.RefreshCoroutine);
    // The date is handed on, so the call after the wait finds the end passed and resets the count.
    // With 60 seconds left it waits 60.5; the margin puts the wake-up behind the end, and one that
    // still came early would just wait again.
    tile.RefreshCoroutine = StartRoutine(
        AwaitPeriodEnd(&tile, since.value_or(now), static_cast<float>((end - now).TotalSeconds()) + margin));
}

Engine::Routine UIShopHelper::AwaitPeriodEnd(Tile tile, std::optional<Foundation::DateTime> since, float seconds) {
    co_await Engine::Seconds(seconds);
    // The tile may be gone after the wait, by a rebuild or by the end of its sale.
    if (tile) FollowLimitPeriod(*tile, since);
}

// ---- A purchase

void UIShopHelper::Choose(const UIPackUnit& tile, ShopType type) {
    const AttributeData::CurrencyShopAttrData& offer = *tile.CurrencyShopData;
    // The choice is kept as plain values, not as the tile, which a rebuild could destroy before
    // the answer arrives.
    _shopType = type;
    _shopID = offer.ID;
    _isOpenPack = IsPackReward(tile.ProductType);
    _onChoose();

    const bool isTicket = type == ShopType::Ticket;
    UISafeSet::SetLocalText(_confirmTitle, isTicket ? "UI/Shop/Open" : "UI/Shop/Purchase");
    UISafeSet::SetLocalText(_confirmVerb, isTicket ? "UI/Shop/Open" : "UI/Shop/Buy");
    UISafeSet::SetActive(_confirmTicketGroup, isTicket);
    UISafeSet::SetActive(_confirmCurrencyGroup, !isTicket);
    Core::UI::SetPicture(_confirmProductIcon, tile.ProductData->Icon, SpriteSystem::SpriteType::Merchants);
    if (isTicket) {
        ShowTicket(_confirmTicketIcon, offer.TicketId);
        // A ticket purchase has no price to show, so the currency part below is skipped.
        return UISafeSet::SetLocalText(_confirmTicketPackNameText, tile.ProductData->Name);
    }
    const bool isGold = type == ShopType::Gold;
    UISafeSet::SetLocalText(_confirmPackNameText, tile.ProductData->Name);
    UISafeSet::SetLocalText(_confirmCurrencyText, isGold ? "Money" : "Diamond");
    // The same fields that fill the reduced price on a special tile: for 100 struck out beside 80,
    // the dialog shows 80.
    UISafeSet::SetText(_confirmPriceText, isGold ? offer.GoldShowPrice : offer.DiamondShowPrice);
    Core::UI::SetPicture(_confirmCurrencyIcon, CurrencyIconName(isGold ? HVRewardType::Money : HVRewardType::Diamond),
                         SpriteSystem::SpriteType::CurrencyIcon);
}

void UIShopHelper::OnConfirmBuy() {
    // Nothing goes out until Choose has set an offer.
    if (!_shopType || _shopID <= 0) return;
    if (_msgActivateWaitingUI) _msgActivateWaitingUI->SendMessage();
    // The lobby stays locked until OnAnswer, which frees it and ends the waiting display before it
    // looks at the result.
    AllowLobbyScroll(false);
    // The way of paying is sent as its number, so the values of ShopType are part of the request.
    HVCurrencyShopAgent::Instance().SendReqShop(static_cast<int32_t>(*_shopType), _shopID);
}

void UIShopHelper::OnAnswer(HVCurrencyShopAck ack) {
    if (_msgInactivateWaitingUI) _msgInactivateWaitingUI->SendMessage();
    AllowLobbyScroll(true);
    // Tips from an earlier answer are cleared first, so that at most the one for this answer
    // shows.
    UISafeSet::SetActive(_lackDiamondTipGroup, false);
    UISafeSet::SetActive(_errorTipGroup, false);
    for (const auto& text : {_errorRunOutGoldText, _errorOverLimitText, _errorOverTimeText, _errorText})
        UISafeSet::SetActive(text, false);
    // A text shows only along with its group, and both were just hidden, so both are switched on.
    const auto tell = [this](const Engine::Ref<Engine::Text>& text) {
        UISafeSet::SetActive(text, true);
        UISafeSet::SetActive(_errorTipGroup, true);
    };

    switch (ack) {
        case HVCurrencyShopAck::Success: {
            const auto tile = _packGroup.find(_shopID);
            // Counted here without waiting for new counters: with a limit of 3 and one bought, the
            // count becomes 2 and the tile shows 1 left. Tiles without a limit are skipped.
            if (tile != _packGroup.end() && tile->second->Limit() > 0)
                tile->second->SetShoppedNum(tile->second->ShoppedNum() + 1);
            if (_shopType != ShopType::Ticket) Framework::AudioManager::Instance()->PlayOneShot("event:/UI/Purchase");
            // A pack goes to the pack reward show. Other goods start from their tile on screen,
            // and if the tile has gone, no show is played.
            if (_isOpenPack) return RewardShow::Play({.Pack = true});
            if (tile != _packGroup.end()) RewardShow::Play({.CurrencyFrom = {CenterOnScreen(tile->second->Object())}});
            return;
        }
        case HVCurrencyShopAck::PropertyNotEnough:
            // A lack of diamonds has a tip group of its own, outside the error group that tell
            // opens.
            if (_shopType == ShopType::Diamond) return UISafeSet::SetActive(_lackDiamondTipGroup, true);
            return tell(_errorRunOutGoldText);
        case HVCurrencyShopAck::NotInTimeLimit:
            // Only the server knows for how long a newcomer's offer lasts.
            if (_shopID == HVGeneralParam::NewbieShopId && _packGroup.contains(_shopID))
                CloseTile(*_packGroup[_shopID]);
            return tell(_errorOverTimeText);
        case HVCurrencyShopAck::NumLimitExceeded: return tell(_errorOverLimitText);
        // Answers without a text of their own go to the general error dialog, which is given
        // OnErrorTipClose as its handler.
        default: return Core::UI::ShowError(ack, {this, &UIShopHelper::OnErrorTipClose});
    }
}

void UIShopHelper::OnConfirmLackDiamond() {
    // Besides being an operation of its own, this listens to UIToDiamondShop, so ToShop ends up at
    // the same tab.
    if (_tabs) _tabs->SelectTab(_currencyTabTerm);
}

void UIShopHelper::OnErrorTipClose() { AllowLobbyScroll(true); }
void UIShopHelper::RefreshUI(Engine::Component* panel) { UISafeSet::RefreshAllChildrenLayout(panel); }

void UIShopHelper::Describe(Engine::Type<UIShopHelper>& type) {
    type.Inherit<UIHelper>();
    type.Fields(TAVRO_MEMBERS(UIShopHelper, _tabs, _specialTab, _currencyTab, _specialTabTerm, _currencyTabTerm,
                              _specialPackSource, _normalPackSource, _normalTicketPackSource, _orbPackSource,
                              _diamondPackSource, _normalTicketPackTitle, _confirmTitle, _confirmVerb,
                              _confirmCurrencyGroup, _confirmTicketGroup, _confirmPriceText, _confirmCurrencyText,
                              _confirmPackNameText, _confirmTicketPackNameText, _confirmProductIcon,
                              _confirmCurrencyIcon, _confirmTicketIcon, _lackDiamondTipGroup, _errorTipGroup,
                              _errorRunOutGoldText, _errorOverLimitText, _errorOverTimeText, _errorText,
                              _msgActivateWaitingUI, _msgInactivateWaitingUI, _onChoose));
    type.Operation("OnConfirmBuy", &UIShopHelper::OnConfirmBuy);
    type.Operation("OnConfirmLackDiamond", &UIShopHelper::OnConfirmLackDiamond);
    type.Operation("OnErrorTipClose", &UIShopHelper::OnErrorTipClose);
    type.Operation("RefreshUI", &UIShopHelper::RefreshUI);
}

// A tab's name is both the term of its label and the key by which SelectTab finds it, so the two
// can't be changed apart.
void ShopTabButton::SetButtonData(const Core::UI::Tab& tab) { _label->SetTerm(tab.Name); }

// Registered as required, because SetButtonData uses the label without a check.
void ShopTabButton::Describe(Engine::Type<ShopTabButton>& type) { type.Required(TAVRO_MEMBERS(ShopTabButton, _label)); }

void UIToShopHelper::ToShop() {
    AllowLobbyScroll(false);
    // The page change is sent while scrolling is locked, and the lock is lifted right after it.
    MessageSystem::MessageCmd::OnLobbyScrollChanged.BroadcastIfHeard(shopIndex);
    AllowLobbyScroll(true);
    // The shop's Start subscribes to this message and answers by choosing the currency tab, so it
    // comes after the move to the shop's page.
    MessageSystem::MessageCmd::UIToDiamondShop.Broadcast();
}

void UIToShopHelper::Describe(Engine::Type<UIToShopHelper>& type) {
    type.Fields(TAVRO_MEMBERS(UIToShopHelper, shopIndex));
    type.Operation("ToShop", &UIToShopHelper::ToShop);
}

}  // namespace Tavro::Gameplay::Halvane
