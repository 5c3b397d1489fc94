#include "flow/flow_types.h"

#include "flow/bundles/bundle_check.h"
#include "flow/bundles/bundle_loader_helpers.h"
#include "flow/config/project_config.h"
#include "flow/config/web_config_loader.h"
#include "flow/config/web_config_steps.h"
#include "flow/loaders/asset_loader.h"
#include "flow/logo/logo_event.h"
#include "flow/logo/logo_players.h"
#include "flow/machine/flow_behaviours.h"
#include "flow/machine/game_flow.h"
#include "flow/media_steps/media_steps.h"
#include "flow/patch/patch_steps.h"
#include "flow/patch/preload_shader_helper.h"
#include "flow/patch/ui_patch_downloading.h"
#include "flow/scenes/additive_scenes.h"
#include "flow/scenes/scene_load_agents.h"
#include "flow/tables/attribute_data_loader.h"
#include "flow/tables/battle_data_loader_helper.h"
#include "flow/tables/table_files.h"
#include "flow/title/ui_patch_checking_helper.h"
#include "flow/title/ui_patch_helper.h"
#include "flow/widgets/flow_buttons.h"
#include "flow/widgets/ui_boundary_canvas.h"
#include "flow/widgets/window_surroundings.h"

namespace Tavro {

namespace {

template <class... T>
void AddFlowTypes(Engine::TypeRegistry& types) {
    (types.Add<T>(), ...);
}

}  // namespace

void RegisterFlowTypes(Engine::TypeRegistry& types) {
    using namespace Framework;
    using namespace Gameplay::Core;
    using namespace Gameplay::Core::AttributeDataSystem;
    namespace Halvane = Gameplay::Halvane;

    // A line for each feature.
    AddFlowTypes<GameFlow, Halvane::GameFlow, GameFlowConfig, GameFlowTrigger, GameFlowFinishEvent,
                 GameFlowFinishButton, GameFlowRestartEvent, ScreenNeverSleepHelper>(types);
    AddFlowTypes<TemplateLoadAgent, LoadList>(types);
    AddFlowTypes<MultiSceneConfig, SceneAdditiveHelper, SceneLoadAgent, BackgroundSceneLoadAgent>(types);
    AddFlowTypes<LoadMultiSceneEvent, LoadMultiSceneOnReadyEvent, LoadingSceneEvent, GameDataLoadEvent, GameplayEvent,
                 GameFlowFinishPreloadHelper, GameFlowFinishPostloadHelper>(types);
    AddFlowTypes<ProjectConfig, WebConfigSetting, UrlConfig, LoginServiceConfig, AccountServiceConfig, MelkoLoginConfig,
                 WebConfigConnectHelper, ConnectWebConfigEvent, WebConfigMonitor, IsButtonAccountLoginEnableMonitor,
                 IsButtonCleanEnableMonitor>(types);
    AddFlowTypes<FirstBundleListConfig, BundleSystemInitialHelper, ConfigBundleLoaderHelper, PreloadBundleCheckHelper,
                 PreloadBundleLoaderHelper, BundleCheckHelper, BundleCheckEvent, DownloadAgent>(types);
    AddFlowTypes<Halvane::Patch::PatchCheckHelper, Halvane::Patch::PatchDownloadHelper,
                 Halvane::Patch::UIPatchDownloading, Halvane::PreloadShaderHelper, Halvane::ShaderVariantCollection>(
        types);
    AddFlowTypes<SOLoaderConfig, AttributeDataSelector, Core::GameFlows::StateEvent::AttributeDataEvent,
                 Halvane::BattleDataLoaderHelper>(types);
    AddFlowTypes<AudioLoaderHelper, ClickEffectLoaderHelper>(types);
    AddFlowTypes<LogoEvent, LogoPlayer, LogoSelector, LogoVideoPlayer>(types);
    AddFlowTypes<Halvane::UIPatchCheckingHelper, Halvane::UIPatchHelper>(types);
    AddFlowTypes<Halvane::UIBoundaryCanvas, Halvane::WindowSurroundings, Halvane::GameFlowIsFinishedButtonHelper,
                 Halvane::LoadSceneButtonHelper, Halvane::ReloginHelper, Halvane::GameController>(types);
}

}  // namespace Tavro
