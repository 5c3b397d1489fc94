/*
 * Changes what a player owns and tells the client. Spend and Give handle one item, Reward a whole
 * loot that is shown as one. Balances of currencies and vouchers go through ChangeBalance, which
 * checks the bounds before it changes a number; cards go through AddCopies, which turns surplus
 * copies into experience and then Orb. The functions work directly on the Player passed in, and
 * messages follow the change they report.
 */
#include "devserver/world/inventory.h"

#include "records/account_payloads.h"
#include "simulation/catalogue/catalogue.h"
#include "simulation/catalogue/game_parameters.h"

namespace Tavro::DevServer::Inventory {

using namespace Gameplay::Halvane;
using enum SubsystemCategory;

namespace {

// Relies on the currencies having consecutive values from Orb to FreeDiamond.
bool IsCurrency(int32_t id) {
    return id >= static_cast<int32_t>(HVCurrencyType::Orb) && id <= static_cast<int32_t>(HVCurrencyType::FreeDiamond);
}

/// All kinds of diamonds count as one balance.
HVCurrencyType ShownAs(int32_t currencyId) {
    // Works because the other kinds of diamonds have higher values than Diamond, and Orb and Money
    // lower ones.
    return std::min(static_cast<HVCurrencyType>(currencyId), HVCurrencyType::Diamond);
}

// Orb is kept in the field Dust. Whatever is neither Orb nor Money ends up at the diamonds.
int64_t& BalanceOf(HVMiscDataInfoData& progress, HVCurrencyType currency) {
    return currency == HVCurrencyType::Orb     ? progress.Dust
           : currency == HVCurrencyType::Money ? progress.Money
                                               : progress.Diamond;
}

/// Adds to a currency or voucher, or takes from it; false when that leaves its bounds.
bool ChangeBalance(const World& world, Player& player, int32_t id, int64_t change) {
    const bool isCurrency = IsCurrency(id);
    if (!isCurrency && !world.Tables.Vouchers.IsContainsKey(id)) return false;
    auto& progress = player.Progress;
    int64_t& balance = isCurrency ? BalanceOf(progress, ShownAs(id))
                                  : EnsureEntry(player.Vouchers, &HVVoucherInfoData::VoucherId, id).VoucherNum;
    // Compares the change with the room that is left, so that no sum can overflow. From a balance
    // of 30, a change of -30 leaves 0 and -31 is refused.
    if (change < -balance || change > MostOfAnItem - balance) return false;
    balance += change;
    // Free diamonds are spent first.
    if (id == static_cast<int32_t>(HVCurrencyType::PurchaseDiamond) && change > 0) progress.PurchaseDiamond += change;
    // Diamond is the total and the free part is derived from it. Of 100 diamonds with 30
    // purchased, spending 80 leaves 20: the purchased ones drop to min(30, 20) = 20 and the free
    // ones to 0.
    progress.PurchaseDiamond = std::min(progress.PurchaseDiamond, progress.Diamond);
    progress.FreeDiamond = progress.Diamond - progress.PurchaseDiamond;
    return true;
}

/// No header shows Orb, and Orb is what a battle gives, while none is open.
void NotifyHeader(World& world, Player& player, HVCurrencyType currency) {
    if (currency == HVCurrencyType::Orb) return;
    using Push = Gameplay::Common::PlayerInfoDataPropLongCmdHelper;
    using enum Gameplay::Common::PlayerInfoDataPropertyLongType;
    const auto property = currency == HVCurrencyType::Money ? Gold : Diamond;
    world.Clients.Notify(player.Id, PlayerManager, Push::Code,
                         Push::CreatePayload(property, 0, BalanceOf(player.Progress, currency)));
}

// Sends the new balance, not the change. A voucher must have its entry by now, which a successful
// ChangeBalance ensures, since the result of FindEntry is used unchecked.
void TellBalance(World& world, Player& player, int32_t id) {
    if (!IsCurrency(id)) {
        return world.Clients.Tell(player.Id, HVMiscDataSystem, MiscDataCode::EventOneVoucher,
                                  PayloadOf(*FindEntry(player.Vouchers, &HVVoucherInfoData::VoucherId, id)));
    }
    const HVCurrencyType currency = ShownAs(id);
    const HVCurrencyInfoData balance{static_cast<int32_t>(currency), BalanceOf(player.Progress, currency)};
    world.Clients.Tell(player.Id, HVMiscDataSystem, MiscDataCode::EventCurrency, PayloadOf(balance));
    NotifyHeader(world, player, currency);
}

// Icons that the player has already are passed over, so none is added or announced twice.
void UnlockHeadIcons(World& world, Player& player, int32_t cardId) {
    for (const auto& icon : world.Tables.HeadIcons.Data()) {
        if (icon.ConditionID != cardId || FindEntry(player.HeadIcons, &HVHeadIconInfoData::HeadIconId, icon.ID))
            continue;
        player.HeadIcons.push_back({icon.ID, false});
        world.Clients.Notify(player.Id, HVHeadIconSystem, HeadIconCode::EventAdd,
                             HVHeadIconPayload::HeadIconId::Create(icon.ID));
    }
}

/// The first copy is the card; further ones are experience, and at the last level Orb.
std::optional<HVCardInfoDataWithExtraOrb> AddCopies(World& world, Player& player, const Item& item) {
    constexpr int64_t mostCopies = 10'000;
    const bool isCard = HVUnitDataMgr::CardData().contains(item.Id);
    const HVCardData* data = isCard ? HVUnitDataMgr::GetCardData(item.Id, 1) : nullptr;
    // Refused before anything changes. The limit also bounds the loop below, which runs once for a
    // copy. Callers must have ruled out amounts below 1, because a new card uses up one copy in
    // any case.
    if (!data || item.Amount > mostCopies) return std::nullopt;

    int64_t copies = item.Amount;
    HVCardInfoData& card = EnsureEntry(player.Cards, &HVCardInfoData::CardId, item.Id);
    // Level 0 marks an entry that was just made. Its first copy sets the starting level for the
    // rarity and brings no experience.
    if (card.CardLevel == 0) {
        card.CardLevel = static_cast<uint8_t>(HVGeneralParam::CardBeginLevel[data->Rarity]);
        UnlockHeadIcons(world, player, item.Id);
        --copies;
    }
    const auto canRise = [&card] { return card.CardLevel < HVGeneralParam::CardLevelMax; };
    // Goes copy by copy, so that those left over at the last level can become Orb.
    for (; copies > 0 && canRise(); --copies) {
        card.CardExpRemain += HVGeneralParam::CardToExp[data->Rarity];
        // One copy may raise several levels. The cost of leaving level 1 stands at index 0. If a
        // copy gave 10 and the level cost 25, the third copy would reach 30, raise the level and
        // leave 5.
        while (canRise() && card.CardExpRemain >= HVGeneralParam::CardLevelUpExp[card.CardLevel - 1u])
            card.CardExpRemain -= HVGeneralParam::CardLevelUpExp[card.CardLevel++ - 1u];
    }
    if (!canRise()) card.CardExpRemain = 0;
    // Orb beyond the maximum is lost, and the card is still given. With 999'999'990 held and 5
    // copies worth 4 each, the room of 9 is less than 20, so 9 are added.
    const int64_t orb =
        std::clamp<int64_t>(MostOfAnItem - player.Progress.Dust, 0, copies * HVGeneralParam::CardToDust[data->Rarity]);
    player.Progress.Dust += orb;
    return HVCardInfoDataWithExtraOrb{card, static_cast<int32_t>(orb)};
}

// Carries the distance from Orb over to the reward types, so both enumerations must list the
// currencies in the same order.
HVRewardType RewardTypeOf(int32_t currencyId) {
    return static_cast<HVRewardType>(static_cast<int32_t>(HVRewardType::Orb) + currencyId -
                                     static_cast<int32_t>(HVCurrencyType::Orb));
}

}  // namespace

bool Spend(World& world, Player& player, const Item& price) {
    // A negative price would otherwise add to the balance.
    if (price.Amount < 0 || !ChangeBalance(world, player, price.Id, -price.Amount)) return false;
    TellBalance(world, player, price.Id);
    return true;
}

bool Give(World& world, Player& player, const Item& item) {
    if (item.Amount <= 0) return false;
    // A currency or voucher that is at its limit also falls through to the cards, and is refused
    // there as long as its id is no card's.
    if (ChangeBalance(world, player, item.Id, item.Amount)) {
        TellBalance(world, player, item.Id);
        return true;
    }
    // Must be asked before AddCopies, which creates the entry.
    const bool isNew = !FindEntry(player.Cards, &HVCardInfoData::CardId, item.Id);
    const auto change = AddCopies(world, player, item);
    if (!change) return false;
    world.Clients.Tell(player.Id, HVCardSystem, isNew ? CardCode::EventAddCard : CardCode::EventCardToExp,
                       PayloadOf(*change));
    if (change->ExtraOrb > 0) TellBalance(world, player, static_cast<int32_t>(HVCurrencyType::Orb));
    return true;
}

bool Reward(World& world, Player& player, const Loot& loot) {
    HVCardPackRewardInfoDataList reward{WireArray<HVCardPackRewardInfoData>::Empty(),
                                        WireArray<HVCardInfoDataWithExtraOrb>::Empty(), loot.PackType, loot.PackId,
                                        loot.PoolId};
    bool hasExtraOrb = false;
    // A refusal midway leaves the earlier items in place, which is why the caller has to undo the
    // transaction. Vouchers are not handled here: an id that is no currency must be a card's.
    for (const Item& item : loot.Items) {
        if (item.Amount <= 0) return false;
        HVRewardType type = HVRewardType::Card;
        if (IsCurrency(item.Id)) {
            if (!ChangeBalance(world, player, item.Id, item.Amount)) return false;
            NotifyHeader(world, player, ShownAs(item.Id));
            type = RewardTypeOf(item.Id);
        } else {
            const auto change = AddCopies(world, player, item);
            if (!change) return false;
            hasExtraOrb |= change->ExtraOrb > 0;
            reward.UpdatedCardList.push_back(*change);
        }
        // The amount fits 32 bits, since both branches have refused larger ones.
        reward.DataList.push_back({static_cast<int32_t>(type), item.Id, static_cast<int32_t>(item.Amount)});
    }
    world.Clients.Tell(player.Id, HVMiscDataSystem, MiscDataCode::EventReward, PayloadOf(reward));
    // The client adds up the reward's currencies itself, but not the Orb of its cards.
    if (hasExtraOrb) TellBalance(world, player, static_cast<int32_t>(HVCurrencyType::Orb));
    // An empty loot is still sent to the client, but counts as a failure.
    return !loot.Items.empty();
}

}  // namespace Tavro::DevServer::Inventory
