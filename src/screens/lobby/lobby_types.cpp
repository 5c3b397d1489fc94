#include "engine/core/type_registry.h"
#include "screens/lobby/entry_checks.h"
#include "screens/lobby/home_panel.h"
#include "screens/lobby/list_wait.h"
#include "screens/lobby/lobby_loader_helper.h"
#include "screens/lobby/lobby_menu.h"
#include "screens/lobby/lobby_reminders.h"
#include "screens/lobby/lobby_scroll_view.h"
#include "screens/lobby/waiting_blocker.h"
#include "screens/title_bar/rank_icons.h"
#include "screens/title_bar/title_bar.h"

namespace Tavro::Gameplay::Halvane {

void RegisterLobbyTypes(Engine::TypeRegistry& types) {
    types.Add<LobbyLoaderHelper>();
    types.Add<UILobbyEnterSequence>();
    types.Add<UIAnnounceChecker>();
    types.Add<UIWeeklyLoginChecker>();
    types.Add<UILobbyScrollView>();
    types.Add<UILobbyScrollTarget>();
    types.Add<LobbyScrollLock>();
    types.Add<UILobbyMenu>();
    types.Add<UILobbyMailCount>();
    types.Add<UILobbyHelper>();
    types.Add<UILobbyEnterHelper>();
    types.Add<WaitingBlocker>();
    types.Add<ListWait>();
    types.Add<UITitleHelper>();
    types.Add<UIOwnRank>();
}

}  // namespace Tavro::Gameplay::Halvane
