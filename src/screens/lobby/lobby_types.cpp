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
    types.Add<LobbyLoaderHelper, UILobbyEnterSequence, UIAnnounceChecker, UIWeeklyLoginChecker, UILobbyScrollView,
              UILobbyScrollTarget, LobbyScrollLock, UILobbyMenu, UILobbyMailCount, UILobbyHelper, UILobbyEnterHelper,
              WaitingBlocker, ListWait, UITitleHelper, UIOwnRank>();
}

}  // namespace Tavro::Gameplay::Halvane
