#pragma once

#include <string>
#include <vector>

#include "simulation/catalogue/catalogue_enums.h"
#include "ui/cards/battle_card.h"

namespace Tavro::Gameplay::Halvane {

/// One reward of a show: what the player had before it, and has now. Levels and experience are those of a card.
struct RewardData {
    HVRewardType RewardType = HVRewardType::None;
    HVRarity DisguiseRarity = HVRarity::Normal;  ///< as which it glows until it is revealed
    int32_t Id = 0;                              ///< a card's, or an HVCurrencyType
    int32_t Amount = 0;
    int32_t CurrentLv = 0, FinalLv = 0;
    int32_t TranDust = 0;  ///< the Orb that spare copies yielded
    bool IsNew = false;
    bool IsMiniGuarantee = false;  ///< the pack promised it, so it is never disguised
    float CurrentExp = 0, FinalExp = 0;
    float LevelUpRemainExp = 0;  ///< what the reward adds
    float CurrentLevelMaxExp = 0, FinalLevelMaxExp = 0;
    BattleCard CardData = BattleCard::EmptyCard;  ///< at CurrentLv
    std::vector<float> RequestLevelUpExps;        ///< what each level from CurrentLv to FinalLv needs

    bool IsCard() const { return RewardType == HVRewardType::Card; }
    bool HasDisguise() const { return IsCard() && DisguiseRarity != CardData.Rarity; }
    void CreateCardData();
};

constexpr bool IsCurrencyReward(HVRewardType type) {
    return type >= HVRewardType::Orb && type <= HVRewardType::FreeDiamond;
}
constexpr bool IsPackReward(HVRewardType type) {
    return type >= HVRewardType::CardPack && type <= HVRewardType::CardPackNormal;
}

/// Empty for what is no currency.
std::string CurrencyIconName(HVRewardType type);

}  // namespace Tavro::Gameplay::Halvane
