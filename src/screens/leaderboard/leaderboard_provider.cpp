/*
 * Carries the leaderboard's requests to the agents and hands out what they have brought. Each
 * request takes the gate, hooks the agent's events for as long as it is under way, and only then
 * sends; the getters read the result afterwards, with null for what is not there. Queried profiles
 * are kept here, as are the player's own two entries, which Init fills and the getters bring up to
 * date. Init must come before the first request, as it hooks the timeout handling and the storing
 * of profiles. Season times come from the routine table, not from a request.
 */
#include "screens/leaderboard/leaderboard_provider.h"

#include <optional>
#include <utility>

#include "flow/tables/calendar_checker.h"
#include "foundation/clock.h"
#include "foundation/format.h"
#include "foundation/log.h"
#include "services/agents/billboard_agent.h"
#include "services/agents/guild_agent.h"
#include "services/agents/head_icon_agent.h"
#include "services/agents/misc_data_agent.h"
#include "tables/activity_rows.h"
#include "tables/routine_kind.h"

namespace Tavro::Gameplay::Halvane {

using Foundation::DateTime, Foundation::ShareLogger, Foundation::TimeSpan;

namespace {

constexpr auto SeasonRoutine = static_cast<int32_t>(AttributeData::RoutineKind::Season);

/// Start and end of the season that runs at that time, or of the one before.
std::optional<std::pair<DateTime, DateTime>> TryGetSeasonTableInfo(DateTime serverTime, bool isLastSeason) {
    Foundation::ILogger& log = ShareLogger::Instance();
    const auto* table = AttributeData::RoutineSoParser::Instance();
    const auto isRunning = [&](const auto& row) {
        return row.Id == SeasonRoutine &&
               CalendarChecker::Checker().IsActivityRunning(row.Id, row.SubId, serverTime).value_or(false);
    };
    // A row whose running state cannot be told counts as not running. A missing table gives null
    // here too, so the code after the check below can use the table without asking again.
    const auto* current = table ? table->TryGetData(isRunning) : nullptr;
    if (!current) {
        log.Warn("[UILeaderBoardDataProvider.TryGetSeasonTableInfo] There is no active event at the server time: {0}",
                 serverTime);
        return {};
    }
    // The seasons must be numbered without gaps: with SubId 7 running, the last season is the row
    // with SubId 6. If there is no such row, as before the very first season, the lookup fails and
    // is logged.
    const int32_t subId = current->SubId - (isLastSeason ? 1 : 0);
    const auto* season =
        table->TryGetData([&](const auto& row) { return row.Id == SeasonRoutine && row.SubId == subId; });
    if (!season) {
        log.Error("[UILeaderBoardDataProvider.TryGetSeasonTableInfo] Failed to get info by Id: {0}, SubId {1}",
                  SeasonRoutine, subId);
        return {};
    }
    DateTime start;
    if (!Framework::ActivityManager::RepositoryHelper::ParseStringToDateTime(season->ExecutionStartTime, start)) {
        log.Error("[UILeaderBoardDataProvider.TryGetSeasonTableInfo] Failed to parse start time: {0}",
                  season->ExecutionStartTime);
        return {};
    }
    // Duration is in minutes, so 1440 puts the end one day after the start.
    return std::pair{start, start + TimeSpan{season->Duration * TimeSpan::PerMinute}};
}

void FillOwnEntry(HVBillboardBaseInfoData& entry) {
    entry.PlayerId = HVMiscDataAgent::Instance().PlayerID();
    entry.PlayerName = HVMiscDataAgent::Instance().PlayerName;
    entry.PlayerIcon = HVHeadIconAgent::Instance().CurrentIconTableId();
    // Without a guild the entry keeps its guild fields as they are, and an empty guild name hides
    // that part of the row.
    if (const auto& guild = HVGuildAgent::Instance().SelfGuildInfo()) {
        entry.GuildId = guild->GuildId;
        entry.GuildName = guild->GuildName;
    }
}

}  // namespace

// Rounds to whole hours and drops whole days. An offset of 1 h 45 min gives 1 + 1 = 2, one of 1 h
// 30 min stays at 1, and 25 h gives 1. The rounding also absorbs small clock differences: 7 h 59
// min still counts as 8.
int64_t SeasonShiftHours(TimeSpan offset) {
    return offset.Ticks / TimeSpan::PerHour % 24 + (offset.Ticks / TimeSpan::PerMinute % 60 > 30 ? 1 : 0);
}

void UILeaderBoardDataProvider::Init() {
    HVMiscDataAgent& player = HVMiscDataAgent::Instance();
    FillOwnEntry(_playerRankScore);
    FillOwnEntry(_playerWinCount);
    // A first score from the player's record, shown until the agent has the score of a season.
    if (player.MiscInfoData()) _playerRankScore.RankScore = player.MiscInfoData()->RankScore;

    HVBillboardAgent& boards = HVBillboardAgent::Instance();
    // This listener and the next two only log a refusal. Ending the request is left to the
    // listeners that Begin hooks up for each request.
    boards.OnRespRetrieveCallBack.Add(this, [](bool success, bool isLastSeason, int32_t key) {
        if (success) return;
        ShareLogger::Instance().Debug(
            "[UILeaderBoardDataProvider.BillboardOnRespRetrieveCallBackHandler] Failed to Retrieve Billboard. "
            "IsLastSeason = {0}, QueryKey = {1}",
            isLastSeason, key);
    });
    boards.OnRespGetSelfRankScoreCallBack.Add(this, [](bool success, bool isLastSeason) {
        if (success) return;
        ShareLogger::Instance().Debug(
            "[UILeaderBoardDataProvider.BillboardOnRespGetSelfRankScoreHandler] Failed to Retrieve Billboard. "
            "IsLastSeason = {0}",
            isLastSeason);
    });
    boards.OnRespGetSelfWinCountCallBack.Add(this, [](bool success, bool isLastSeason) {
        if (success) return;
        ShareLogger::Instance().Debug(
            "[UILeaderBoardDataProvider.BillboardOnRespGetSelfWinCountHandler] Failed to Retrieve Billboard. "
            "IsLastSeason = {0}",
            isLastSeason);
    });
    _gate.OnTimeOut.Add(this, [] { HVBillboardAgent::Instance().ResetConnectState(); });  // or it drops all that follow
    // Profiles are stored here and not by the request, whose callback gets only a bool and has to
    // look the profile up by id.
    player.OnEventQueryPlayerCallback.Add(this, [this](bool success, const HVPlayerOnQueryInfoData* profile) {
        if (success && profile) _queriedPlayerInfoList.insert_or_assign(profile->PlayerId, *profile);
    });
}

void UILeaderBoardDataProvider::Release() {
    // Ending the request calls its callback with false, so the owner must be ready for that call
    // during its own teardown.
    _gate.Release();
    _queriedPlayerInfoList.clear();
    HVBillboardAgent::Instance().ClearCachedInfo();
}

// ---- The request under way

template <class Answer, class Data>
bool UILeaderBoardDataProvider::Begin(Callback callback, Answer& answer, Data& data, bool isLastSeason,
                                      int32_t billboardKey) {
    // Refused while another request is under way. The caller must then send nothing, as no
    // listener would be waiting for the answer.
    if (!_gate.Begin(std::move(callback))) return false;
    // Compares as many keys as the event passes. The board events tell season and key, and both
    // must match; the events for the player's own data tell only the season, so the key list is
    // empty, counts as a match, and the default billboardKey of 0 plays no part.
    const auto isAsked = [=](bool ofLastSeason, auto... key) {
        return ofLastSeason == isLastSeason && (... && (key == billboardKey));
    };
    // A yes does not end the request, since the data comes in an event of its own; completing here
    // would let the callback read the list too early.
    _gate.WhileBusy(answer, [=, this](bool success, auto... of) {
        if (!success && isAsked(of...)) _gate.Complete(false);
    });
    _gate.WhileBusy(data, [=, this](auto... of) {
        if (isAsked(of...)) _gate.Complete(true);
    });
    return true;
}

void UILeaderBoardDataProvider::RetrieveRankScoreList(bool isLastSeason, Callback callback) {
    auto& boards = HVBillboardAgent::Instance();
    const int32_t key = HVBillboardAgent::RankScoreKey;
    // Begin hooks the listeners before the request goes out, so that even an answer given during
    // the send is noticed.
    if (Begin(std::move(callback), boards.OnRespRetrieveCallBack, boards.OnEventRetrieveRankScoreCallBack, isLastSeason,
              key))
        boards.SendReqRetrieve(key, isLastSeason);
}

void UILeaderBoardDataProvider::RetrieveWinCountList(bool isLastSeason, HVProfession profession, Callback callback) {
    auto& boards = HVBillboardAgent::Instance();
    // The profession's number serves as the board key. The rank score board goes through the same
    // retrieve request under RankScoreKey, which is why the answers have to be told apart by key.
    const auto key = static_cast<int32_t>(profession);
    if (Begin(std::move(callback), boards.OnRespRetrieveCallBack, boards.OnEventRetrieveWinCountCallBack, isLastSeason,
              key))
        boards.SendReqRetrieve(key, isLastSeason);
}

void UILeaderBoardDataProvider::RetrieveRankScorePlayerData(bool isLastSeason, Callback callback) {
    auto& boards = HVBillboardAgent::Instance();
    if (Begin(std::move(callback), boards.OnRespGetSelfRankScoreCallBack, boards.OnEventGetSelfRankScoreCallBack,
              isLastSeason))
        boards.SendReqGetSelfRankScoreBySeason(isLastSeason);
}

void UILeaderBoardDataProvider::RetrieveWinCountPlayerData(bool isLastSeason, Callback callback) {
    auto& boards = HVBillboardAgent::Instance();
    if (Begin(std::move(callback), boards.OnRespGetSelfWinCountCallBack, boards.OnEventGetSelfWinCountCallBack,
              isLastSeason))
        boards.SendReqGetSelfWinCountBySeason(isLastSeason);
}

void UILeaderBoardDataProvider::QueryPlayerInfo(int64_t playerId, Callback callback) {
    auto& players = HVMiscDataAgent::Instance();
    if (!_gate.Begin(std::move(callback))) return;
    // Only logs the refusal; the gate calls below decide how the request ends. Unlike the board
    // requests, nothing here compares the player id with the one asked for.
    _gate.WhileBusy(players.OnRespQueryPlayerCallback, [](bool success) {
        if (success) return;
        ShareLogger::Instance().Error(
            "[UILeaderBoardDataProvider.MiscDataOnRespQueryPlayerHandler] Failed to Query Player.");
    });
    _gate.FailsWith(players.OnRespQueryPlayerCallback);
    _gate.FailsWith(players.OnEventQueryPlayerCallback);
    _gate.EndsWith(players.OnEventQueryPlayerCallback);
    players.SendReqQueryPlayer(playerId);
}

// ---- What has arrived

const std::vector<HVBillboardRankScoreInfoData>* UILeaderBoardDataProvider::GetRankScoreList(bool isLastSeason) const {
    return HVBillboardAgent::Instance().TryGetRankScoreList(isLastSeason);
}

const std::vector<HVBillboardWinCountInfoData>* UILeaderBoardDataProvider::GetWinCountList(
    bool isLastSeason, HVProfession profession) const {
    return HVBillboardAgent::Instance().TryGetWinCountList(isLastSeason, static_cast<int32_t>(profession));
}

const HVBillboardRankScoreInfoData* UILeaderBoardDataProvider::GetPlayerRankScore(bool isLastSeason,
                                                                                  bool alwaysNoneNull) {
    const auto score = HVBillboardAgent::Instance().TryGetSelfRankScore(isLastSeason);
    // The result points to the one entry kept for both seasons, so the next call may change what
    // an earlier pointer shows. Copy it to keep it.
    if (score) _playerRankScore.RankScore = *score;
    return score || alwaysNoneNull ? &_playerRankScore : nullptr;
}

const HVBillboardWinCountInfoData* UILeaderBoardDataProvider::GetPlayerWinCount(bool isLastSeason,
                                                                                HVProfession profession,
                                                                                bool alwaysNoneNull) {
    const auto wins = HVBillboardAgent::Instance().TryGetSelfWinCount(isLastSeason, static_cast<int32_t>(profession));
    if (wins) {
        // The icon is read anew, while name and guild stay as Init found them. This entry too is
        // shared, here by both seasons and all professions.
        _playerWinCount.PlayerIcon = HVHeadIconAgent::Instance().CurrentIconTableId();
        _playerWinCount.WinCount = wins->WinCount;
    }
    return wins || alwaysNoneNull ? &_playerWinCount : nullptr;
}

const HVPlayerOnQueryInfoData* UILeaderBoardDataProvider::GetPlayerOnQueryInfoData(int64_t playerId) const {
    // The pointer stays good while other profiles arrive, as map nodes do not move, but a new
    // answer for the same player overwrites the profile in place and Release drops it.
    const auto found = _queriedPlayerInfoList.find(playerId);
    return found == _queriedPlayerInfoList.end() ? nullptr : &found->second;
}

void UILeaderBoardDataProvider::QueryArenaSeasonTime(bool isLastSeason) {
    const DateTime serverTime = HVMiscDataAgent::Instance().ServerLocalTime();
    const auto season = TryGetSeasonTableInfo(serverTime, isLastSeason);
    // The stored text is left alone, so a season not found yet stays empty and can be asked for
    // again.
    if (!season)
        return ShareLogger::Instance().Error(
            "[UILeaderBoardDataProvider.TryGetSeasonTableInfo] Failed to get details.");
    // The table's times are server times. With a device clock 8 hours ahead, a season starting at
    // 05:00 is shown as starting at 13:00.
    const TimeSpan shift{SeasonShiftHours(Foundation::Clock::Current().Now() - serverTime) * TimeSpan::PerHour};
    constexpr std::string_view style = "yyyy/MM/dd HH:mm";
    // The flag is the index: false is slot 0, this season, and true is slot 1, the last one.
    _arenaTimeInfo[isLastSeason] = Foundation::Format("{0} ~ {1}", (season->first + shift).ToString(style),
                                                      (season->second + shift).ToString(style));
}

}  // namespace Tavro::Gameplay::Halvane
