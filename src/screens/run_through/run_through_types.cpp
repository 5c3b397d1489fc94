#include "engine/core/type_registry.h"
#include "screens/run_through/integration_test_scheduler.h"

namespace Tavro::Gameplay::Halvane {

void RegisterRunThroughTypes(Engine::TypeRegistry& types) {
    types.Add<UIButtonTest, IntegrationTestPause, IntegrationTestHandler, IntegrationTestScheduler>();
}

}  // namespace Tavro::Gameplay::Halvane
