#pragma once

#include "engine/core/component.h"

namespace Tavro::Art {

/// The base of what gives a model its fake shadow, on the model's root. Whoever shows the model switches the shadow by
/// enabling the component.
class ModelShadow : public Engine::Component {};

}  // namespace Tavro::Art
