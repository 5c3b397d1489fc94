#include "flow/start_flow.h"

#include "assets/loading/load_manager.h"
#include "assets/resource_system/singleton_resource_factory.h"
#include "flow/machine/game_flow.h"
#include "flow/machine/game_flow_config.h"
#include "flow/scenes/additive_scenes.h"
#include "flow/scenes/multi_scene_manager.h"
#include "flow/tables/table_files.h"
#include "framework/scene_services.h"
#include "ui/view/ui_config.h"

namespace Tavro {

void StartFlow() {
    using namespace Framework;
    auto& services = SceneServices::Current();
    services.LoadSceneAdditive = [](const std::string& name) { LoadSceneAdditiveUtility::LoadSceneAdditive(name); };
    services.SceneChangeProgress = [] { return MultiSceneManager::Instance()->ShownProgress(); };
    services.SpawnWaitingUI = [] {
        const std::string path = Gameplay::Core::UI::UIConfig::Instance().GetUIPrefabPath("Waiting", /*hasExt=*/true);
        auto& factory = Gameplay::Core::ResourceSystem::ResourceFactory::Instance();
        return factory.SpawnInstance<Engine::SceneObject>(path, "InputConstraint");
    };
    if (!Gameplay::Core::GameFlowConfig::Instance().SkipAssetBundle) services.InitBundleSystem = nullptr;
    MultiSceneManager::Instance()->OnCleanup.Add([] { SceneServices::Current().OnCleanup(); });
    LoadSystem::LoadManager::SetPatchedQuery([] {
        using Gameplay::Halvane::GameFlow;
        return GameFlow::Controller() && GameFlow::Controller()->GetBool(GameFlow::IsPatched);
    });
    Gameplay::Core::AttributeDataSystem::AssetTableSource::Install();
}

}  // namespace Tavro
