#include "engine/core/type_registry.h"
#include "screens/profile/head_icon_viewer.h"
#include "screens/profile/player_info.h"

namespace Tavro::Gameplay::Halvane {

void RegisterProfileTypes(Engine::TypeRegistry& types) {
    types.Add<UIWinCountUnit>();
    types.Add<UIPlayerInfoHelper>();
    types.Add<PlayerInfo::UIHeadIcon>();
    types.Add<PlayerInfo::UIHeadIconGroup>();
    types.Add<PlayerInfo::UIHeadIconViewer>();
}

}  // namespace Tavro::Gameplay::Halvane
