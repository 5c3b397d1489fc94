#include "engine/core/component.h"
#include "engine/core/scene_object.h"
#include "engine/core/type_registry.h"
#include "engine/register_types.h"

namespace Tavro::Engine {

void RegisterCoreTypes(TypeRegistry& types) { types.Add<SceneObject, Component>(); }

}  // namespace Tavro::Engine
