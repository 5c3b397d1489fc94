#include "screens/screens_types.h"

#include "screens/console/console_types.h"

namespace Tavro {

void RegisterScreensTypes(Engine::TypeRegistry& types) {
    // A line for each feature.
    Gameplay::Halvane::RegisterConsoleTypes(types);
}

}  // namespace Tavro
