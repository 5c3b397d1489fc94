#include "screens/screens_types.h"

#include "engine/core/type_registry.h"

namespace Tavro {

void RegisterScreensTypes([[maybe_unused]] Engine::TypeRegistry& types) {
    // A line for each feature.
}

}  // namespace Tavro
