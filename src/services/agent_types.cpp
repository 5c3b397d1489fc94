/*
 * Registers the emoji configuration, the helpers for entering rooms and the scenario switcher with
 * the type registry, all in one call.
 */
#include "services/agent_types.h"

#include "engine/core/type_registry.h"
#include "services/chat/emoji_config.h"
#include "services/room_entries.h"
#include "services/story/scenario_system.h"

namespace Tavro::Gameplay::Halvane {

void RegisterAgentTypes(Engine::TypeRegistry& types) {
    types.Add<EmojiConfig, EnterBroadcastRoomHelper, EnterMatchRoomHelper, EnterTVRoomHelper, ScenarioStateSwitcher>();
}

}  // namespace Tavro::Gameplay::Halvane
