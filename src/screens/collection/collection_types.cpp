/*
 * Adds the collection's filter panel and card list to the type registry in one call.
 */
#include "engine/core/type_registry.h"
#include "screens/collection/card_list.h"
#include "screens/collection/filter_helper.h"

namespace Tavro::Gameplay::Halvane {

void RegisterCollectionTypes(Engine::TypeRegistry& types) { types.Add<UIFilterHelper, UICardListHelper>(); }

}  // namespace Tavro::Gameplay::Halvane
