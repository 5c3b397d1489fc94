#pragma once

namespace Tavro::Engine {
class TypeRegistry;
}

namespace Tavro::Gameplay::Halvane {

/// The battlefield: its territory, cameras, light and deploy markers.
void RegisterFieldTypes(Engine::TypeRegistry& types);

}  // namespace Tavro::Gameplay::Halvane
