/*
 * Adds the types behind the units' views to a type registry, in one call and in groups: settings,
 * models, motion, units, state behaviours and status displays. The same registry then goes on to
 * the battle effects, which add their own types.
 */
#include "battle/views/unit_view_types.h"

#include "battle/views/acts/act_controller.h"
#include "battle/views/acts/act_setting.h"
#include "battle/views/effects/effect_types.h"
#include "battle/views/models/model_adapter.h"
#include "battle/views/models/model_group_controller.h"
#include "battle/views/models/model_settings.h"
#include "battle/views/models/motion_controller.h"
#include "battle/views/motion/move_controller.h"
#include "battle/views/motion/scale_controller.h"
#include "battle/views/motion/shake_controller.h"
#include "battle/views/settings/buff_effect_data.h"
#include "battle/views/settings/curve_setting.h"
#include "battle/views/status/side_base.h"
#include "battle/views/status/status_bar.h"
#include "battle/views/status/status_controller.h"
#include "battle/views/triggers/state_event_sender.h"
#include "battle/views/triggers/unit_state_events.h"
#include "battle/views/units/monster_unit.h"
#include "battle/views/units/spell_unit.h"
#include "battle/views/units/totem_unit.h"
#include "engine/core/type_registry.h"

namespace Tavro::Gameplay::Halvane {

void RegisterUnitViewTypes(Engine::TypeRegistry& types) {
    types.Add<ArtSetting, CurveSetting, ActSetting, BuffEffectData>();

    types.Add<ModelController, ModelGroupController, ModelAdapter, MultiModelSetting, UnitSetting, EntityAngleHelper,
              MotionController>();

    types.Add<MoveController, ScaleController, ShakeController>();

    types.Add<ActController, MonsterUnit, TotemUnit, SpellUnit>();

    // UnitEndStateEvent is left out because it is only a base with a protected constructor. Its
    // Describe is a template, so that each of its two children is described under its own type.
    types.Add<UnitDeathStateEvent, UnitTimeOutStateEvent, StateComboTrigger, StateEventTrigger, StateEventSender>();

    types.Add<SideBase, StatusController, UI::UIStatusBarHelper, UI::UIStatusHPBar>();

    // The effects keep their own list; a new effect type belongs there.
    RegisterBattleEffectTypes(types);
}

}  // namespace Tavro::Gameplay::Halvane
