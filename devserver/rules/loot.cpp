/*
 * Turns the type and argument of a reward into items. DrawReward answers plain rewards itself and
 * passes packs to DrawPack, which rolls for each row of the pack and goes back to DrawReward for
 * plain rows or on to DrawFromPool for a pool of cards. DrawQuestRewards reads another numbering
 * of types, but picks its cards with the same helpers as the pools. Loot::Add merges repeated
 * items into one amount.
 */
#include "devserver/rules/loot.h"

#include <limits>
#include <numeric>

#include "simulation/catalogue/catalogue.h"

namespace Tavro::DevServer {

using namespace Gameplay::Halvane;
using Foundation::Random;

namespace {

// Rates are parts of 10,000, so 2,500 comes in one of four draws. AnyStage is the largest number,
// so no card's stage exceeds it.
constexpr int32_t CertainRate = 10'000, AnyElement = -1, AnyStage = std::numeric_limits<int32_t>::max();

std::vector<int32_t> CardsOf(int32_t rarity, int32_t element, int32_t rankStage) {
    std::vector<int32_t> ids;
    for (const auto& [id, levels] : HVUnitDataMgr::CardData()) {
        // The record of level 1 stands for the card at all levels.
        const HVCardData* card = HVUnitDataMgr::GetCardData(id, 1);
        if (card && card->IsShowData && card->RankStage <= rankStage && static_cast<int32_t>(card->Rarity) == rarity &&
            (element == AnyElement || static_cast<int32_t>(card->ElementType) == element))
            ids.push_back(id);
    }
    return ids;
}

// Each card is equally likely, and an empty list adds nothing.
void AddOneOf(const std::vector<int32_t>& cards, Loot& loot, Random& chance) {
    if (!cards.empty()) loot.Add({cards[static_cast<size_t>(chance.Below(static_cast<int32_t>(cards.size())))], 1});
}

/// All cards come by the rates of the slots, as the game quotes them. Then the least ones make room for those that the
/// pack guarantees and that didn't come.
void DrawFromPool(const Rows::CardPoolProbAttrData& pool, Loot& loot, Random& chance) {
    // The three lists belong together by index, so the shortest one sets the limit.
    const size_t slots = std::min({pool.RarityCond.size(), pool.ElementCond.size(), pool.Rate.size()});
    std::vector<std::vector<int32_t>> cards;
    for (size_t slot = 0; slot < slots; ++slot)
        cards.push_back(CardsOf(pool.RarityCond[slot], pool.ElementCond[slot], pool.RankCond));
    const auto rarityOf = [&](size_t slot) { return pool.RarityCond[slot]; };
    // Draws a slot, of the given rarity if there is one. Slots that don't qualify or have no cards
    // get the weight 0 instead of being left out, so that the drawn index is still the slot's
    // number.
    const auto draw = [&](std::optional<int32_t> rarity) {
        std::vector<int32_t> rates;
        for (size_t slot = 0; slot < slots; ++slot)
            rates.push_back(cards[slot].empty() || (rarity && rarityOf(slot) != *rarity) ? 0 : pool.Rate[slot]);
        return DrawByWeight(rates, chance);
    };
    // Holds slots rather than cards, so that a guarantee can replace an entry before any card is
    // picked.
    std::vector<size_t> drawn;
    for (int32_t card = 0; card < pool.CardQuantity; ++card) {
        if (const auto slot = draw(std::nullopt)) drawn.push_back(*slot);
    }
    for (size_t i = 0; i < std::min(pool.MinCond.size(), pool.MinNum.size()); ++i) {
        const int32_t promised = pool.MinCond[i];
        // Entries that already fulfil the promise count as the most valuable and are replaced
        // last. If rarities 1, 2, 1 were drawn and two of rarity 3 are promised, both 1s give way,
        // which leaves 3, 2, 3.
        const auto worth = [&](size_t slot) {
            return rarityOf(slot) == promised ? std::numeric_limits<int32_t>::max() : rarityOf(slot);
        };
        for (auto count = std::ranges::count(drawn, promised, rarityOf); count < pool.MinNum[i]; ++count) {
            const auto least = std::ranges::min_element(drawn, {}, worth);
            const auto slot = draw(promised);
            // Stops when nothing was drawn that could be replaced, or when no slot can bring the
            // promised rarity.
            if (least == drawn.end() || !slot) break;
            *least = *slot;
        }
    }
    for (const size_t slot : drawn)
        AddOneOf(cards[slot], loot, chance);
}

Loot DrawPack(const Tables& tables, HVRewardType type, int32_t packId, Random& chance) {
    Loot loot{.PackType = static_cast<int32_t>(type), .PackId = packId};
    for (const auto& row : tables.Packs.Data()) {
        // Each row of the pack has its own roll, so one pack can bring several rewards or none. A
        // rate of 10,000 always hits, as the roll stays below it.
        if (row.GroupID != packId || chance.Below(CertainRate) >= row.RewardRate) continue;
        const auto kind = static_cast<HVRewardType>(row.RewardType);
        if (kind < HVRewardType::CardPack) {
            const int32_t amount = chance.Range(row.RewardNumMin, row.RewardNumMax + 1);
            // DrawReward expects the id for a card but the amount for a currency, so a card row
            // brings one copy.
            for (const Item& item :
                 DrawReward(tables, kind, kind == HVRewardType::Card ? row.RewardID : amount, chance).Items)
                loot.Add(item);
        } else if (const auto* pool = tables.Pools.GetData(row.RewardID); pool && loot.PoolId == 0) {
            // Also marks that a pool was drawn, so later pool rows of this pack are passed over.
            loot.PoolId = pool->ID;
            DrawFromPool(*pool, loot, chance);
        }
    }
    return loot;
}

}  // namespace

Loot DrawReward(const Tables& tables, HVRewardType type, int32_t argument, Random& chance) {
    // Amounts and ids start at 1; anything less brings nothing.
    if (argument <= 0) return {};
    switch (type) {
        case HVRewardType::Card: return {{{argument, 1}}};
        case HVRewardType::Orb: return {{{HVCurrencyType::Orb, argument}}};
        case HVRewardType::Money: return {{{HVCurrencyType::Money, argument}}};
        // Diamonds of no stated kind are paid out as free ones.
        case HVRewardType::Diamond:
        case HVRewardType::FreeDiamond: return {{{HVCurrencyType::FreeDiamond, argument}}};
        case HVRewardType::PurchaseDiamond: return {{{HVCurrencyType::PurchaseDiamond, argument}}};
        case HVRewardType::CardPack:
        case HVRewardType::CardPackSpecial:
        case HVRewardType::CardPackNormal: return DrawPack(tables, type, argument, chance);
        default: return {};
    }
}

Loot DrawQuestRewards(std::span<const int32_t> types, std::span<const int32_t> amounts, int32_t rankStage,
                      Random& chance) {
    using enum Rows::HVQuestRewardType;
    Loot loot;
    for (size_t i = 0; i < std::min(types.size(), amounts.size()); ++i) {
        switch (static_cast<Rows::HVQuestRewardType>(types[i])) {
            case Orb: loot.Add({HVCurrencyType::Orb, amounts[i]}); break;
            case Money: loot.Add({HVCurrencyType::Money, amounts[i]}); break;
            case Diamond: loot.Add({HVCurrencyType::FreeDiamond, amounts[i]}); break;
            default: {
                // The types of cards follow CardNormal in the order of rarity, so the distance
                // from it is the rarity: CardNormal + 2 draws from rarity 2.
                const int32_t rarity = types[i] - static_cast<int32_t>(CardNormal);
                auto cards = CardsOf(rarity, AnyElement, rankStage);
                // If the rank stage has unlocked no card of this rarity, the limit is dropped, so
                // that the reward isn't lost.
                if (cards.empty()) cards = CardsOf(rarity, AnyElement, AnyStage);
                // Every copy is a draw of its own, so an amount of 3 can bring three different
                // cards.
                for (int32_t count = 0; count < amounts[i]; ++count)
                    AddOneOf(cards, loot, chance);
            }
        }
    }
    return loot;
}

std::optional<Item> TicketFor(const Tables& tables, int32_t packId) {
    for (const auto& offer : tables.Offers.Data()) {
        // Offers without a ticket are skipped, and the first one whose product holds the pack
        // decides.
        const auto* product = offer.TicketId > 0 ? tables.Products.TryGetData(offer.PruductId) : nullptr;
        if (product && product->MerchArg == packId) return Item(offer.TicketId, 1);
    }
    return std::nullopt;
}

std::optional<size_t> DrawByWeight(std::span<const int32_t> weights, Random& chance) {
    // Walks through the weights, taking each off the drawn number until it fits. With 20, 0, 80 a
    // draw of 25 leaves 5 after the first, passes the 0 and ends at index 2. The sum must fit into
    // 32 bits.
    int32_t drawn = chance.Below(std::accumulate(weights.begin(), weights.end(), 0));
    for (size_t i = 0; i < weights.size(); ++i) {
        if (drawn < weights[i]) return i;
        drawn -= weights[i];
    }
    return std::nullopt;
}

}  // namespace Tavro::DevServer
