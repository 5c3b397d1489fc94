#include "engine/core/type_registry.h"
#include "screens/rewards/booster_pack_data.h"
#include "screens/rewards/card_level_up.h"
#include "screens/rewards/currency_rewards.h"
#include "screens/rewards/exp_bar.h"
#include "screens/rewards/reward_icon.h"
#include "screens/rewards/reward_show.h"

namespace Tavro::Gameplay::Halvane {

void RegisterRewardTypes(Engine::TypeRegistry& types) {
    types.Add<BoosterPackDataHelper>();
    types.Add<CurrencyRewardDataHelper>();
    types.Add<UICurrencyRewardHelper>();
    types.Add<BoosterPackLoadHelper>();
    types.Add<RewardShow>();
    types.Add<UIRewardIcon>();
    types.Add<TweenProgressHelper>();
    types.Add<UIExpBar>();
    types.Add<UIExpBarSliderEffect>();
    types.Add<UICardLevelUpAnimator>();
    types.Add<UICardLevelUpAttr>();
}

}  // namespace Tavro::Gameplay::Halvane
