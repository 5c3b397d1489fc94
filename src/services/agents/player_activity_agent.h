#pragma once

#include <vector>

#include "records/presence_records.h"
#include "services/game_agent.h"

namespace Tavro::Gameplay::Halvane {

/// The presence of other players, in one cache for all screens. A screen counts itself in for the players that it
/// shows, and out again when it closes; what nobody counts for can then be dropped.
class HVPlayerActivityAgent : public GameAgent<HVPlayerActivityAgent> {
public:
    struct Entry {
        HVPlayerActivityData Player;
        int32_t References = 0;
    };

    HVPlayerActivityAgent();

    /// Asks for those who are not in the cache; with `imminent` for all. A new player has one reference: the asker's.
    void SendReqPlayerSearch(const std::vector<int64_t>& playerIds, bool imminent);
    void OnClientCommand(const ConsoleWords& words);

    void ModifyReference(const std::vector<int64_t>& playerIds, bool isAdded);
    /// Drops the players without a reference.
    void CheckPlayerActivityReference();
    /// Ends the wait. False for a refusal of the search that was waited for.
    bool CheckWaitingData(HVPlayerActivityProxyAck ack);

    const std::vector<Entry>& QueriedPlayerActivityCache() const { return _queriedPlayer; }

    /// With a copy of the whole cache.
    Foundation::Event<const std::vector<Entry>&> OnRespQueryPlayerActivityCallback;

private:
    void ForgetPlayer() override;
    void OnRespPlayerSearch(const HVPlayerActivityRespSearchInfoData& answer);
    std::vector<Entry>::iterator Find(int64_t playerId);

    bool _isWaiting = false;
    std::vector<Entry> _queriedPlayer;
};

}  // namespace Tavro::Gameplay::Halvane
