#include "battle/views/effects/effect_types.h"

#include "battle/views/camera/battle_camera_helper.h"
#include "battle/views/effects/effects_factory.h"
#include "battle/views/effects/link_effects.h"
#include "battle/views/effects/motion_effects.h"
#include "battle/views/effects/skill_effect_data.h"
#include "battle/views/symbols/symbol_marker.h"
#include "battle/views/triggers/effect_triggers.h"
#include "battle/views/viewers/art_tools.h"
#include "battle/views/viewers/effect_viewer.h"
#include "engine/core/type_registry.h"

namespace Tavro::Gameplay::Halvane {

void RegisterBattleEffectTypes(Engine::TypeRegistry& types) {
    types.Add<EffectSystem::EffectsConfig>();
    types.Add<EffectSystem::FXMotionData>();
    types.Add<EffectSystem::FXLinkData>();
    types.Add<EntityEffectData>();
    types.Add<SkillEffectData>();
    types.Add<SkillHitEffectData>();
    types.Add<BattleCameraHelper>();

    types.Add<StateAudioTrigger>();
    types.Add<StateEffectTrigger>();
    types.Add<StateEffectViewerTrigger>();

    types.Add<SymbolMarkerLoader>();
    types.Add<SymbolMarker>();
    types.Add<SymbolModelController>();
    types.Add<SymbolStatusController>();
    types.Add<SymbolEffectController>();
    types.Add<SymbolInfoData>();

    types.Add<Core::EffectSystem::FXPackViewer>();
    types.Add<HVEffectViewer>();
    types.Add<GUIctrl>();
    types.Add<TechArt::CombinedMeshTool>();
}

}  // namespace Tavro::Gameplay::Halvane
