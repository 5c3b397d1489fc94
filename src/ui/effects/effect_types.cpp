/*
 * Adds the parallax component and the text gradient to the type registry that the caller passes.
 */
#include "engine/core/type_registry.h"
#include "ui/effects/gyro_parallax_helper.h"
#include "ui/effects/text_gradient.h"
#include "ui/ui_feature_types.h"

namespace Tavro::Gameplay::Core::UI {

void RegisterEffectTypes(Engine::TypeRegistry& types) { types.Add<GyroParallaxHelper, TextGradient>(); }

}  // namespace Tavro::Gameplay::Core::UI
