#pragma once

#include "devserver/services/game_service.h"

namespace Tavro::DevServer {

class Arena;
class EntryService;
class ObserverService;
class ReplayService;

/// The texts of the developer console. A release refuses them all.
class ConsoleService final : public GameService {
public:
    ConsoleService(World& world, Arena& arena, EntryService& entry, ObserverService& observers, ReplayService& replays);

    /// Runs one line for the player, and tells what came of it; nothing for a line that needs no answer.
    std::string Run(const Request& request, const std::string& line);
    void OnLeft(int64_t playerId) override { _dumps.erase(playerId); }

private:
    Answer OnText(const Request& request);

    using Words = std::vector<std::string>;

    /// The server's dump of a battle, and how much of it the client's has matched.
    struct Dump {
        std::string Expected;
        size_t Matched = 0;
        bool Differs = false;
    };

    std::string Give(const Request& request, const Words& words);
    std::string UnitDeploy(const Request& request, const Words& words);
    std::string DumpReplay(const Request& request, const Words& words);
    std::string CompareDump(const Request& request, const std::string& command, std::string_view piece);

    Arena& _arena;
    EntryService& _entry;
    ObserverService& _observers;
    ReplayService& _replays;
    std::map<int64_t, Dump> _dumps;  // by player
};

}  // namespace Tavro::DevServer
