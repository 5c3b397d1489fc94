#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/core/component.h"
#include "foundation/event.h"
#include "records/battle_enums.h"
#include "records/billboard_records.h"
#include "records/player_records.h"
#include "services/request_gate.h"

namespace Tavro::Gameplay::Halvane {

/// By so many hours a season's times are moved for a device whose clock is that far ahead of the server's.
int64_t SeasonShiftHours(Foundation::TimeSpan offset);

/// All that the leaderboard screen asks of the agents, one request at a time. A request's callback is called once: with
/// false at once while another is under way, and with false when no answer comes.
class UILeaderBoardDataProvider : public Engine::Component {
public:
    using Callback = RequestGate::Callback;

    void Init();
    /// The request under way fails, and the boards are fetched anew next time.
    void Release();
    bool IsRetrieving() const { return _gate.IsBusy(); }
    /// For the tasks that wait for their turn.
    RequestGate& Gate() { return _gate; }

    void RetrieveRankScoreList(bool isLastSeason, Callback callback);
    void RetrieveWinCountList(bool isLastSeason, HVProfession profession, Callback callback);
    void RetrieveRankScorePlayerData(bool isLastSeason, Callback callback);
    /// Brings the wins of all professions.
    void RetrieveWinCountPlayerData(bool isLastSeason, Callback callback);
    void QueryPlayerInfo(int64_t playerId, Callback callback);

    // Null for what has not arrived.
    const std::vector<HVBillboardRankScoreInfoData>* GetRankScoreList(bool isLastSeason) const;
    const std::vector<HVBillboardWinCountInfoData>* GetWinCountList(bool isLastSeason, HVProfession profession) const;
    const HVBillboardRankScoreInfoData* GetPlayerRankScore(bool isLastSeason, bool alwaysNoneNull = false);
    const HVBillboardWinCountInfoData* GetPlayerWinCount(bool isLastSeason, HVProfession profession,
                                                         bool alwaysNoneNull = false);
    const HVPlayerOnQueryInfoData* GetPlayerOnQueryInfoData(int64_t playerId) const;

    /// Empty until QueryArenaSeasonTime has found the season.
    std::string GetArenaSeasonTimeInfo(bool isLastSeason) const { return _arenaTimeInfo[isLastSeason]; }
    void QueryArenaSeasonTime(bool isLastSeason);

    static void Describe(Engine::Type<UILeaderBoardDataProvider>&) {}

private:
    void OnUpdate() override { _gate.Step(); }
    /// Whether the request may go out: it fails with a no of the answer, and ends with the data. Both tell what they
    /// are for, as those of an earlier request may still come.
    template <class Answer, class Data>
    bool Begin(Callback callback, Answer& answer, Data& data, bool isLastSeason, int32_t billboardKey = 0);

    RequestGate _gate;
    HVBillboardRankScoreInfoData _playerRankScore;
    HVBillboardWinCountInfoData _playerWinCount;
    std::map<int64_t, HVPlayerOnQueryInfoData> _queriedPlayerInfoList;
    std::string _arenaTimeInfo[2];  // this season's and the last one's
};

}  // namespace Tavro::Gameplay::Halvane
