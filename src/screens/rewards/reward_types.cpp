/*
 * Makes the components of the reward screens known to the type registry in one call, together with
 * the fields and operations that their Describe methods name.
 */
#include "engine/core/type_registry.h"
#include "screens/rewards/booster_pack_data.h"
#include "screens/rewards/card_level_up.h"
#include "screens/rewards/currency_rewards.h"
#include "screens/rewards/exp_bar.h"
#include "screens/rewards/reward_icon.h"
#include "screens/rewards/reward_show.h"

namespace Tavro::Gameplay::Halvane {

void RegisterRewardTypes(Engine::TypeRegistry& types) {
    // Components with nothing to describe are listed too, such as TweenProgressHelper.
    types.Add<BoosterPackDataHelper, CurrencyRewardDataHelper, UICurrencyRewardHelper, BoosterPackLoadHelper,
              RewardShow, UIRewardIcon, TweenProgressHelper, UIExpBar, UIExpBarSliderEffect, UICardLevelUpAnimator,
              UICardLevelUpAttr>();
}

}  // namespace Tavro::Gameplay::Halvane
