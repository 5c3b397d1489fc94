#pragma once

namespace Tavro::Engine {
class TypeRegistry;
}

namespace Tavro::Gameplay::Halvane {

/// The battle's effects with their records, triggers and viewers, and the players' symbols.
void RegisterBattleEffectTypes(Engine::TypeRegistry& types);

}  // namespace Tavro::Gameplay::Halvane
