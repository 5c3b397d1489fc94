/*
 * Adds the parallax component and the text gradient to the type registry that the caller passes,
 * one call each.
 */
#include "engine/core/type_registry.h"
#include "ui/framework/effects/gyro_parallax_helper.h"
#include "ui/framework/effects/text_gradient.h"
#include "ui/framework/ui_feature_types.h"

namespace Tavro::Gameplay::Core::UI {

void RegisterEffectTypes(Engine::TypeRegistry& types) {
    types.Add<GyroParallaxHelper>();
    types.Add<TextGradient>();
}

}  // namespace Tavro::Gameplay::Core::UI
