/*
 * Hands the flow's types to the engine's type registry, grouped by feature: components, state
 * behaviours and configuration assets. It is one function that keeps no state and works only on
 * the registry it is given. The classes listed bring a static Describe, in their own body or
 * through a template base, where they name their fields, operations and parent.
 */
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

// The using directives let framework and core names stand bare, while this game's own types need
// the Halvane alias. So plain GameFlow is the core holder and Halvane::GameFlow the other one;
// opening Halvane with a using directive too would make the bare name ambiguous.
void RegisterFlowTypes(Engine::TypeRegistry& types) {
    using namespace Framework;
    using namespace Gameplay::Core;
    using namespace Gameplay::Core::AttributeDataSystem;
    namespace Halvane = Gameplay::Halvane;

    // A line for each feature.
    types.Add<GameFlow, Halvane::GameFlow, GameFlowConfig, GameFlowTrigger, GameFlowFinishEvent, GameFlowFinishButton,
              GameFlowRestartEvent, ScreenNeverSleepHelper>();
    // The concrete agent stands here, not the templates AssetLoadAgent and BatchLoadAgent that it
    // is built from.
    types.Add<TemplateLoadAgent, LoadList>();
    types.Add<MultiSceneConfig, SceneAdditiveHelper, SceneLoadAgent, BackgroundSceneLoadAgent>();
    // ConnectWebConfigEvent and LogoEvent, further down, name LoadMultiSceneEvent as their parent
    // when they describe themselves.
    types.Add<LoadMultiSceneEvent, LoadMultiSceneOnReadyEvent, LoadingSceneEvent, GameDataLoadEvent, GameplayEvent,
              GameFlowFinishPreloadHelper, GameFlowFinishPostloadHelper>();
    // The three monitors are empty subclasses of WebConfigSwitchMonitor that differ in their
    // template arguments, so each needs a name of its own here.
    types.Add<ProjectConfig, WebConfigSetting, UrlConfig, LoginServiceConfig, AccountServiceConfig, MelkoLoginConfig,
              WebConfigConnectHelper, ConnectWebConfigEvent, WebConfigMonitor, IsButtonAccountLoginEnableMonitor,
              IsButtonCleanEnableMonitor>();
    types.Add<FirstBundleListConfig, BundleSystemInitialHelper, ConfigBundleLoaderHelper, PreloadBundleCheckHelper,
              PreloadBundleLoaderHelper, BundleCheckHelper, BundleCheckEvent, DownloadAgent>();
    types.Add<Halvane::Patch::PatchCheckHelper, Halvane::Patch::PatchDownloadHelper, Halvane::Patch::UIPatchDownloading,
              Halvane::PreloadShaderHelper, Halvane::ShaderVariantCollection>();
    types.Add<SOLoaderConfig, AttributeDataSelector, Core::GameFlows::StateEvent::AttributeDataEvent,
              Halvane::BattleDataLoaderHelper>();
    types.Add<AudioLoaderHelper, ClickEffectLoaderHelper>();
    // The logo components don't call each other in code; they meet through OnFinished and the
    // operations PlayNextLogo and ForceFinish.
    types.Add<LogoEvent, LogoPlayer, LogoSelector, LogoVideoPlayer>();
    types.Add<Halvane::UIPatchCheckingHelper, Halvane::UIPatchHelper>();
    types.Add<Halvane::UIBoundaryCanvas, Halvane::WindowSurroundings, Halvane::GameFlowIsFinishedButtonHelper,
              Halvane::LoadSceneButtonHelper, Halvane::ReloginHelper, Halvane::GameController>();
}

}  // namespace Tavro
