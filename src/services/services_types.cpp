/*
 * Passes the type registry on to the login types first, then to the agent types.
 */
#include "services/services_types.h"

#include "engine/core/type_registry.h"
#include "services/agent_types.h"
#include "services/login/login_types.h"

namespace Tavro {

void RegisterServicesTypes(Engine::TypeRegistry& types) {
    RegisterLoginTypes(types);
    Gameplay::Halvane::RegisterAgentTypes(types);
}

}  // namespace Tavro
