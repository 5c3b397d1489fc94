/*
 * Tells the type registry which members of the model settings it is to know: a part's Model goes
 * through Required, the others through Fields. Describe is a member of each class, so it can also
 * register the private _canRotate.
 */
#include "battle/views/models/model_settings.h"

#include "engine/animation/animator.h"
#include "engine/core/type_registry.h"

namespace Tavro::Gameplay::Halvane {

void MultiModelSetting::Setting::Describe(Engine::Type<Setting>& type) {
    type.Required(TAVRO_MEMBERS(Setting, Model));
    type.Fields(TAVRO_MEMBERS(Setting, CanRotate, FilterStates));
}

void MultiModelSetting::Describe(Engine::Type<MultiModelSetting>& type) {
    type.Fields(TAVRO_MEMBERS(MultiModelSetting, Settings, EffectTrigger));
}

void UnitSetting::Describe(Engine::Type<UnitSetting>& type) { type.Fields(TAVRO_MEMBERS(UnitSetting, _canRotate)); }

void EntityAngleHelper::Describe(Engine::Type<EntityAngleHelper>& type) {
    type.Fields(TAVRO_MEMBERS(EntityAngleHelper, Angle));
}

}  // namespace Tavro::Gameplay::Halvane
