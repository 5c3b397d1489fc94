/*
 * Adds the quest slot, its red dot and the quest list to the type registry handed in.
 */
#include "engine/core/type_registry.h"
#include "screens/quests/quest_list.h"
#include "screens/quests/quest_slot.h"

namespace Tavro::Gameplay::Halvane {

void RegisterQuestTypes(Engine::TypeRegistry& types) { types.Add<UIQuestListItem, UIQuestRedDot, UIQuestList>(); }

}  // namespace Tavro::Gameplay::Halvane
