#pragma once

#include "devserver/services/game_service.h"
#include "records/replay_records.h"

namespace Tavro::DevServer {

/// Keeps finished battles, and lists a player's own and the best of all.
class ReplayService final : public GameService {
public:
    explicit ReplayService(World& world);

    std::optional<HV::HVReplayInfoData> Find(int64_t replayId);
    /// Lets computer players fight while there is little to recommend: in a new world, and after a change of the
    /// tables.
    void StageShowBattles();
    void OnBattleEnded(const BattleReport& report) override;

private:
    Answer RetrieveOwn(const Request& request);
    Answer RetrieveRecommended(const Request& request);
    Answer GetOne(const Request& request);
};

}  // namespace Tavro::DevServer
