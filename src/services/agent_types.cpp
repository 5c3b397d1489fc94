#include "services/agent_types.h"

#include "engine/core/type_registry.h"
#include "services/chat/emoji_config.h"
#include "services/room_entries.h"
#include "services/story/scenario_system.h"

namespace Tavro::Gameplay::Halvane {

void RegisterAgentTypes(Engine::TypeRegistry& types) {
    types.Add<EmojiConfig>();
    types.Add<EnterBroadcastRoomHelper>();
    types.Add<EnterMatchRoomHelper>();
    types.Add<EnterTVRoomHelper>();
    types.Add<ScenarioStateSwitcher>();
}

}  // namespace Tavro::Gameplay::Halvane
