#pragma once

#include "devserver/services/game_service.h"

namespace Tavro::DevServer {

/// Tells how often the player has bought what is limited.
class PurchaseLimitService final : public GameService {
public:
    explicit PurchaseLimitService(World& world);
};

/// Sells the offers of the currency shop, within their times and limits.
class ShopService final : public GameService {
public:
    explicit ShopService(World& world);

private:
    Answer Buy(const Request& request);
};

}  // namespace Tavro::DevServer
