/*
 * Hands the component types of the pack screens to the type registry in a single call.
 */
#include "engine/core/type_registry.h"
#include "screens/packs/light_ball.h"
#include "screens/packs/pack_book.h"
#include "screens/packs/pack_effects.h"
#include "screens/packs/pack_flow.h"
#include "screens/packs/pack_lists.h"
#include "screens/packs/pack_opening.h"
#include "screens/packs/panel_animators.h"
#include "screens/packs/reward_reveal.h"

namespace Tavro::Gameplay::Halvane {

// PackList and PackPanelAnimator are not listed, because their members come in through the Inherit
// calls in the derived types' Describe. A new component of these screens has to be added here.
void RegisterPackTypes(Engine::TypeRegistry& types) {
    types.Add<BoosterPackFlowHelper, BoosterPackFlowTrigger, UIEffectSetting, UIRewardClickObj, UIBoosterPackAnimator,
              ClipEventRelay, UIBoosterPack, UIRewardInfoEffect, UIRewardInfo, UIRewardListAnimator,
              UIHeadIconListAnimator, UIRewardInfoAnimator, UIRewardListInfo, UIRewardList, BoosterPack::UIHeadIcon,
              UIHeadIconList>();
}

}  // namespace Tavro::Gameplay::Halvane
