/*
 * Makes the win count, player info and head icon components known to the engine's type registry in
 * a single call.
 */
#include "engine/core/type_registry.h"
#include "screens/profile/head_icon_viewer.h"
#include "screens/profile/player_info.h"

namespace Tavro::Gameplay::Halvane {

void RegisterProfileTypes(Engine::TypeRegistry& types) {
    types.Add<UIWinCountUnit, UIPlayerInfoHelper, PlayerInfo::UIHeadIcon, PlayerInfo::UIHeadIconGroup,
              PlayerInfo::UIHeadIconViewer>();
}

}  // namespace Tavro::Gameplay::Halvane
