/*
 * Adds the pop-up modules of this folder, and the row and group widgets they clone, to the type
 * registry; each has a static Describe.
 */
#include "engine/core/type_registry.h"
#include "ui/popup_modules/simple_modules.h"
#include "ui/popup_modules/ui_pop_up_level_up.h"
#include "ui/popup_modules/ui_pop_up_sweep_reward.h"
#include "ui/ui_feature_types.h"

namespace Tavro::Gameplay::Core::UI {

void RegisterPopupModuleTypes(Engine::TypeRegistry& types) {
    types.Add<UIPopUpSimpleMessage, UIPopUpReward, UIPopUpLevelUpDisplayDataHelper, UIPopUpLevelUp, SweepRewardGroup,
              UIPopUpSweepReward>();
}

}  // namespace Tavro::Gameplay::Core::UI
