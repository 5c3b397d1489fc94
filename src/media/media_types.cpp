#include "media/media_types.h"

#include "engine/core/type_registry.h"

namespace Tavro {

void RegisterMediaTypes([[maybe_unused]] Engine::TypeRegistry& types) {
    // A line for each feature.
}

}  // namespace Tavro
