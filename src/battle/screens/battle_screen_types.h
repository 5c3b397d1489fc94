/*
 * Declares the battle screens' type registration, needing just a forward-declared registry.
 */
#pragma once

namespace Tavro::Engine {
class TypeRegistry;
}

namespace Tavro::Gameplay::Halvane {

void RegisterBattleScreenTypes(Engine::TypeRegistry& types);

}  // namespace Tavro::Gameplay::Halvane
