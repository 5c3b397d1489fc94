/*
 * Adds the component and data types of the battle's effects and symbols to the registry that the
 * caller passes in. It creates and loads nothing itself.
 */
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
    // The records come from two namespaces: those for packs, motions and beams from EffectSystem,
    // those for entities and skills from this one. A new type of record needs its header above and
    // its place in this list.
    types.Add<EffectSystem::EffectsConfig, EffectSystem::FXMotionData, EffectSystem::FXLinkData, EntityEffectData,
              SkillEffectData, SkillHitEffectData, BattleCameraHelper>();

    types.Add<StateAudioTrigger, StateEffectTrigger, StateEffectViewerTrigger>();

    types.Add<SymbolMarkerLoader, SymbolMarker, SymbolModelController, SymbolStatusController, SymbolEffectController,
              SymbolInfoData>();

    types.Add<Core::EffectSystem::FXPackViewer, HVEffectViewer, GUIctrl, TechArt::CombinedMeshTool>();
}

}  // namespace Tavro::Gameplay::Halvane
