#include "battle/session/battle_types.h"

#include "battle/screens/battle_screen_types.h"
#include "battle/screens/cards/card_widget_types.h"
#include "battle/session/session_types.h"
#include "battle/views/field/field_types.h"
#include "battle/views/unit_view_types.h"
#include "engine/core/type_registry.h"

namespace Tavro {

void RegisterBattleTypes(Engine::TypeRegistry& types) {
    Gameplay::Halvane::RegisterSessionTypes(types);
    Gameplay::Halvane::RegisterBattleScreenTypes(types);
    Gameplay::Halvane::RegisterFieldTypes(types);
    Gameplay::Halvane::RegisterUnitViewTypes(types);
    Gameplay::Halvane::RegisterCardWidgetTypes(types);
}

}  // namespace Tavro
