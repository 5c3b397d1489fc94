#pragma once

namespace Tavro::Engine {
class TypeRegistry;
}

namespace Tavro::Gameplay::Halvane {

/// The components and configuration that stand beside the agents.
void RegisterAgentTypes(Engine::TypeRegistry& types);

}  // namespace Tavro::Gameplay::Halvane
