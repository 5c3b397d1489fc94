#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/routine.h"
#include "records/currency.h"
#include "records/player_records.h"
#include "records/shop_records.h"
#include "services/game_agent.h"

namespace Tavro::Gameplay::Halvane {

TAVRO_ENUM(HVArenaSeasonRewardState, int32_t, HaventFought = 0, Fought = 1, Available = 2)

/// The player's progress: the own record with rank, currencies and rewards, the vouchers, and the server's clock.
/// During a battle it also pings the server, to find a dead link.
class HVMiscDataAgent : public GameAgent<HVMiscDataAgent> {
public:
    HVMiscDataAgent();

    void SendReqRetrieve();
    void SendReqRetrieveWinCount();
    void SendReqChangeName(std::string name);
    void SendReqRetrieveVoucher();
    void SendReqRetrieveServerTime();
    void SendReqGetAccountPriority();
    void SendReqQueryPlayer(int64_t playerId);
    void SendReqGetDailyReward();
    void SendReqGetGridReward();
    void SendReqGetNewbieReward();
    void SendReqSetTutorialProgress(int32_t progress);
    void SendReqPassScenarioLevel();
    void SendReqGetScenarioLevelReward();
    /// The account is bound to a member account.
    void SendReqSetVarskBound();
    void SendReqGetSeasonReward();
    void SendReqExeLoginGmCmds();
    /// The player has been shown the highest rank stage.
    void SendReqReadRankStageMax();
    void SendReqSetValidPlayer();
    /// A battle of the player's own starts: with the first one the player counts as a real one.
    void ConfirmValidPlayer();
    void OnClientCommand(const ConsoleWords& words);

    /// Null until the record has arrived.
    const HVMiscDataInfoData* MiscInfoData() const { return _miscInfoData ? &*_miscInfoData : nullptr; }
    const std::vector<HVVoucherInfoData>& VoucherInfoData() const { return _voucherInfoData; }
    Common::AccountPriority PlayerAccountPriority() const { return _accountPriority; }
    int64_t PlayerID() const { return OwnPlayerId(); }

    std::string PlayerName;
    /// The guilds that the player has applied to, kept here for the guild screens.
    std::vector<int64_t> AppliedGuildIds;

    // The server's clock: the device's, shifted by what was last measured.

    Foundation::DateTime ServerLocalTime() const;
    /// By the server's clock alone: until that is known no time has come, since the device may be days ahead.
    bool HasCome(const Foundation::DateTime& serverTime) const {
        return _knowsServerClock && serverTime < ServerLocalTime();
    }
    Foundation::DateTime ServerUtcTime() const;
    Foundation::DateTime ServerTimeToClientTime(const Foundation::DateTime& serverTime) const;
    Foundation::DateTime GetLocalZoneTime(const Foundation::DateTime& time) const;
    Foundation::Event<> OnServerClock;

    /// Pings until it is stopped, or until too many pings in a row went unanswered: that ends the session.
    void StartPing();
    void StopPing();
    void SendReqPing();

    Foundation::Event<> MiscInfoDataCallback;
    Foundation::Event<> VoucherInfoDataCallback;
    Foundation::Event<> TutorialProgressCallback;
    Foundation::Event<HVMiscDataAck> DailyRewardCallback;
    Foundation::Event<HVMiscDataAck> GridRewardCallback;
    Foundation::Event<HVMiscDataAck> GuildRewardCallback;
    Foundation::Event<HVMiscDataAck> NewbieRewardCallback;
    Foundation::Event<HVMiscDataAck> ScenarioRewardCallback;
    /// With the name that the player has now.
    Foundation::Event<HVMiscDataAck, const std::string&> ChangeNameCallback;
    /// With the new total.
    Foundation::Event<const HVCurrencyInfoData&> OnEventCurrencyCallback;
    Foundation::Event<const HVWinCountInfoDataList&> OnEventRetrieveWinCountCallback;
    /// The currencies are counted by then; the cards change afterwards.
    Foundation::Event<const HVCardPackRewardInfoDataList&> OnEventRewardCallback;
    Foundation::Event<const HVScenarioInfoData&> OnEventScenarioStateCallback;
    Foundation::Event<bool> OnRespQueryPlayerCallback;
    /// Whether the profile could be read, and the profile or null.
    Foundation::Event<bool, const HVPlayerOnQueryInfoData*> OnEventQueryPlayerCallback;

private:
    void OnInit() override;
    void ForgetPlayer() override;

    void OnRespChangeName(HVMiscDataAck ack);
    void OnRespQueryPlayer(HVMiscDataAck ack);
    void OnRespSetTutorialProgress(HVMiscDataAck ack);
    void OnEventRetrieve(const HVMiscDataInfoData& record);
    void OnEventRetrieveWinCount(const HVWinCountInfoDataList& counts);
    void OnEventCurrency(const HVCurrencyInfoData& currency);
    void OnEventReward(const HVCardPackRewardInfoDataList& reward);
    void OnEventRetrieveVoucher(const HVVoucherInfoDataList& vouchers);
    void OnEventOneVoucher(const HVVoucherInfoData& voucher);
    void OnEventGetAccountPriority(Common::AccountPriority priority);
    void OnEventQueryPlayer(const HVPlayerOnQueryInfoData& profile);
    void OnEventScenarioState(const HVScenarioInfoData& state);
    /// Where the record counts a currency; null for other items, and without a record.
    int64_t* Purse(HVCurrencyType currency);

    void ReadPingSettings();
    void OnRespPing();
    void OnEventRetrieveServerTime(const Foundation::DateTime& local, const Foundation::DateTime& utc);
    Engine::Routine PingLoop();

    std::optional<HVMiscDataInfoData> _miscInfoData;
    std::vector<HVVoucherInfoData> _voucherInfoData;
    std::string _reqPlayerName;  // the last that was sent: the next answer is taken for its
    int32_t _reqTutorialProgress = 0;
    Common::AccountPriority _accountPriority = Common::AccountPriority::Normal;

    bool _knowsServerClock = false;
    Foundation::TimeSpan _serverLocalTimeSpan, _serverUtcTimeSpan;
    Foundation::DateTime _timeLastPing;
    bool _isPinging = false;
    int32_t _badPingThreshold = 0;  // unanswered pings in a row; it carries over into the next battle
    Engine::Routine _pingingCoroutine;
    float _pingWaitSecs = 0;
    int32_t _pingWaitTimesInt = 0;
};

}  // namespace Tavro::Gameplay::Halvane
