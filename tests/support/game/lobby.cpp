/*
 * Brings the running game to the lobby and turns its pages, each step waiting on the state the
 * next one needs.
 */
#include "support/game/lobby.h"

#include "flow/machine/game_flow.h"
#include "screens/lobby/lobby_menu.h"
#include "screens/lobby/lobby_scroll_view.h"
#include "services/agents/card_agent.h"
#include "services/agents/misc_data_agent.h"

namespace Tavro {

using namespace Gameplay::Halvane;

// A scene that has settled may still lack its data, so both agents are awaited too.
bool EnterLobby(WholeGame& game, const std::string& playerName) {
    if (!GameFlow::Controller() && !game.StartAs(playerName)) return false;
    const auto hasData = [] { return HVCardAgent::Instance().IsReady() && HVMiscDataAgent::Instance().MiscInfoData(); };
    return game.RunUntilSettled("Lobby") && game.RunUntil(hasData);
}

// Login is awaited first, so that the lobby being left doesn't count as the one returned to.
bool ReturnToLobby(WholeGame& game) { return game.RunUntilState("Login") && EnterLobby(game); }

bool OpenLobbyPage(WholeGame& game, LobbyPage page) {
    // In the order of LobbyPage: the index picks the entry to tap and is compared with the view's
    // page.
    constexpr const char* entries[] = {"MenuHome", "MenuDecks", "MenuCards", "MenuGuild", "MenuShop"};
    const int index = static_cast<int>(page);
    const auto isAtRest = [&] {
        const auto* view = game.Game.Scenes.FindFirst<UILobbyScrollView>();
        const auto* menu = game.Game.Scenes.FindFirst<UILobbyMenu>();
        return view && menu && !view->IsCameraMoving() && !menu->IsMoving();
    };
    return game.RunUntil(isAtRest) && game.Tap(entries[index]) && game.RunUntil([&] {
        return isAtRest() && game.Game.Scenes.FindFirst<UILobbyScrollView>()->CurrentPage() == index;
    });
}

}  // namespace Tavro
