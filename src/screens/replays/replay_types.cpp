#include "engine/core/type_registry.h"
#include "screens/replays/observing.h"
#include "screens/replays/replay_screen.h"

namespace Tavro::Gameplay::Halvane {

void RegisterReplayTypes(Engine::TypeRegistry& types) {
    types.Add<UIReplaySide>();
    types.Add<UIReplayUnit>();
    types.Add<UIReplayGroup>();
    types.Add<UIReplayInfoHelper>();
    types.Add<UIReplayHelper>();
    types.Add<UIReplaySearch>();
    types.Add<UIReplayGuildUnit>();
    types.Add<UIReplayGuildGroup>();
}

}  // namespace Tavro::Gameplay::Halvane
