/*
 * Passes the set-up of spawning, bundles and resource pools to their own initialisers, in two
 * separately called steps.
 */
#include "assets/start_hooks.h"

#include "assets/bundles/kessarin_wrapper.h"
#include "assets/factories/resource_utility.h"
#include "assets/loading/load_manager.h"
#include "assets/pools/game_object_manage_system.h"
#include "framework/scene_services.h"

namespace Tavro::Framework {

void StartAssetsBeforeFirstScene() {
    QuorvelSetup::Init();
    BasicManagerSetup::Init();
}

void StartAssetsAfterFirstScene() {
    LoadSystem::KessarinSetup::Init();
    Gameplay::ResourceUtility::InitializeOnLoadMethod();
    // Storing the lambda starts nothing; InitBundleSystem runs when the hook is called.
    SceneServices::Current().InitBundleSystem = [] { LoadSystem::LoadManager::InitBundleSystem(false); };
}

}  // namespace Tavro::Framework
