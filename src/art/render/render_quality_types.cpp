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

namespace {

template <class... T>
void AddEach(Engine::TypeRegistry& types) {
    (types.Add<T>(), ...);
}

}  // namespace

void RegisterRenderQualityTypes(Engine::TypeRegistry& types) {
    AddEach<QualityConfig, RenderData, ArtSceneManager, StartWithCamera, MixGlobalAdjustManager, MixGlobalAdjustSender>(
        types);
    AddEach<ArtModelCtrl, ShadowCtrl, ShadowPlane, GroundShadow, TeamColorPack, TeamColorCtrl>(types);
    AddEach<SunPointSetup, ProbeLightManager, SceneGlowTime, SetFogRange, DofCtrl>(types);
    AddEach<SceneGlobalSetting, WeatherArea, WeatherAreaUpdate, XblockSound, XblockSoundReverb>(types);

    AddEach<PostEffectBloom, PostEffectAlphaBloom, PostEffectObjBloom, PostEffectBlendLayer>(types);
    AddEach<PostEffectAmbientOcclusion, PostEffectDepthField, PostEffectBlur>(types);
    AddEach<PostEffectFogAdvance, PostEffectSunShaft, PostEffectAutoExposure>(types);
    AddEach<PostEffectColorBalance, PostEffectLutColorGrade, PostEffectGamma, PostEffectGreyScale>(types);
    AddEach<PostEffectRadialBlurSimple, PostEffectScreenPixelAnime, PostEffectScreenMirror>(types);
    AddEach<PostEffectScreenGhost, PostEffectDetailAnime, ScreenShotSender, ScreenShotCtrl>(types);
    AddEach<RadialBlurSimple, ScreenPixelAnime, ScreenMirror, ScreenDetailAnime>(types);

    AddEach<FixRenderQueue, FixRenderQueueAllChildren, ChangeRenderQueue>(types);
    AddEach<AbsoluteSortQueue, AbsoluteSortQueueAllChildren, SkinCollider>(types);
    AddEach<DebugPosteffect, Switchblend, SwtichGo>(types);

    using ModifyAction::BaseModifyAction;
    AddEach<ModifyAction::ModifyAnimatorState, ModifyAction::ModifyMaterial>(types);
    AddEach<ModifyAction::ModelCheckerConfig, ModifyAction::ModelChecker>(types);
    Engine::AssetTable::Current().SetLoader<BaseModifyAction>(BaseModifyAction::Load);
}

}  // namespace Tavro::TechArt
