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

void RegisterPackTypes(Engine::TypeRegistry& types) {
    types.Add<BoosterPackFlowHelper>();
    types.Add<BoosterPackFlowTrigger>();
    types.Add<UIEffectSetting>();
    types.Add<UIRewardClickObj>();
    types.Add<UIBoosterPackAnimator>();
    types.Add<ClipEventRelay>();
    types.Add<UIBoosterPack>();
    types.Add<UIRewardInfoEffect>();
    types.Add<UIRewardInfo>();
    types.Add<UIRewardListAnimator>();
    types.Add<UIHeadIconListAnimator>();
    types.Add<UIRewardInfoAnimator>();
    types.Add<UIRewardListInfo>();
    types.Add<UIRewardList>();
    types.Add<BoosterPack::UIHeadIcon>();
    types.Add<UIHeadIconList>();
}

}  // namespace Tavro::Gameplay::Halvane
