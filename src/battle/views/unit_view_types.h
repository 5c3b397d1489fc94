#pragma once

namespace Tavro::Engine {
class TypeRegistry;
}

namespace Tavro::Gameplay::Halvane {

/// The units' views, with their models, bars, settings and state behaviours.
void RegisterUnitViewTypes(Engine::TypeRegistry& types);

}  // namespace Tavro::Gameplay::Halvane
