#pragma once

#include "devserver/services/game_service.h"
#include "devserver/world/allowance.h"

namespace Tavro::DevServer {

/// Guilds: founding, joining, privileges and the reward of their event.
class GuildService final : public GameService {
public:
    explicit GuildService(World& world);

    /// Computer presidents accept applications after a while.
    void Update() override;
    void OnBattleEnded(const BattleReport& report) override;

private:
    Answer Create(const Request& request);
    Answer Join(const Request& request);
    Answer Quit(const Request& request);
    Answer Search(const Request& request);
    Answer GetData(const Request& request);
    Answer GetList(const Request& request);
    Answer SetPrivilege(const Request& request);
    Answer KickMember(const Request& request);
    Answer SetConfig(const Request& request);
    Answer GetReward(const Request& request);

    HV::HVGuildInfoData InfoOf(int64_t guildId);
    HV::WireArray<HV::HVGuildInfoData> InfosOf(const std::vector<int64_t>& guildIds);
    bool IsFull(int64_t guildId);
    /// False when that player hasn't applied there.
    bool TakeApplication(int64_t guildId, int64_t playerId);

    /// Who can't join often can't leave often either.
    Allowance _joins{5, std::chrono::minutes(1)};
};

}  // namespace Tavro::DevServer
