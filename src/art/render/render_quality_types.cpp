#include "art/render/render_quality_types.h"

#include "art/render/draw_order/render_queue.h"
#include "art/render/draw_order/skin_collider.h"
#include "art/render/global_mix/mix_global_adjust.h"
#include "art/render/model_actions/model_checker.h"
#include "art/render/panels/debug_posteffect.h"
#include "art/render/panels/switch_panels.h"
#include "art/render/post_effects/bloom.h"
#include "art/render/post_effects/colour_grading.h"
#include "art/render/post_effects/object_glow.h"
#include "art/render/quality/art_scene_manager.h"
#include "art/render/quality/start_with_camera.h"
#include "art/render/scene_lights/dof_ctrl.h"
#include "art/render/scene_lights/scene_lights.h"
#include "art/render/scene_lights/weather.h"
#include "art/render/screen_anims/detail_anime.h"
#include "art/render/screen_anims/mirror.h"
#include "art/render/screen_anims/pixel_anime.h"
#include "art/render/screen_anims/radial_blur.h"
#include "art/render/screen_anims/screen_ghost.h"
#include "art/render/screen_anims/screen_shot.h"
#include "art/render/shadows/art_model_ctrl.h"
#include "art/render/shadows/shadow_shapes.h"
#include "art/render/shadows/team_color.h"

namespace Tavro::TechArt {

void RegisterRenderQualityTypes(Engine::TypeRegistry& types) {
    types.Add<QualityConfig, RenderData, ArtSceneManager, StartWithCamera, MixGlobalAdjustManager,
              MixGlobalAdjustSender>();
    types.Add<ArtModelCtrl, ShadowCtrl, ShadowPlane, GroundShadow, TeamColorPack, TeamColorCtrl>();
    types.Add<SunPointSetup, ProbeLightManager, SceneGlowTime, SetFogRange, DofCtrl>();
    types.Add<SceneGlobalSetting, WeatherArea, WeatherAreaUpdate, XblockSound, XblockSoundReverb>();

    types.Add<PostEffectBloom, PostEffectAlphaBloom, PostEffectObjBloom, PostEffectBlendLayer>();
    types.Add<PostEffectAmbientOcclusion, PostEffectDepthField, PostEffectBlur>();
    types.Add<PostEffectFogAdvance, PostEffectSunShaft, PostEffectAutoExposure>();
    types.Add<PostEffectColorBalance, PostEffectLutColorGrade, PostEffectGamma, PostEffectGreyScale>();
    types.Add<PostEffectRadialBlurSimple, PostEffectScreenPixelAnime, PostEffectScreenMirror>();
    types.Add<PostEffectScreenGhost, PostEffectDetailAnime, ScreenShotSender, ScreenShotCtrl>();
    types.Add<RadialBlurSimple, ScreenPixelAnime, ScreenMirror, ScreenDetailAnime>();

    types.Add<FixRenderQueue, FixRenderQueueAllChildren, ChangeRenderQueue>();
    types.Add<AbsoluteSortQueue, AbsoluteSortQueueAllChildren, SkinCollider>();
    types.Add<DebugPosteffect, Switchblend, SwtichGo>();

    using ModifyAction::BaseModifyAction;
    types.Add<ModifyAction::ModifyAnimatorState, ModifyAction::ModifyMaterial>();
    types.Add<ModifyAction::ModelCheckerConfig, ModifyAction::ModelChecker>();
    Engine::AssetTable::Current().SetLoader<BaseModifyAction>(BaseModifyAction::Load);
}

}  // namespace Tavro::TechArt
