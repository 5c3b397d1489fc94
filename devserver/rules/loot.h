#pragma once

#include <span>

#include "devserver/rules/item.h"
#include "devserver/rules/tables.h"
#include "foundation/random.h"
#include "simulation/catalogue/catalogue_enums.h"

/// What the tables' rewards bring, drawn by their chances. The loot is empty where a table names what doesn't exist.
namespace Tavro::DevServer {

/// A reward of the kinds of shops and events. The argument is a card, an amount or a pack.
Loot DrawReward(const Tables& tables, Gameplay::Halvane::HVRewardType type, int32_t argument,
                Foundation::Random& chance);

/// The rewards of a quest or a story section, each an HVQuestRewardType with its amount. Cards are of those that the
/// rank stage has unlocked, where the rarity has any.
Loot DrawQuestRewards(std::span<const int32_t> types, std::span<const int32_t> amounts, int32_t rankStage,
                      Foundation::Random& chance);

/// With which the shop opens that pack.
std::optional<Item> TicketFor(const Tables& tables, int32_t packId);

/// The place of one weight, each as likely as it is large; none when all are 0.
std::optional<size_t> DrawByWeight(std::span<const int32_t> weights, Foundation::Random& chance);

}  // namespace Tavro::DevServer
