/*
 * Answers purchase requests for the currency shop and keeps, for each player, a count of what was
 * bought from limited offers. A purchase passes its checks first, then renews and raises the
 * count, spends the price, hands out the drawn product and tells the client the new counts. Both
 * services work on the same list in the player's Purchases, and both run RefreshLimits before they
 * use it, so that counts from a finished period don't stand.
 */
#include "devserver/services/lobby/shop_service.h"

#include "devserver/rules/loot.h"
#include "devserver/world/inventory.h"
#include "simulation/catalogue/game_parameters.h"

namespace Tavro::DevServer {

using namespace Gameplay::Halvane;

namespace {

// The numbers arrive in the request as they are. Buy checks them as one range from ByTicket to
// ByDiamonds, so they must stay without gaps.
enum ShopType : int32_t { ByTicket = 1, ByMoney = 2, ByDiamonds = 3 };

/// What the shop's dialog quotes: the shown price where the offer has one.
int32_t Quoted(int32_t actual, int32_t shown) { return actual > 0 && shown > 0 ? shown : actual; }

/// Its amount is not above 0 when the offer can't be had that way.
Item PriceOf(const Rows::CurrencyShopAttrData& offer, ShopType type) {
    // A ticket purchase costs one piece of the offer's ticket. Without a ticket id the amount is
    // 0, which Buy takes as not for sale this way.
    if (type == ByTicket) return {offer.TicketId, offer.TicketId > 0 ? 1 : 0};
    // With an actual price of 100 and a shown price of 80 the player pays 80. With an actual price
    // of 0 the result stays 0 whatever is shown, so the offer can't be had for money.
    if (type == ByMoney) return {HVCurrencyType::Money, Quoted(offer.GoldActualPrice, offer.GoldShowPrice)};
    return {HVCurrencyType::Diamond, Quoted(offer.DiamondActualPrice, offer.DiamondShowPrice)};
}

/// Starts the counts anew whose period is over.
void RefreshLimits(World& world, Player& player) {
    for (HVShopLimitNumInfoData& count : player.Purchases) {
        // A count whose offer is no longer in the tables is left as it is, since its period can't
        // be looked up.
        const auto* offer = world.Tables.Offers.TryGetData(count.ShopId);
        if (!offer) continue;
        const auto period =
            world.Calendar.From(Activity::PurchaseLimit, offer->RoutineIdLimitRefresh, count.LastRefreshTime);
        if (period && period->End <= World::Now()) count = {count.ShopId, 0, World::Now()};
    }
}

void TellLimits(World& world, const Player& player) {
    world.Clients.Tell(player.Id, SubsystemCategory::HVShopCommonSystem, ShopCommonCode::EventRetrieveNumLimit,
                       PayloadOf(HVShopLimitNumInfoDataList{player.Purchases}));
}

bool IsOnSale(const World& world, const Player& player, const Rows::CurrencyShopAttrData& offer) {
    // The newbie offer runs by the age of the player's account and is still on sale at the exact
    // end of the stay period. After that it is refused before the calendar is asked.
    if (offer.ID == HVGeneralParam::NewbieShopId &&
        World::Now() > player.CreateTime + HVGeneralParam::SpecialPackStayPeriod)
        return false;
    // An offer without a sale routine is on sale at all times.
    return offer.RoutineIdSell <= 0 || world.Calendar.IsRunning(Activity::Sale, offer.RoutineIdSell, World::Now());
}

Loot DrawProduct(World& world, const Rows::ProductAttrData& product) {
    const auto kind = static_cast<HVRewardType>(product.MerchType);
    // Kinds below CardPack draw nothing from MerchType, and the loot then comes from the lists
    // alone.
    Loot loot =
        kind >= HVRewardType::CardPack ? DrawReward(world.Tables, kind, product.MerchArg, world.Chance) : Loot();
    // The two lists are read in pairs. With three types and two arguments, two pairs are drawn and
    // the third type is passed over.
    for (size_t i = 0; i < std::min(product.ProductType.size(), product.ProductArg.size()); ++i) {
        const auto type = static_cast<HVRewardType>(product.ProductType[i]);
        for (const Item& item : DrawReward(world.Tables, type, product.ProductArg[i], world.Chance).Items)
            loot.Add(item);
    }
    return loot;
}

}  // namespace

PurchaseLimitService::PurchaseLimitService(World& world)
    : GameService(world, SubsystemCategory::HVShopCommonSystem, Acks::Plain<HVShopCommonAck>()) {
    On(ShopCommonCode::ReqRetrieveNumLimit, ShopCommonCode::RespRetrieveNumLimit, [this](const Request& request) {
        // Renewing comes first, so that a count whose period is over is told as 0. The counts
        // travel in a message of their own, and the answer itself stays empty.
        RefreshLimits(_world, request.Me());
        TellLimits(_world, request.Me());
        return Answer();
    });
}

ShopService::ShopService(World& world)
    : GameService(world, SubsystemCategory::HVCurrencyShopSystem, Acks::Plain<HVCurrencyShopAck>()) {
    On(CurrencyShopCode::ReqShop, CurrencyShopCode::RespShop, &ShopService::Buy);
}

Answer ShopService::Buy(const Request& request) {
    using enum HVCurrencyShopAck;
    int32_t type = 0, shopId = 0;
    Request::Require(HVCurrencyShopPayload::ReqShop::Parse(request.Parameters, type, shopId));
    Player& me = request.Me();
    // This must stand before the cast to ShopType below.
    if (type < ByTicket || type > ByDiamonds) return InvalidShopType;
    const auto* offer = _world.Tables.Offers.TryGetData(shopId);
    const auto* product = offer ? _world.Tables.Products.TryGetData(offer->PruductId) : nullptr;
    if (!product) return InvalidShopId;
    // The stage must match exactly: a player above the offer's stage is refused like one below it.
    if (offer->RankLv != me.Progress.RankStage) return IsLockedShopId;
    if (!IsOnSale(_world, me, *offer)) return NotInTimeLimit;
    const Item price = PriceOf(*offer, static_cast<ShopType>(type));
    if (price.Amount <= 0) return CannotUseThisShopType;

    // A ticket counts like a purchase, but is good for its pack also when that is sold out.
    RefreshLimits(_world, me);
    // Offers without a limit leave no entry in Purchases.
    if (offer->Limit > 0) {
        auto& count = EnsureEntry(me.Purchases, &HVShopLimitNumInfoData::ShopId, shopId);
        if (count.ShoppedNum >= offer->Limit && type != ByTicket) return NumLimitExceeded;
        // The first purchase of a period stamps the entry, and RefreshLimits later finds the
        // period's end from this time.
        if (count.ShoppedNum == 0) count.LastRefreshTime = World::Now();
        // The cap matters for tickets: with a limit of 3 and a count of 3, a ticket purchase
        // leaves the count at 3.
        count.ShoppedNum = std::min(count.ShoppedNum + 1, offer->Limit);
    }
    if (!Inventory::Spend(_world, me, price)) return PropertyNotEnough;
    if (!Inventory::Reward(_world, me, DrawProduct(_world, *product))) return GiveProductFailed;
    TellLimits(_world, me);
    return {};
}

}  // namespace Tavro::DevServer
