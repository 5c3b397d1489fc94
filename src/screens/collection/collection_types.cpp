#include "screens/collection/collection_types.h"

#include "engine/core/type_registry.h"
#include "screens/collection/card_list.h"
#include "screens/collection/filter_helper.h"

namespace Tavro {

void RegisterCollectionTypes(Engine::TypeRegistry& types) {
    types.Add<Gameplay::Halvane::UIFilterHelper>();
    types.Add<Gameplay::Halvane::UICardListHelper>();
}

}  // namespace Tavro
