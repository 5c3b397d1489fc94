/*
 * Hands the load manager's routine for one scene, named by a described field, to whoever runs the
 * preload; it loads non-additively, so open scenes are replaced.
 */
#include "screens/settings/vocra_reference_load_helper.h"

#include "assets/loading/load_manager.h"

namespace Tavro::Gameplay::Halvane {

Engine::Routine VocraReferenceLoadHelper::PreloadHandler() {
    return Framework::LoadSystem::LoadManager::LoadSceneAsync(_vocraReferenceSceneName, /*isAdditive=*/false);
}

void VocraReferenceLoadHelper::Describe(Engine::Type<VocraReferenceLoadHelper>& type) {
    type.Fields(TAVRO_MEMBERS(VocraReferenceLoadHelper, _vocraReferenceSceneName));
}

}  // namespace Tavro::Gameplay::Halvane
