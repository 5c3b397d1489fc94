#include "battle/screens/battle_screen_types.h"

#include "battle/screens/hand/drag_items.h"
#include "battle/screens/hand/ui_battle_darg_card_info.h"
#include "battle/screens/hand/ui_energy_bar.h"
#include "battle/screens/hand/ui_hand_card.h"
#include "battle/screens/hand/ui_hand_card_battle.h"
#include "battle/screens/hand/watched_hands.h"
#include "battle/screens/hud/deploy_clocks.h"
#include "battle/screens/hud/emotes.h"
#include "battle/screens/hud/enemy_panels.h"
#include "battle/screens/hud/remaining_time.h"
#include "battle/screens/hud/switches.h"
#include "battle/screens/hud/ui_score_info.h"
#include "battle/screens/hud/warnings.h"
#include "battle/screens/phases/banners.h"
#include "battle/screens/phases/leaving.h"
#include "battle/screens/phases/panel_animators.h"
#include "battle/screens/phases/ui_battle_ending.h"
#include "battle/screens/phases/ui_battle_opening.h"
#include "battle/screens/phases/ui_battle_result.h"
#include "engine/core/type_registry.h"

namespace Tavro::Gameplay::Halvane {

void RegisterBattleScreenTypes(Engine::TypeRegistry& types) {
    types.Add<DragableItem>();
    types.Add<DragItem>();
    types.Add<UIBattleDargCardInfo>();
    types.Add<UIEnergyBar>();
    types.Add<UIEnergyBarGrid>();
    types.Add<UIEnergyBarEffectController>();
    types.Add<UIHandCard>();
    types.Add<UIHandCardBase>();
    types.Add<UILoadFinishHelper>();
    types.Add<UIHandCardBattle>();
    types.Add<UIHandCardObserver>();
    types.Add<UIHandCardReplay>();
    types.Add<UIDeployClock>();
    types.Add<UIBattleDeployClock>();
    types.Add<UIBattleEmoji>();
    types.Add<UIBattleEmoticons>();
    types.Add<UIEnemyCard>();
    types.Add<UIEnemyInfo>();
    types.Add<SlidingWidget>();
    types.Add<UITimeInfo>();
    types.Add<UIBattleFinalCountDown>();
    types.Add<UIWinCountDown>();
    types.Add<UIBattleHint>();
    types.Add<UIBattleWarningMask>();
    types.Add<UIBattleFullScreen>();
    types.Add<UISelectBattleArtSceneHelper>();
    types.Add<UIScoreInfo>();
    types.Add<UIBattleWarning>();
    types.Add<UIBattleWifiWarning>();
    types.Add<UIBattleStart>();
    types.Add<UIBattleStop>();
    types.Add<UIBattleLeave>();
    types.Add<UIBattleQuitButton>();
    types.Add<UIHandCardAnimator>();
    types.Add<UIBattleOpeningAnimator>();
    types.Add<UIBattleEndingAnimator>();
    types.Add<UIBattleResultAnimator>();
    types.Add<UIBattleEnding>();
    types.Add<UIBattleOpening>();
    types.Add<UIBattleResultItem>();
    types.Add<UIBattleResult>();
}

}  // namespace Tavro::Gameplay::Halvane
