/*
 * Turns catalogue records and the player's collection into card lists, level-up prices and the
 * look of a card's face. CanLevelUp chains the price functions: the owned level gives a
 * requirement, the experience lowers it, and the player's Dust decides. Nothing is cached here, so
 * marks that were painted once must be painted again when OnLevelUpOffersChange calls.
 */
#include "screens/collection/card_models.h"

#include <algorithm>
#include <utility>

#include "battle/screens/cards/ui_card.h"
#include "battle/screens/cards/ui_card_unit.h"
#include "screens/collection/filter_helper.h"
#include "services/agents/card_agent.h"
#include "services/agents/misc_data_agent.h"
#include "simulation/catalogue/catalogue.h"
#include "simulation/catalogue/game_parameters.h"
#include "tables/parameters.h"
#include "ui/cards/battle_card.h"

namespace Tavro::Gameplay::Halvane {

bool CheckCardActive(const HVCardData& record) {
    using enum HVUnitType;
    return record.IsShowData && (record.UnitType == Monster || record.UnitType == Totem || record.UnitType == Spell);
}

std::vector<const HVCardData*> CardsAtBeginLevel() {
    std::vector<const HVCardData*> records;
    for (const auto& [id, levels] : HVUnitDataMgr::CardData()) {
        // The level 1 record only tells the rarity; the record returned is that of the level which
        // RankBeginLevel gives for it. With a parameter of 3, the card's level 3 record is listed.
        // A card without the parameter or that record is left out.
        const auto* first = levels.Find(1);
        if (!first || !CheckCardActive(**first)) continue;
        const auto level = AttributeData::FindParameter("RankBeginLevel", static_cast<size_t>((*first)->Rarity));
        if (const auto* record = level ? levels.Find(*level) : nullptr) records.push_back(*record);
    }
    return records;
}

std::shared_ptr<BattleCard> CardAtOwnedLevel(int32_t cardId) {
    const HVCardInfoData* owned = HVCardAgent::Instance().FindCard(cardId);
    return BattleCard::FromCatalogue(cardId, owned ? owned->CardLevel : 1);
}

BattleCards CardsAtOwnedLevel(const std::vector<int32_t>& cardIds) {
    BattleCards cards;
    for (const int32_t id : cardIds) {
        // Skipping null here lets FilterCards dereference each card unchecked.
        if (auto card = CardAtOwnedLevel(id)) cards.push_back(std::move(card));
    }
    return cards;
}

BattleCards FilterCards(const BattleCards& cards, const UIFilterHelper* panel) {
    BattleCards passed = cards;
    std::erase_if(passed, [panel](const auto& card) { return !PassesFilter(panel, *card); });
    return passed;
}

int32_t LevelUpRequirement(int32_t level) {
    const auto& table = HVGeneralParam::CardLevelUpExp;
    // Entry 0 belongs to level 1: in a table of 10, level 10 reads entry 9 and level 11 gives 0.
    // The lower bound is tested first, so the cast never sees a negative index.
    return level >= 1 && std::cmp_less_equal(level, table.size()) ? table[static_cast<size_t>(level - 1)] : 0;
}

int32_t DustPerExp() { return AttributeData::FindParameter("DustToExp", 0).value_or(1); }

float LevelUpCost(float requirement, float experience) {
    // A requirement of 100 with 30 experience at a rate of 2 costs 40; with 60 experience the -20
    // is raised to 0.
    return std::max(requirement - experience * static_cast<float>(DustPerExp()), 0.0f);
}

// A cost of 0 is refused, which is what keeps a level beyond the table from being offered.
bool CanAffordLevelUp(float cost) { return cost > 0 && cost <= static_cast<float>(PlayersDust()); }

int64_t PlayersDust() {
    const auto* player = HVMiscDataAgent::Instance().MiscInfoData();
    return player ? player->Dust : 0;
}

bool CanLevelUp(int32_t cardId) {
    const HVCardInfoData* owned = HVCardAgent::Instance().FindCard(cardId);
    return owned && CanAffordLevelUp(LevelUpCost(static_cast<float>(LevelUpRequirement(owned->CardLevel)),
                                                 static_cast<float>(owned->CardExpRemain)));
}

void MarkLevelUpOffers(const UICardGroup* group) {
    if (!group) return;
    for (const UICardUnit* unit : group->CardList()) {
        UICard& face = UICard::Of(*unit);
        // A face without a card gets its mark cleared.
        face.SetCanEnhanceTip(face.CardData() && CanLevelUp(face.CardData()->ID));
    }
}

void OnLevelUpOffersChange(const Foundation::Tracked* owner, const std::function<void()>& handler) {
    // Dust, the player's record and the card list are what CanLevelUp reads, so a change in one of
    // them can alter its answer.
    HVMiscDataAgent::Instance().OnEventCurrencyCallback.Add(owner, [handler](const auto&) { handler(); });
    HVMiscDataAgent::Instance().MiscInfoDataCallback.Add(owner, handler);
    HVCardAgent::Instance().OnChangeCardListEvent.Add(owner, [handler](int32_t) { handler(); });
}

void ShowOwnership(UICard& face, bool isOwned) {
    // The face must have its card data before this call.
    const ICard& card = *face.CardData();
    const HVCardData* record = isOwned ? nullptr : HVUnitDataMgr::GetCardData(card.ID, card.Level);
    const int32_t unlockStage = record ? record->RankStage : 1;
    const auto* player = HVMiscDataAgent::Instance().MiscInfoData();
    face.SetCardLevel(isOwned);
    face.SetCardGrey(!isOwned);
    face.SetUnlockRank(unlockStage);
    // With an unlock stage of 3, a player at stage 2 sees the lock and one at stage 3 doesn't.
    // Until the player's record is there, nothing is shown as locked.
    const bool isLocked = !isOwned && player && player->RankStage < unlockStage;
    face.SetUnlockRank(isLocked);
    face.SetCardLockTip(isLocked);
}

}  // namespace Tavro::Gameplay::Halvane
