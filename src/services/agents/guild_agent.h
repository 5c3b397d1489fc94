#pragma once

#include <optional>
#include <string>
#include <vector>

#include "foundation/clock.h"
#include "records/guild_records.h"
#include "services/game_agent.h"

namespace Tavro::Gameplay::Halvane {

/// Guilds: the list, the player's own, and the one that was looked up last. While a request waits, an answer that
/// reports a failure of the server itself changes nothing, and only OnServerFailure tells of it.
class HVGuildAgent : public GameAgent<HVGuildAgent> {
public:
    using Guild = std::optional<HVGuildInfoData>;
    /// For IdxGuildInfo, beside the places of the list.
    static constexpr int32_t OwnGuildIdx = -1, QueriedGuildIdx = -2;

    HVGuildAgent();

    void SendReqGuildCreate(std::string name, int32_t badge, int32_t scoreLimit, HVGuildValidateType validateType,
                            std::string announcement);
    /// False when it can't be sent.
    bool SendReqGuildJoin(int64_t guildId);
    bool SendReqGuildQuit(int64_t guildId);
    void SendReqGuildSearch(std::string pattern);
    void SendReqGuildGetData(int64_t guildId);
    void SendReqGetList();
    /// One step up or down from the privilege that the member has.
    void SendReqGuildPromote(int64_t playerId, HVGuildPrivilege privilege);
    void SendReqGuildDemote(int64_t playerId, HVGuildPrivilege privilege);
    void SendReqGuildExpell(int64_t playerId);
    bool SendReqGuildSetConfig(int32_t badge, int32_t scoreLimit, HVGuildValidateType validateType,
                               std::string announcement);
    void SendReqGuildGetReward();
    void OnClientCommand(const ConsoleWords& words);

    /// Raises OnGetList at once when a list is held and none is forced; else asks for one.
    void UpdateGuildList(bool force);
    /// A place beyond the list's end means the own guild.
    void SetQueryGuildInfoIdx(int32_t index);

    const std::vector<HVGuildInfoData>& GuildList() const { return _guildList; }
    const Guild& SelfGuildInfo() const { return _selfGuildInfo; }
    Guild& SelfGuildInfo() { return _selfGuildInfo; }
    const Guild& CurrentQueryGuildInfo() const { return _currentQueryGuildInfo; }
    /// Which guild the detail view shows.
    int32_t IdxGuildInfo() const { return _idxGuildInfo; }
    /// A request was sent a moment ago and no answer has come since.
    bool IsWaiting() const { return Foundation::Clock::Current().UnscaledTime() < _waitsUntil; }
    bool IsOnEvent() const { return _isOnEvent; }
    Foundation::DateTime EventEndTime() const { return _eventEndTime; }

    // Set by the guild screens.
    int64_t SelfGuildId = 0;
    int32_t SelfGuildPrivilege = 0;  ///< an HVGuildPrivilege

    Foundation::Event<HVGuildProxyAck, const std::vector<HVGuildInfoData>&> OnGetList;
    Foundation::Event<HVGuildProxyAck, const Guild&> OnCreate, OnJoin, OnGetData;
    Foundation::Event<HVGuildProxyAck> OnQuit, OnExpell, OnSetPrivilege, OnSetConfig, OnGetReward;
    /// With the kind of the answer.
    Foundation::Event<HVGuildProxyCommand> OnServerFailure;
    /// What the player wants to change can't be sent, and isn't kept for later.
    Foundation::Event<> OnUnsent;

private:
    void ForgetPlayer() override;
    template <class R>
    bool Ask(const R& request, std::string_view log);
    template <class R>
    bool Act(const R& request, std::string_view log);
    /// The row of an answer: it ends the wait, and `job` is done unless the answer is held back.
    template <class R, class Job>
    AgentCommand Reply(std::string_view handler, Job job);

    void OnRespGetData(const HVGuildRespGetDataInfoData& answer);

    std::vector<HVGuildInfoData> _guildList;
    Guild _selfGuildInfo, _currentQueryGuildInfo;
    int32_t _idxGuildInfo = OwnGuildIdx;
    double _waitsUntil = 0;
    bool _isOnEvent = false;
    Foundation::DateTime _eventEndTime;
};

}  // namespace Tavro::Gameplay::Halvane
