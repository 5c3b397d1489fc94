#pragma once

#include "engine/core/type_registry.h"

namespace Tavro::Gameplay::Halvane {

void RegisterGuildTypes(Engine::TypeRegistry& types);

}  // namespace Tavro::Gameplay::Halvane
