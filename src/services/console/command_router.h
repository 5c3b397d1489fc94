#pragma once

#include <functional>
#include <map>
#include <string>

#include "services/agents/simple_cmd_agent.h"
#include "services/game_agent.h"

namespace Tavro::Gameplay::Halvane {

/// The route to an agent's own console words.
template <class Agent>
void RouteTo(const ConsoleWords& words) {
    Agent::Instance().OnClientCommand(words);
}

/// Holds the agent that carries the developer console's texts, and routes those meant for the client by their first
/// word.
class HVSimpleCmdAgent {
public:
    /// Makes the agent of a new session, in place of the last one's.
    static void Init();
    /// Null before the first session.
    static Core::Utility::SimpleCmdAgent* Instance();
    /// Through the Instance; without one the text is lost.
    static void Send(std::string text);

    static bool CheckIsArcadeMode();
    static bool OnClientCommand(const std::string& text);

    /// What the battle, which stands above the services, adds to the router when the game starts.
    struct BattleRoutes {
        using Route = std::function<void(const ConsoleWords&)>;

        std::map<std::string, Route, std::less<>> ByFirstWord;
        /// Takes what nobody else knows.
        Route Arcade;
        std::function<bool()> IsArcadeMode;
    };
    static BattleRoutes& Battle();
};

}  // namespace Tavro::Gameplay::Halvane
