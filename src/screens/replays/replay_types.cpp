/*
 * Puts the components of the replay and observing screens into the engine's type registry, all in
 * a single call.
 */
#include "engine/core/type_registry.h"
#include "screens/replays/observing.h"
#include "screens/replays/replay_screen.h"

namespace Tavro::Gameplay::Halvane {

void RegisterReplayTypes(Engine::TypeRegistry& types) {
    types.Add<UIReplaySide, UIReplayUnit, UIReplayGroup, UIReplayInfoHelper, UIReplayHelper, UIReplaySearch,
              UIReplayGuildUnit, UIReplayGuildGroup>();
}

}  // namespace Tavro::Gameplay::Halvane
