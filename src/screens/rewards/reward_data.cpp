/*
 * Looks up what a reward needs to be drawn: a card's data by its id and level, and the name of a
 * currency's icon.
 */
#include "screens/rewards/reward_data.h"

#include <algorithm>
#include <string>

#include "assets/factories/sprite_factory.h"
#include "framework/debug_logger.h"
#include "simulation/catalogue/catalogue.h"

namespace Tavro::Gameplay::Halvane {

void RewardData::CreateCardData() {
    const auto* levels = HVUnitDataMgr::CardData().Find(Id);
    if (!levels) return Framework::DebugLogger::LogError("CardData isn't contains. key:{0}", Id);
    // A missing level leaves CardData unchanged, without a log entry.
    if (const auto* record = levels->Find(CurrentLv)) CardData = BattleCard(**record);
}

std::string CurrencyIconName(HVRewardType type) {
    const auto& names = SpriteSystem::SpriteConfig::Instance().FixedCurrencyIcon;
    // Types from Diamond to FreeDiamond share Diamond's icon.
    const auto index =
        static_cast<size_t>(std::min(type, HVRewardType::Diamond)) - static_cast<size_t>(HVRewardType::Orb);
    return IsCurrencyReward(type) && index < names.size() ? names[index] : "";
}

}  // namespace Tavro::Gameplay::Halvane
