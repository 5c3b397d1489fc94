/*
 * Holds an object in a shared pointer that calls destroy when the last copy goes.
 */
#include "foundation/callable.h"

namespace Tavro::Foundation {

std::shared_ptr<void> OwnErased(void* object, void (*destroy)(void*)) { return {object, destroy}; }

}  // namespace Tavro::Foundation
