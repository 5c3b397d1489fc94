/*
 * Holds two independent agents: one fetches the purchase counts of limited offers, the other buys
 * with game currency. The counts come in an event after the request, while a purchase is reported
 * by its answer alone.
 */
#include "services/agents/shop_agents.h"

#include "records/subsystem_category.h"
#include "services/console/console_line.h"

namespace Tavro::Gameplay::Halvane {

HVShopCommonAgent::HVShopCommonAgent() : GameAgent(SubsystemCategory::HVShopCommonSystem) {
    using namespace ShopCommonCode;
    Handle({Answer<HVShopCommonPayload::Resp>(RespRetrieveNumLimit, "OnRespRetrieveNumLimit"),
            Record(EventRetrieveNumLimit, "OnEventRetrieveNumLimit", &HVShopCommonAgent::OnEventRetrieveNumLimit)});
}

void HVShopCommonAgent::SendReqRetrieveNumLimit() {
    Request(ShopCommonCode::ReqRetrieveNumLimit, "[HVShopCommonAgent.SendReqRetrieveNumLimit]");
}

void HVShopCommonAgent::OnClientCommand(const ConsoleWords& words) {
    ConsoleLine(words).On("ReqRetrieveNumLimit", this, &HVShopCommonAgent::SendReqRetrieveNumLimit);
}

void HVShopCommonAgent::OnEventRetrieveNumLimit(const HVShopLimitNumInfoDataList& limits) {
    Log().Debug("[HVShopCommonAgent.OnEventRetrieveNumLimit] dataList.Length = {0}", limits.DataList.size());
    for (const auto& limit : limits.DataList)
        Log().Debug("[HVShopCommonAgent.OnEventRetrieveNumLimit] {0}", limit);
    // Replaces the whole list and does so before the callback, so listeners read the new counts.
    // An empty list still sets the optional, which tells "nothing limited" apart from "not loaded
    // yet".
    ShopLimitNumInfoData = limits.DataList;
    OnEventRetrieveNumLimitCallback();
}

HVCurrencyShopAgent::HVCurrencyShopAgent() : GameAgent(SubsystemCategory::HVCurrencyShopSystem) {
    using namespace CurrencyShopCode;
    // The answer goes straight to the public event, with no method in between. Unlocking must name
    // the same code that SendReqShop locks, or the lock would not be matched by its answer.
    Handle({Answer<HVCurrencyShopPayload::Resp>(RespShop, "OnRespShop", &HVCurrencyShopAgent::OnRespShopCallback)
                .Unlocking(ReqShop)});
}

void HVCurrencyShopAgent::SendReqShop(int32_t shopType, int32_t shopId) {
    Request(CurrencyShopCode::ReqShop, HVCurrencyShopPayload::ReqShop::Create(shopType, shopId),
            "[HVCurrencyShopAgent.SendReqShop] shopType = {0}, shopId = {1}", shopType, shopId);
    Lock(CurrencyShopCode::ReqShop);
}

void HVCurrencyShopAgent::OnClientCommand(const ConsoleWords& words) {
    ConsoleLine(words).On("ReqShop", this, &HVCurrencyShopAgent::SendReqShop);
}

}  // namespace Tavro::Gameplay::Halvane
