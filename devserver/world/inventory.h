#pragma once

#include "devserver/rules/item.h"
#include "devserver/world/world.h"

/// The one path by which players get and pay things. Each function tells the player's client what has changed.
namespace Tavro::DevServer::Inventory {

/// Nobody holds more of a currency or a voucher.
constexpr int64_t MostOfAnItem = 999'999'999;

/// False, and nothing has changed, when the player hasn't that much.
bool Spend(World& world, Player& player, const Item& price);

/// Without a show. False, and nothing has changed, when there is no such item or the player can't hold so much.
bool Give(World& world, Player& player, const Item& item);

/// As one reward, which the client shows. False when there is nothing or something can't be given: the transaction
/// must then be undone.
bool Reward(World& world, Player& player, const Loot& loot);

}  // namespace Tavro::DevServer::Inventory
