/*
 * Enters the component classes of the battle screens, from the hand through the HUD to the
 * opening, ending and result phases, into the type registry. It is one call with a long list of
 * template arguments, and the widget headers are included here to supply their definitions.
 * Callers see a header with a forward declaration alone, so a change to a widget doesn't reach
 * them.
 */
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
    // A class left out of this list isn't registered by this function, even if its header is
    // included. A misspelt name fails to compile, so names such as UIBattleDargCardInfo must match
    // their declarations letter for letter.
    types.Add<DragableItem, DragItem, UIBattleDargCardInfo, UIEnergyBar, UIEnergyBarGrid, UIEnergyBarEffectController,
              UIHandCard, UIHandCardBase, UILoadFinishHelper, UIHandCardBattle, UIHandCardObserver, UIHandCardReplay,
              UIDeployClock, UIBattleDeployClock, UIBattleEmoji, UIBattleEmoticons, UIEnemyCard, UIEnemyInfo,
              SlidingWidget, UITimeInfo, UIBattleFinalCountDown, UIWinCountDown, UIBattleHint, UIBattleWarningMask,
              UIBattleFullScreen, UISelectBattleArtSceneHelper, UIScoreInfo, UIBattleWarning, UIBattleWifiWarning,
              UIBattleStart, UIBattleStop, UIBattleLeave, UIBattleQuitButton, UIHandCardAnimator,
              UIBattleOpeningAnimator, UIBattleEndingAnimator, UIBattleResultAnimator, UIBattleEnding, UIBattleOpening,
              UIBattleResultItem, UIBattleResult>();
}

}  // namespace Tavro::Gameplay::Halvane
