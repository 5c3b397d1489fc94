/*
 * Applies the chosen load type to the bundle switch and lists the configuration's fields.
 */
#include "flow/machine/game_flow_config.h"

#include "assets/loading/load_config.h"

namespace Tavro::Gameplay::Core {

void GameFlowConfig::OnSetLoadType(BuildLoadType loadType) {
    // resources gives true and assetBundle false; LoadConfig gets the same value, so that the two
    // agree.
    SkipAssetBundle = loadType == BuildLoadType::resources;
    Framework::LoadSystem::LoadConfig::Instance().SetSkipAssetBundle(SkipAssetBundle);
}

void GameFlowConfig::Describe(Engine::Type<GameFlowConfig>& type) {
    type.Fields(TAVRO_MEMBERS(GameFlowConfig, SkipWebConfig, SkipAssetBundle, SkipLogin, UesVarsk, VarskGameCode,
                              IsVarskDebug));
}

}  // namespace Tavro::Gameplay::Core
