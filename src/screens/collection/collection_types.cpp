#include "screens/collection/collection_types.h"

#include "engine/core/type_registry.h"
#include "screens/collection/filter_helper.h"

namespace Tavro {

void RegisterCollectionTypes(Engine::TypeRegistry& types) { types.Add<Gameplay::Halvane::UIFilterHelper>(); }

}  // namespace Tavro
