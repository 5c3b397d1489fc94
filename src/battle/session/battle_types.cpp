#include "battle/session/battle_types.h"

#include "battle/session/session_types.h"
#include "engine/core/type_registry.h"

namespace Tavro {

void RegisterBattleTypes(Engine::TypeRegistry& types) { Gameplay::Halvane::RegisterSessionTypes(types); }

}  // namespace Tavro
