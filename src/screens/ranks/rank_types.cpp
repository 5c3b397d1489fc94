#include "screens/ranks/rank_types.h"

#include "engine/core/type_registry.h"
#include "screens/ranks/rank_intro.h"

namespace Tavro::Gameplay::Halvane {

void RegisterRankTypes(Engine::TypeRegistry& types) {
    types.Add<UIRankInfoUnit>();
    types.Add<UIRankInfoGroup>();
    types.Add<UIRankIntroHelper>();
}

}  // namespace Tavro::Gameplay::Halvane
