/*
 * Runs the start-up steps of the separate parts in a fixed order, in two halves around the
 * building of the first scene. The first half connects the localisation with the settings store
 * and starts the assets. The second half fills in the services, lets the framework initialise with
 * them, and only then starts effects, login, pop-ups and battle commands.
 */
#include "app/start_hooks.h"

#include "assets/start_hooks.h"
#include "battle/session/battle_console.h"
#include "battle/views/effects/effects_factory.h"
#include "engine/store/settings_store.h"
#include "engine/text/localisation.h"
#include "flow/start_flow.h"
#include "framework/framework.h"
#include "services/login/start_login.h"
#include "services/start_services.h"
#include "ui/game_system_config.h"
#include "ui/popup/pop_up_manager.h"

namespace Tavro {

void RunHooksBeforeFirstScene() {
    Engine::Localisation::Current().RememberIn(Engine::SettingsStore::Current());
    Framework::StartAssetsBeforeFirstScene();
}

void RunHooksAfterFirstScene() {
    // These three fill in the SceneServices that the framework's initialiser calls.
    Framework::StartAssetsAfterFirstScene();
    StartFlow();
    Gameplay::StartServices();
    Framework::Framework::Init();

    // From here on assets can be loaded.
    Gameplay::Halvane::GameSystemConfig::Init();
    Gameplay::EffectSystem::EffectsFactory::Init();
    StartLogin();
    Gameplay::Core::UI::PopUpManager::OnMethodLoad();
    Gameplay::Halvane::RouteBattleCommands();
}

}  // namespace Tavro
