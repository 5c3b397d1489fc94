/*
 * Enters the console's components, from transcript lines to command generators, into the engine's
 * type registry with a single call.
 */
#include "engine/core/type_registry.h"
#include "screens/console/command_generators.h"
#include "screens/console/command_triggers.h"
#include "screens/console/ui_terminal.h"

namespace Tavro::Gameplay::Halvane {

void RegisterConsoleTypes(Engine::TypeRegistry& types) {
    types.Add<CommandLine, UITerminal, UICommandKeyHandler, WizardCommandTrigger, DeployUnitCommandTrigger,
              DeployUnitCommandGenerator, TestCommandGenerator>();
}

}  // namespace Tavro::Gameplay::Halvane
