#include "battle/session/battle_console.h"

#include "battle/session/battle_agent.h"
#include "battle/session/observer_agent.h"
#include "battle/session/replay_agent.h"
#include "services/console/command_router.h"
#include "services/console/console_line.h"

namespace Tavro::Gameplay::Halvane {

void RouteBattleCommands() {
    const auto setNeedDump = [](const ConsoleWords& words) {
        ConsoleLine(words, /*commandAt=*/0).On("SetNeedDump", [](bool on) {
            HVBattleAgent::Instance().IsBattlefiledNeedDump = on;
        });
    };
    HVSimpleCmdAgent::Battle() = {
        .ByFirstWord = {{"HVBattle", &RouteTo<HVBattleAgent>},
                        {"HVReplay", &RouteTo<HVReplayAgent>},
                        {"HVObserver", &RouteTo<HVObserverAgent>},
                        {"SetNeedDump", setNeedDump}},
        .Arcade = [](const ConsoleWords& words) { HVBattleAgent::Instance().OnArcadeCommand(words); },
        // The mode outlasts its battle; the console must reach the server again afterwards.
        .IsArcadeMode =
            [] {
                const auto& agent = HVBattleAgent::Instance();
                return agent.Mode == GameplayMode::Arcade && agent.IsFighterInfoReady;
            }};
}

}  // namespace Tavro::Gameplay::Halvane
