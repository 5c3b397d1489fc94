#include "engine/core/type_registry.h"
#include "screens/sign_in/sign_in_day.h"
#include "screens/sign_in/weekly_login.h"

namespace Tavro::Gameplay::Halvane {

void RegisterSignInTypes(Engine::TypeRegistry& types) {
    types.Add<UISignIcon>();
    types.Add<UIWeeklyLoginElement>();
    types.Add<UIWeeklyLogin>();
}

}  // namespace Tavro::Gameplay::Halvane
