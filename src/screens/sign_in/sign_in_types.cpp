/*
 * Enters the stamp, the day's tile and the weekly dialog in the engine's type registry.
 */
#include "engine/core/type_registry.h"
#include "screens/sign_in/sign_in_day.h"
#include "screens/sign_in/weekly_login.h"

namespace Tavro::Gameplay::Halvane {

void RegisterSignInTypes(Engine::TypeRegistry& types) { types.Add<UISignIcon, UIWeeklyLoginElement, UIWeeklyLogin>(); }

}  // namespace Tavro::Gameplay::Halvane
