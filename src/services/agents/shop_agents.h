#pragma once

#include <optional>
#include <vector>

#include "records/shop_records.h"
#include "services/game_agent.h"

namespace Tavro::Gameplay::Halvane {

/// How often the player has bought the offers that are limited.
class HVShopCommonAgent : public GameAgent<HVShopCommonAgent> {
public:
    HVShopCommonAgent();

    void SendReqRetrieveNumLimit();
    void OnClientCommand(const ConsoleWords& words);

    /// None until the first list has arrived.
    std::optional<std::vector<HVShopLimitNumInfoData>> ShopLimitNumInfoData;

    Foundation::Event<> OnEventRetrieveNumLimitCallback;
    /// This service sells nothing, so it is never raised.
    Foundation::Event<HVShopCommonAck> OnRespShopCallback;

private:
    void ForgetPlayer() override { ShopLimitNumInfoData.reset(); }
    void OnEventRetrieveNumLimit(const HVShopLimitNumInfoDataList& limits);
};

/// Buys offers that are paid for in the game's currencies.
class HVCurrencyShopAgent : public GameAgent<HVCurrencyShopAgent> {
public:
    HVCurrencyShopAgent();

    void SendReqShop(int32_t shopType, int32_t shopId);
    void OnClientCommand(const ConsoleWords& words);

    Foundation::Event<HVCurrencyShopAck> OnRespShopCallback;

private:
    void ForgetPlayer() override {}
};

}  // namespace Tavro::Gameplay::Halvane
