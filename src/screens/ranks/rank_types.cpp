/*
 * Adds the rank list, its entries and group, and the rank-up checker and show to the type
 * registry.
 */
#include "engine/core/type_registry.h"
#include "screens/ranks/rank_intro.h"
#include "screens/ranks/rank_up_checker.h"
#include "screens/ranks/rank_up_show.h"

namespace Tavro::Gameplay::Halvane {

void RegisterRankTypes(Engine::TypeRegistry& types) {
    types.Add<UIRankInfoUnit, UIRankInfoGroup, UIRankIntroHelper, UIRankUpChecker, UIRankUpHelper>();
}

}  // namespace Tavro::Gameplay::Halvane
