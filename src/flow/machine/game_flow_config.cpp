#include "flow/machine/game_flow_config.h"

#include "assets/loading/load_config.h"

namespace Tavro::Gameplay::Core {

void GameFlowConfig::OnSetLoadType(BuildLoadType loadType) {
    SkipAssetBundle = loadType == BuildLoadType::resources;
    Framework::LoadSystem::LoadConfig::Instance().SetSkipAssetBundle(SkipAssetBundle);
}

void GameFlowConfig::Describe(Engine::Type<GameFlowConfig>& type) {
    type.Field("SkipWebConfig", &GameFlowConfig::SkipWebConfig);
    type.Field("SkipAssetBundle", &GameFlowConfig::SkipAssetBundle);
    type.Field("SkipLogin", &GameFlowConfig::SkipLogin);
    type.Field("UesVarsk", &GameFlowConfig::UesVarsk);
    type.Field("VarskGameCode", &GameFlowConfig::VarskGameCode);
    type.Field("IsVarskDebug", &GameFlowConfig::IsVarskDebug);
}

}  // namespace Tavro::Gameplay::Core
