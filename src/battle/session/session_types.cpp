/*
 * Enters the types of a battle session into the registry that the caller passes in, in three
 * groups: settings and scene helpers, the flow of a battle with its clocks, and the loaders.
 */
#include "battle/session/session_types.h"

#include "battle/session/arcade_mode.h"
#include "battle/session/hand/card_game_manager.h"
#include "battle/session/modes/battle_time.h"
#include "battle/session/modes/loading_steps.h"
#include "battle/session/modes/scenario_flows.h"
#include "battle/session/modes/ui_color.h"
#include "battle/session/observer_agent.h"
#include "engine/core/type_registry.h"

namespace Tavro::Gameplay::Halvane {

void RegisterSessionTypes(Engine::TypeRegistry& types) {
    types.Add<UIColor, ArcadeModeHelper, PracticeBattleEntry, ArcadeMusicTrigger, ObserverRegister, ClickableObj,
              SampleManager>();
    // The scenario flows stand after BattleOpenFlow and BattleEndFlow, which their Describe
    // methods name as parents.
    types.Add<BattleFlowHelper, BattleOpenFlow, BattleFightFlow, BattleEndFlow, BattleFlowMessageReceivor,
              ScenarioBattleOpenFlow, ScenarioBattleEndFlow, ScenarioFlowEventDispatcher, BattleTimeHelper,
              BattleTimeScaleHelper>();
    types.Add<GameplayDataLoadEvent, BattleModeLoaderHelper, ObserverModeLoaderHelper, ReplayModeLoaderHelper,
              TVRoomLoaderHelper, BroadcastRoomLoaderHelper, ScenarioBattleSceneLoader>();
}

}  // namespace Tavro::Gameplay::Halvane
