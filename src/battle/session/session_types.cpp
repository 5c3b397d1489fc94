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
    types.Add<UIColor>();
    types.Add<ArcadeModeHelper>();
    types.Add<ArcadeMusicTrigger>();
    types.Add<ObserverRegister>();
    types.Add<ClickableObj>();
    types.Add<SampleManager>();
    types.Add<BattleFlowHelper>();
    types.Add<BattleOpenFlow>();
    types.Add<BattleFightFlow>();
    types.Add<BattleEndFlow>();
    types.Add<BattleFlowMessageReceivor>();
    types.Add<ScenarioBattleOpenFlow>();
    types.Add<ScenarioBattleEndFlow>();
    types.Add<ScenarioFlowEventDispatcher>();
    types.Add<BattleTimeHelper>();
    types.Add<BattleTimeScaleHelper>();
    types.Add<GameplayDataLoadEvent>();
    types.Add<BattleModeLoaderHelper>();
    types.Add<ObserverModeLoaderHelper>();
    types.Add<ReplayModeLoaderHelper>();
    types.Add<TVRoomLoaderHelper>();
    types.Add<BroadcastRoomLoaderHelper>();
    types.Add<ScenarioBattleSceneLoader>();
}

}  // namespace Tavro::Gameplay::Halvane
