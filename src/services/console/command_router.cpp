/*
 * Routes those lines of the developer console that are meant for the client. Init gives the
 * session's agent a hook that passes such a text to OnClientCommand, which splits it at spaces and
 * picks a route by the first word: the services' fixed table, then the battle's words, then the
 * battle's catch-all. The agent and the battle's routes share one state in the game's systems, but
 * Init replaces only the agent, so the routes outlast a session.
 */
#include "services/console/command_router.h"

#include "flow/config/web_config_loader.h"
#include "flow/tables/calendar_checker.h"
#include "foundation/text.h"
#include "framework/debug_logger.h"
#include "services/agents/billboard_agent.h"
#include "services/agents/card_agent.h"
#include "services/agents/head_icon_agent.h"
#include "services/agents/mail_agent.h"
#include "services/agents/match_agent.h"
#include "services/agents/misc_data_agent.h"
#include "services/agents/quest_agent.h"
#include "services/agents/shop_agents.h"
#include "services/console/console_line.h"
#include "services/session_owner.h"

namespace Tavro::Gameplay::Halvane {

namespace {

using Framework::DebugLogger;

struct RouterState {
    std::unique_ptr<Core::Utility::SimpleCmdAgent> Agent;
    HVSimpleCmdAgent::BattleRoutes Battle;

    static RouterState& Current() { return Engine::Game::Current().System<RouterState>(); }
};

void LogServerTime(const ConsoleWords&) {
    const auto& agent = HVMiscDataAgent::Instance();
    DebugLogger::Log("[SimpleCmdAgent.CheckClientCommand.ServerTime] ServerLocalTime = {0}", agent.ServerLocalTime());
    DebugLogger::Log("[SimpleCmdAgent.CheckClientCommand.ServerTime] ServerUtcTime = {0}", agent.ServerUtcTime());
    DebugLogger::Log("[SimpleCmdAgent.CheckClientCommand.ServerTime] GetLocalZoneTime = {0}",
                     agent.GetLocalZoneTime(Foundation::Clock::Current().Now()));
}

void LogReleaseSwitch(const ConsoleWords&) {
    DebugLogger::Log("[SimpleCmdAgent.CheckClientCommand.Test] {0}",
                     Core::WebConfigLoader::Instance().IsReleaseVersion());
}

void CheckRoutineRunning(const ConsoleWords& words) {
    // The command is itself the first word here, whereas an agent's command follows the service's
    // name. "CheckRoutineRunning 12 3" gives id 12 and subId 3; without the second number the line
    // is refused.
    ConsoleLine(words, /*commandAt=*/0).On("CheckRoutineRunning", [](int32_t id, int32_t subId) {
        const auto now = HVMiscDataAgent::Instance().ServerLocalTime();
        const auto isRunning = CalendarChecker::Checker().IsActivityRunning(id, subId, now);
        // When the checker has no result for this activity, an empty text is logged rather than a
        // false.
        DebugLogger::Log("[SimpleCmdAgent.CheckClientCommand.CheckRoutineRunning] {0}",
                         isRunning ? Foundation::TextOf(*isRunning) : "");
    });
}

const std::map<std::string, void (*)(const ConsoleWords&), std::less<>>& ServiceRoutes() {
    // The entry for "Sample" does nothing, yet it keeps a line with that word from reaching the
    // battle's routes.
    static const std::map<std::string, void (*)(const ConsoleWords&), std::less<>> routes{
        {"Sample", [](const ConsoleWords&) {}},
        {"HVMatch", &RouteTo<HVMatchAgent>},
        {"HVCard", &RouteTo<HVCardAgent>},
        {"HVMiscData", &RouteTo<HVMiscDataAgent>},
        {"HVShopCommon", &RouteTo<HVShopCommonAgent>},
        {"HVCurrencyShop", &RouteTo<HVCurrencyShopAgent>},
        {"HVBillboard", &RouteTo<HVBillboardAgent>},
        {"HVHeadIcon", &RouteTo<HVHeadIconAgent>},
        {"HVQuest", &RouteTo<HVQuestAgent>},
        {"Mail", &RouteTo<Mail::MailAgent>},
        {"ServerTime", &LogServerTime},
        {"Test", &LogReleaseSwitch},
        {"CheckRoutineRunning", &CheckRoutineRunning}};
    return routes;
}

}  // namespace

void HVSimpleCmdAgent::Init() {
    auto& agent = RouterState::Current().Agent;
    agent.reset();  // before the next one handles the same commands
    agent = std::make_unique<Core::Utility::SimpleCmdAgent>(Core::IGameServerConnection::GameServicePeer());
    // Both hooks belong to the agent just made, so each Init has to set them again.
    agent->IsArcadeMode = &CheckIsArcadeMode;
    agent->SendCommandToClient = [](const std::string& text) {
        return OnClientCommand(text) ? Framework::SendResult::SucceededSync : Framework::SendResult::Failed;
    };
}

// The state keeps ownership and the next Init destroys this agent, so the pointer must not be kept
// across sessions.
Core::Utility::SimpleCmdAgent* HVSimpleCmdAgent::Instance() { return RouterState::Current().Agent.get(); }

void HVSimpleCmdAgent::Send(std::string text) {
    if (auto* agent = Instance()) agent->SendStringInput(std::move(text));
}

HVSimpleCmdAgent::BattleRoutes& HVSimpleCmdAgent::Battle() { return RouterState::Current().Battle; }

// Calling an empty std::function would throw, so without a hook from the battle the answer is
// false.
bool HVSimpleCmdAgent::CheckIsArcadeMode() { return Battle().IsArcadeMode && Battle().IsArcadeMode(); }

bool HVSimpleCmdAgent::OnClientCommand(const std::string& text) {
    ConsoleWords words = Foundation::Split(text, ' ');
    // The lookups below read words[0], which must exist even if the split gives nothing.
    if (words.empty()) words.emplace_back();
    const auto& battle = Battle();
    // Services come first: a battle route registered under "Mail" would never be reached.
    if (const auto service = ServiceRoutes().find(words[0]); service != ServiceRoutes().end()) {
        service->second(words);
    } else if (const auto route = battle.ByFirstWord.find(words[0]); route != battle.ByFirstWord.end()) {
        route->second(words);
    } else if (battle.Arcade) {
        battle.Arcade(words);
    }
    // A word that no route knows counts as handled, too, so the agent is told SucceededSync.
    return true;
}

}  // namespace Tavro::Gameplay::Halvane
