/*
 * Declares the service that looks after a player's general record and takes in finished battles.
 * Requests come through private handlers bound in the constructor; battle reports come through the
 * overridden OnBattleEnded.
 */
#pragma once

#include "devserver/services/game_service.h"
#include "simulation/catalogue/catalogue_enums.h"

namespace Tavro::DevServer {

class ConsoleService;

/// The player's own record: name, free rewards, sign-in, tutorial and story, and what battles bring.
class ProgressService final : public GameService {
public:
    ProgressService(World& world, ConsoleService& console);

    void OnBattleEnded(const BattleReport& report) override;

private:
    Answer Retrieve(const Request& request);
    Answer RetrieveWinCount(const Request& request);
    Answer ChangeName(const Request& request);
    Answer RetrieveVoucher(const Request& request);
    Answer RetrieveServerTime(const Request& request);
    Answer GetAccountPriority(const Request& request);
    Answer QueryPlayer(const Request& request);
    Answer GetDailyReward(const Request& request);
    Answer GetGridReward(const Request& request);
    Answer GetNewbieReward(const Request& request);
    Answer SetTutorialProgress(const Request& request);
    Answer PassScenarioLevel(const Request& request);
    Answer GetScenarioLevelReward(const Request& request);
    Answer SetMemberBound(const Request& request);
    Answer GetSeasonReward(const Request& request);
    Answer RunLoginCommands(const Request& request);

    // The shared last step of the daily, grid and newbie rewards; their cooldowns and counters are
    // the callers' task.
    Answer GiveEventReward(Player& player, int32_t rankStage, HV::HVEventRewardType event, int32_t step);

    // Held by reference, so the console service must live at least as long as this one.
    ConsoleService& _console;
};

}  // namespace Tavro::DevServer
