#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/routine.h"
#include "screens/report/report_agent.h"
#include "services/agents/guild_agent.h"
#include "services/agents/misc_data_agent.h"
#include "services/agents/player_activity_agent.h"
#include "services/agents/pvp_room_agent.h"
#include "services/chat/chat_managers.h"
#include "services/request_gate.h"

namespace Tavro::Gameplay::Halvane {

/// An invitation for every member, or for one.
TAVRO_ENUM(BattleInviteMode, int16_t, BattleAll = 0, BattlePVP = 1)

/// How a guild operation went, as the screens tell it. Each name is also the end of a term.
TAVRO_ENUM(ClientErrCode, int16_t, cmdSuccess = 0, UnknownError, EnterGuildName, NameLengthInvalid, CreateRestrict,
           LackGold, NameDuplicate, GuildDescLimit, MemberFull, ScoerInsufficient, GuildExpired, ForbiddenWords,
           IllegalGuildPrivilege)

/// The guild screens' one way to the agents. Each screen has its own, which it binds when it is created and which is
/// released at the latest when it is destroyed.
class UISocialDataProvider : public Engine::Component {
public:
    using Presence = std::vector<HVPlayerActivityData>;
    /// With null when the query was refused or never answered.
    using QueryCallback = Foundation::Handler<void(const Presence*)>;
    /// The profile, and the player's guild.
    using ProfileCallback = Foundation::Handler<void(const HVPlayerOnQueryInfoData&, int64_t)>;

    /// The guild battle that is being arranged. The board fills it, and the battle entry reads it.
    struct Invitation {
        std::string BattleMessage, MatchKey, EnemyName;
        int64_t EnemyId = 0;  ///< 0 invites all
    };
    static Invitation& Battle();

    void Init();
    void Release();
    // The steps of Release.
    void ReleaseMiscDataAgent();
    void ReleaseMatchAgent();
    void ReleasePlayerActivityAgent();
    void ReleaseGuildAgent();

    /// From Init on: it reads the tables when it is made, and templates may be loaded before those.
    std::optional<ReportAgent> reportAgent;

    // The agents' state and events.

    int64_t GuildId() const { return Guilds().SelfGuildId; }
    HVGuildPrivilege GuildPrivilege() const { return static_cast<HVGuildPrivilege>(Guilds().SelfGuildPrivilege); }
    const std::vector<int64_t>& AppliedGuildIds() const { return Records().AppliedGuildIds; }
    bool HasAppliedTo(int64_t guildId) const;
    /// May set the guild up, and let applicants in.
    bool IsOfficer() const;
    bool IsOnEvent() const { return Guilds().IsOnEvent(); }
    Foundation::DateTime EventEndTime() const { return Guilds().EventEndTime(); }
    int32_t IdxGuildInfo() const { return Guilds().IdxGuildInfo(); }
    const std::vector<HVGuildInfoData>& GuildList() const { return Guilds().GuildList(); }
    HVGuildAgent::Guild& SelfGuildInfo() const { return Guilds().SelfGuildInfo(); }
    /// The guild that IdxGuildInfo chooses.
    HVGuildAgent::Guild CurrentQueryGuildInfo() const;
    const std::vector<BoardChat::MessageData>& GuildMsgs() const { return HVChatManager::Instance().CurrentMessages(); }
    static constexpr int32_t MaxMessageCount = HVChatManager::MaxMessageCount;
    const MatchByRoom::PvpRoom* OwnRoom() const { return Rooms().OwnRoom(); }

    auto& MiscInfoDataCallback() { return Records().MiscInfoDataCallback; }
    auto& OnMiscGetGuildReward() { return Records().GuildRewardCallback; }
    auto& OnGetList() { return Guilds().OnGetList; }
    auto& OnGuildCreate() { return Guilds().OnCreate; }
    auto& OnGuildJoin() { return Guilds().OnJoin; }
    auto& OnGuildQuit() { return Guilds().OnQuit; }
    auto& OnGuildExpell() { return Guilds().OnExpell; }
    auto& OnGuildSetPrivilege() { return Guilds().OnSetPrivilege; }
    auto& OnGuildSetConfig() { return Guilds().OnSetConfig; }
    auto& OnGuildGetReward() { return Guilds().OnGetReward; }
    auto& OnGuildGetData() { return Guilds().OnGetData; }
    auto& OnGuildServerFailure() { return Guilds().OnServerFailure; }
    auto& OnGuildUnsent() { return Guilds().OnUnsent; }
    auto& OnGetRecentMsgs() { return HVChatManager::Instance().OnChannelHaveNewMessage; }
    auto& OnModifyMsg() { return HVChatManager::Instance().OnModifyPreferedMessage; }
    auto& OnJoinGuildBattle() { return Rooms().OnJoinPvPRoom; }
    auto& OnCreateGuildBattle() { return Rooms().OnCreateRoom; }

    int32_t RankScore = 0;

    // Guilds.

    void SetGuildEssentialData();
    /// Sends nothing unless rank and money suffice.
    ClientErrCode CreateGuild(std::string name, int32_t badgeindex, int32_t rankscore, HVGuildValidateType applymethod,
                              std::string announce);
    /// Once that is sent, the guild counts as applied to until the server refuses.
    void JoinGuild(int64_t guildId);
    /// An officer's yes to an applicant, which travels as the rank of a member: another officer may be quicker.
    void AdmitApplicant(int64_t playerId) { Guilds().SendReqGuildDemote(playerId, HVGuildPrivilege::Member); }
    void QuitGuild();
    /// False when it can't be sent.
    bool SetGuildConfig(int32_t badge, int32_t scoreLimit, HVGuildValidateType validateType, std::string announce);
    void GetGuildReward() { Guilds().SendReqGuildGetReward(); }
    /// An empty pattern asks for the recommended guilds.
    void SearchGuild(std::string pattern);
    void QueryGuildInitial() { Guilds().UpdateGuildList(/*force=*/true); }
    /// Sends nothing while another answer is awaited.
    void GetDataGuild(int64_t guildId);
    /// Chooses a place of GuildList, or below 0 the own guild, and asks for its data.
    void SetIdxGuildInfo(int32_t index);
    static ClientErrCode GetClientErrCode(HVGuildProxyAck ack);

    // The guild's board.

    void RequestChatGuildMessage() { HVChatManager::Instance().GetChannelRecentMessage(GuildId()); }
    void SendChatGuildMessage(std::string mesg);
    void SendStickerGuildMessage(std::string spritemesg);

    // Guild battles.

    Foundation::Event<> OnInvitedMatch;
    BattleInviteMode BattleType = BattleInviteMode::BattleAll;

    /// An empty message keeps the last one.
    void SetMatchTarget(const std::string& battlemessage, int64_t enemyId);
    /// Takes up an invitation: message, room key, opponent's name and id. A broken one is stored as far as it goes.
    void ReceiveBattleMatchMsg(const std::vector<std::string>& strbattle);
    void SendReqMatch();
    void SendBattleGuildJoin();
    /// True when an answer to it is to come.
    bool SendBattleGuildCancel();

    // Other players. One query runs at a time.

    bool IsRetrieving() const { return _gate.IsBusy(); }
    void SendQueryPlayerActivity(const std::vector<HVGuildPlayerInfoData>& members, QueryCallback callback,
                                 bool imminent);
    /// Into the cache that all providers share.
    void QueryPlayerInfo(int64_t playerId, QueryCallback callback);
    /// Refreshes one player's presence without waiting for it; the callback only hears of a refusal.
    void QueryPlayerActivity(int64_t playerId, const QueryCallback& callback);
    /// As the last query has told it, or null.
    const HVPlayerActivityData* PresenceOf(int64_t playerId) const;
    static const HVPlayerOnQueryInfoData* GetPlayerOnQueryInfoData(int64_t playerId);
    /// Fetches profile and presence, and calls back if there is a profile then. Dropped while another chain runs.
    void StartQueryPlayerInfo(int64_t playerId, ProfileCallback callback);
    /// Runs each step once the query of the one before is over. False while another chain runs.
    bool StartRetrieveMultiDataHandler(const std::vector<RequestGate::Task>& steps);
    void ForceStopRetrieve() { _gate.DropTasks(); }

    static void Describe(Engine::Type<UISocialDataProvider>&) {}

private:
    using Cache = std::vector<HVPlayerActivityAgent::Entry>;

    static HVGuildAgent& Guilds() { return HVGuildAgent::Instance(); }
    static HVMiscDataAgent& Records() { return HVMiscDataAgent::Instance(); }
    static PvpRoomAgent& Rooms() { return PvpRoomAgent::Instance(); }

    void OnUpdate() override { _gate.Step(); }
    void OnDestroy() override;
    void ResetAppliedGuilds(HVGuildProxyAck ack);
    Engine::Routine GoBattleWaiting();

    /// False, after telling the callback, while another query is pending or nothing is bound.
    bool MayQuery(const QueryCallback& callback) const;
    void BeginQuery(QueryCallback callback);
    void OnCallbackHandler() { _gate.Complete(true); }
    void PlayerActivityOnRespQueryPlayerHandler(const Cache& cache);
    void PlayerActivityOnRespOneTimeQueryPlayerHandler(const Cache& cache);
    void MiscDataOnRespQueryPlayerHandler(bool success);
    void MiscDataOnEventQueryPlayerHandler(bool success, const HVPlayerOnQueryInfoData* profile);

    bool _isBound = false;
    Engine::Routine _battleWaiting;

    RequestGate _gate;
    std::vector<int64_t> _lasttimeQueryPlayerId;
    Presence _queriedPlayerData;
};

}  // namespace Tavro::Gameplay::Halvane
