#include "battle/views/models/model_settings.h"

#include "engine/animation/animator.h"
#include "engine/core/type_registry.h"

namespace Tavro::Gameplay::Halvane {

void MultiModelSetting::Setting::Describe(Engine::Type<Setting>& type) {
    type.Required("Model", &Setting::Model).Field("CanRotate", &Setting::CanRotate);
    type.Field("FilterStates", &Setting::FilterStates);
}

void MultiModelSetting::Describe(Engine::Type<MultiModelSetting>& type) {
    type.Field("Settings", &MultiModelSetting::Settings).Field("EffectTrigger", &MultiModelSetting::EffectTrigger);
}

void UnitSetting::Describe(Engine::Type<UnitSetting>& type) { type.Field("_canRotate", &UnitSetting::_canRotate); }

void EntityAngleHelper::Describe(Engine::Type<EntityAngleHelper>& type) {
    type.Field("Angle", &EntityAngleHelper::Angle);
}

}  // namespace Tavro::Gameplay::Halvane
