#include "engine/core/type_registry.h"
#include "screens/ranks/rank_intro.h"
#include "screens/ranks/rank_up_checker.h"
#include "screens/ranks/rank_up_show.h"

namespace Tavro::Gameplay::Halvane {

void RegisterRankTypes(Engine::TypeRegistry& types) {
    types.Add<UIRankInfoUnit>();
    types.Add<UIRankInfoGroup>();
    types.Add<UIRankIntroHelper>();
    types.Add<UIRankUpChecker>();
    types.Add<UIRankUpHelper>();
}

}  // namespace Tavro::Gameplay::Halvane
