#pragma once

#include <deque>
#include <map>
#include <optional>
#include <utility>
#include <vector>

#include "records/billboard_records.h"
#include "records/player_records.h"
#include "services/game_agent.h"

namespace Tavro::Gameplay::Halvane {

/// The leaderboards and the player's own results, of this season and the last. Only one request is waited for at a
/// time: another one is dropped meanwhile. The server's lists don't say what they answer, but they come in order.
class HVBillboardAgent : public GameAgent<HVBillboardAgent> {
public:
    /// Every other key is a profession: the board of its wins.
    static constexpr int32_t RankScoreKey = HVBillboardPayload::RankScoreBoard;

    HVBillboardAgent();

    void SendReqRetrieve(int32_t billboardKey, bool isLastSeason);
    void SendReqGetSelfRankScoreBySeason(bool isLastSeason);
    void SendReqGetSelfWinCountBySeason(bool isLastSeason);
    /// This one may be sent at any time.
    void SendReqGetSelfRankThisSeason();
    void OnClientCommand(const ConsoleWords& words);

    // None for what has not arrived.
    const std::vector<HVBillboardRankScoreInfoData>* TryGetRankScoreList(bool isLastSeason) const;
    const std::vector<HVBillboardWinCountInfoData>* TryGetWinCountList(bool isLastSeason, int32_t billboardKey) const;
    std::optional<int32_t> TryGetSelfRankScore(bool isLastSeason) const;
    /// A profession that the server didn't list has no wins.
    std::optional<HVWinCountInfoData> TryGetSelfWinCount(bool isLastSeason, int32_t profession) const;

    void ClearCachedInfo();
    /// No longer waits for an answer, so that the next request may go out. One that comes all the same still counts.
    void ResetConnectState() { _isConnecting = false; }

    // An answer tells success, season and key; an event season and key.
    Foundation::Event<bool, bool, int32_t> OnRespRetrieveCallBack;
    Foundation::Event<bool> OnEventRetrieveRankScoreCallBack;
    Foundation::Event<bool, int32_t> OnEventRetrieveWinCountCallBack;
    Foundation::Event<bool, bool> OnRespGetSelfRankScoreCallBack;
    Foundation::Event<bool> OnEventGetSelfRankScoreCallBack;
    Foundation::Event<bool, bool> OnRespGetSelfWinCountCallBack;
    Foundation::Event<bool> OnEventGetSelfWinCountCallBack;
    /// With the place.
    Foundation::Event<int32_t> OnEventGetSelfRankThisSeasonCallBack;

private:
    /// A request whose answer may still come.
    struct Query {
        int16_t Event = 0;  // which brings what was asked for
        bool IsLastSeason = false;
        int32_t BillboardKey = 0;
        bool IsForgotten = false;  // what comes would be out of date
        double Since = 0;
    };

    void ForgetPlayer() override { ClearCachedInfo(); }
    void Ask(CommandCode code, Params parameters, CommandCode event, bool isLastSeason, int32_t billboardKey = 0);
    /// Which request an answer or event is for: the oldest that waits for such an event. None for a forgotten one.
    std::optional<Query> Answered(CommandCode event, bool isOver = true);

    void OnRespRetrieve(HVBillboardAck ack);
    void OnRespGetSelfRankScore(HVBillboardAck ack);
    void OnRespGetSelfWinCount(HVBillboardAck ack);
    void OnEventRetrieve(const Params& parameters);
    void OnEventRetrieveRankScore(const HVBillboardRankScoreInfoDataList& rows);
    void OnEventRetrieveWinCount(const HVBillboardWinCountInfoDataList& rows);
    void OnEventGetSelfRankScoreBySeason(int32_t rankScore);
    void OnEventGetSelfWinCountBySeason(const HVWinCountInfoDataList& counts);
    void OnEventGetSelfRankThisSeason(int32_t rank);

    bool _isConnecting = false;  // the latest request is waited for
    std::deque<Query> _queries;  // in their order, which is that of the answers
    Query _query;                // whose list is being read
    // By whether it is the last season's.
    std::map<bool, std::vector<HVBillboardRankScoreInfoData>> _rankScoreDict;
    std::map<std::pair<bool, int32_t>, std::vector<HVBillboardWinCountInfoData>> _winCountDict;
    std::map<bool, int32_t> _selfRankScoreDict;
    std::map<bool, std::vector<HVWinCountInfoData>> _selfWinCountDict;
};

}  // namespace Tavro::Gameplay::Halvane
