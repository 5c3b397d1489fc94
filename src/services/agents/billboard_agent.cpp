/*
 * Requests leaderboards and the player's own results, and caches them by season for the screens to
 * read. Since the events don't name their request, each sent request is queued, and an event is
 * matched to the oldest entry waiting for its code. A response normally comes first: a refusal
 * ends the entry, while a success leaves it for the event with the data. A flag holds back further
 * requests until the latest is settled. The player's rank of this season bypasses queue, flag and
 * cache.
 */
#include "services/agents/billboard_agent.h"

#include <algorithm>
#include <tuple>

#include "foundation/clock.h"
#include "net/session/service_agent.h"
#include "records/subsystem_category.h"
#include "services/console/console_line.h"
#include "services/keyed_list.h"
#include "services/session_owner.h"

namespace Tavro::Gameplay::Halvane {

namespace {

// Returns a pointer into the map, or null for a missing key, without creating an entry as
// operator[] would. The pointer holds until that entry is erased.
template <class Map>
const typename Map::mapped_type* Cached(const Map& cache, const typename Map::key_type& key) {
    const auto found = cache.find(key);
    return found == cache.end() ? nullptr : &found->second;
}

}  // namespace

HVBillboardAgent::HVBillboardAgent() : GameAgent(SubsystemCategory::HVBillboardSystem) {
    using namespace BillboardCode;
    using HVBillboardPayload::Resp;
    using Self = HVBillboardAgent;
    // An event that can't be read must still use up its request. Otherwise the next event of that
    // code would be matched to the wrong season.
    const auto giveUp = [this](CommandCode event) { return [this, event] { Answered(event); }; };
    Handle({
        Answer<Resp>(RespRetrieve, "OnRespRetrieve", &Self::OnRespRetrieve),
        Answer<Resp>(RespGetSelfRankScoreBySeason, "OnRespGetSelfRankBySeason", &Self::OnRespGetSelfRankScore),
        Answer<Resp>(RespGetSelfWinCountBySeason, "OnRespGetSelfWinCountBySeason", &Self::OnRespGetSelfWinCount),
        Answer<Resp>(RespGetSelfRankThisSeason, "OnReqGetSelfRankThisSeason"),
        Signal(EventRetrieve, &Self::OnEventRetrieve),
        Values(EventGetSelfRankScoreBySeason, "OnEventGetSelfRankScoreBySeason",
               &HVBillboardPayload::EventRankScore::Parse, &Self::OnEventGetSelfRankScoreBySeason)
            .Complaining("HVBillboardPayload.EventRankScore failed")
            .Otherwise(giveUp(EventGetSelfRankScoreBySeason)),
        Record(EventGetSelfWinCountBySeason, "OnEventGetSelfWinCountBySeason", &Self::OnEventGetSelfWinCountBySeason)
            .Otherwise(giveUp(EventGetSelfWinCountBySeason)),
        Values(EventGetSelfRankThisSeason, "OnEventGetSelfRankThisSeason", &HVBillboardPayload::EventRank::Parse,
               &Self::OnEventGetSelfRankThisSeason)
            .Complaining("HVBillboardPayload.EventRank.Parse failed"),
    });
    // A reset empties the queue, whereas ClearCachedInfo only marks its entries. Events that
    // arrive afterwards can't be matched to requests from before.
    Core::IGameServerConnection::GameServicePeer()->OnReset.Add(this, [this] {
        _queries.clear();
        ResetConnectState();
    });
}

// --- Requests ---

void HVBillboardAgent::SendReqRetrieve(int32_t billboardKey, bool isLastSeason) {
    Log().Debug("[HVBillboardAgent.SendReqRetrieve] billboardKey = {0}, isLastSeason = {1}, isConnecting = {2}",
                billboardKey, isLastSeason, _isConnecting);
    Ask(BillboardCode::ReqRetrieve, HVBillboardPayload::ReqRetrieve::Create(billboardKey, isLastSeason),
        BillboardCode::EventRetrieve, isLastSeason, billboardKey);
}

void HVBillboardAgent::SendReqGetSelfRankScoreBySeason(bool isLastSeason) {
    Log().Debug("[HVBillboardAgent.SendReqGetSelfRankBySeason] isLastSeason = {0}, isConnecting = {1}", isLastSeason,
                _isConnecting);
    Ask(BillboardCode::ReqGetSelfRankScoreBySeason, HVBillboardPayload::ReqIsLastSeason::Create(isLastSeason),
        BillboardCode::EventGetSelfRankScoreBySeason, isLastSeason);
}

void HVBillboardAgent::SendReqGetSelfWinCountBySeason(bool isLastSeason) {
    Log().Debug("[HVBillboardAgent.SendReqGetSelfWinCountBySeason] isLastSeason = {0}, isConnecting = {1}",
                isLastSeason, _isConnecting);
    Ask(BillboardCode::ReqGetSelfWinCountBySeason, HVBillboardPayload::ReqIsLastSeason::Create(isLastSeason),
        BillboardCode::EventGetSelfWinCountBySeason, isLastSeason);
}

// Sends a request and records what its event will need to be understood. While the flag is up the
// request is dropped, not postponed, and the caller isn't told.
void HVBillboardAgent::Ask(CommandCode code, Params parameters, CommandCode event, bool isLastSeason,
                           int32_t billboardKey) {
    // A failed send leaves neither an entry nor the flag behind, so the caller may try again at
    // once.
    if (_isConnecting || !Send(code, std::move(parameters))) return;
    const double now = Foundation::Clock::Current().UnscaledTime();
    // Entries that have waited longer than the longest pause are dropped, or an unanswered request
    // would claim the event of a later one. Unscaled time keeps this working while the game is
    // paused.
    std::erase_if(_queries, [now](const Query& query) {
        return now - query.Since > Core::ServiceSystem::ServiceAgent::LongestPause;
    });
    _queries.push_back({event.Value, isLastSeason, billboardKey, /*IsForgotten=*/false, now});
    _isConnecting = true;
}

void HVBillboardAgent::SendReqGetSelfRankThisSeason() {
    // Nothing is queued, because the answer concerns this season alone and needs no season or key
    // from the request.
    Request(BillboardCode::ReqGetSelfRankThisSeason, "[HVBillboardAgent.SendReqGetSelfRankThisSeason]");
}

void HVBillboardAgent::OnClientCommand(const ConsoleWords& words) {
    ConsoleLine(words)
        .On("ReqRetrieve", this, &HVBillboardAgent::SendReqRetrieve)
        .On("ReqGetSelfRankBySeason", this, &HVBillboardAgent::SendReqGetSelfRankScoreBySeason)
        .On("ReqGetSelfWinCountBySeason", this, &HVBillboardAgent::SendReqGetSelfWinCountBySeason)
        .On("ReqGetSelfRankThisSeason", this, &HVBillboardAgent::SendReqGetSelfRankThisSeason);
}

// --- The caches ---

const std::vector<HVBillboardRankScoreInfoData>* HVBillboardAgent::TryGetRankScoreList(bool isLastSeason) const {
    return Cached(_rankScoreDict, isLastSeason);
}

const std::vector<HVBillboardWinCountInfoData>* HVBillboardAgent::TryGetWinCountList(bool isLastSeason,
                                                                                     int32_t billboardKey) const {
    return Cached(_winCountDict, {isLastSeason, billboardKey});
}

std::optional<int32_t> HVBillboardAgent::TryGetSelfRankScore(bool isLastSeason) const {
    if (const auto* score = Cached(_selfRankScoreDict, isLastSeason)) return *score;
    return std::nullopt;
}

std::optional<HVWinCountInfoData> HVBillboardAgent::TryGetSelfWinCount(bool isLastSeason, int32_t profession) const {
    const auto* counts = Cached(_selfWinCountDict, isLastSeason);
    // No value means that the season's list hasn't arrived. Once it has, a profession missing from
    // it yields a default record carrying just that profession.
    if (!counts) return std::nullopt;
    const auto* count = KeyedList::Find(*counts, profession, &HVWinCountInfoData::StatisticsType);
    return count ? *count : HVWinCountInfoData{.StatisticsType = profession};
}

void HVBillboardAgent::ClearCachedInfo() {
    _rankScoreDict.clear();
    _winCountDict.clear();
    _selfRankScoreDict.clear();
    _selfWinCountDict.clear();
    ResetConnectState();
    // The entries stay queued because their events may still arrive and must not be taken for
    // newer ones. If a request is sent, the cache is cleared and the same request is sent again,
    // the first event uses up the forgotten entry and is discarded, and the second fills the
    // cache.
    for (Query& query : _queries)
        query.IsForgotten = true;
}

// --- Answers and events ---

std::optional<HVBillboardAgent::Query> HVBillboardAgent::Answered(CommandCode event, bool isOver) {
    const auto asked = std::ranges::find(_queries, event.Value, &Query::Event);
    // An event nobody asked for gets a default query, meaning this season and key 0, and callers
    // go on with it. The empty result is reserved for forgotten requests.
    if (asked == _queries.end()) return Query();
    const Query query = *asked;
    if (isOver) {
        // Compares everything but the time, so an answer to an earlier identical request also
        // settles the latest one. A forgotten request differs from its repetition and so doesn't
        // release the flag for it.
        const auto wish = [](const Query& of) {
            return std::tuple(of.Event, of.IsLastSeason, of.BillboardKey, of.IsForgotten);
        };
        // The flag belongs to the newest entry. With this season's request queued before last
        // season's, the first event leaves the flag up and the second lowers it. The comparison
        // must precede the erase, which may empty the queue.
        if (wish(query) == wish(_queries.back())) ResetConnectState();
        _queries.erase(asked);
    }
    return query.IsForgotten ? std::nullopt : std::optional(query);
}

// No event follows a refusal, which ends the request.

void HVBillboardAgent::OnRespRetrieve(HVBillboardAck ack) {
    const bool success = ack == HVBillboardAck::Success;
    // On success the entry stays queued and the flag stays up until the event brings the list. A
    // forgotten request is not reported to listeners.
    if (const auto query = Answered(BillboardCode::EventRetrieve, /*isOver=*/!success))
        OnRespRetrieveCallBack(success, query->IsLastSeason, query->BillboardKey);
}

void HVBillboardAgent::OnRespGetSelfRankScore(HVBillboardAck ack) {
    const bool success = ack == HVBillboardAck::Success;
    if (const auto query = Answered(BillboardCode::EventGetSelfRankScoreBySeason, /*isOver=*/!success))
        OnRespGetSelfRankScoreCallBack(success, query->IsLastSeason);
}

void HVBillboardAgent::OnRespGetSelfWinCount(HVBillboardAck ack) {
    const bool success = ack == HVBillboardAck::Success;
    if (const auto query = Answered(BillboardCode::EventGetSelfWinCountBySeason, /*isOver=*/!success))
        OnRespGetSelfWinCountCallBack(success, query->IsLastSeason);
}

/// Which list it is, only the request knows. Listeners are told even when it can't be read: they show the old one.
void HVBillboardAgent::OnEventRetrieve(const Params& parameters) {
    using Self = HVBillboardAgent;
    const auto code = BillboardCode::EventRetrieve;
    const auto query = Answered(code);
    if (!query) return;
    // The row handlers receive only the rows, so season and key reach them through this member,
    // which must be set before Take runs.
    _query = *query;
    // The key decides how the payload is read: rank scores and win counts are different record
    // types.
    const bool isRankScore = _query.BillboardKey == RankScoreKey;
    Take(isRankScore ? Record(code, "OnEventRetrieveRankScore", &Self::OnEventRetrieveRankScore)
                     : Record(code, "OnEventRetrieveWinCount", &Self::OnEventRetrieveWinCount),
         parameters);
    if (isRankScore) {
        OnEventRetrieveRankScoreCallBack(query->IsLastSeason);
    } else {
        OnEventRetrieveWinCountCallBack(query->IsLastSeason, query->BillboardKey);
    }
}

void HVBillboardAgent::OnEventRetrieveRankScore(const HVBillboardRankScoreInfoDataList& rows) {
    Log().Debug("[HVBillboardAgent.OnEventRetrieveRankScore] dataList.Length = {0}", rows.DataList.size());
    // Replaces the season's whole list. A pointer from TryGetRankScoreList then shows the new
    // rows, but references to single old rows are no longer valid.
    _rankScoreDict[_query.IsLastSeason] = rows.DataList;
}

void HVBillboardAgent::OnEventRetrieveWinCount(const HVBillboardWinCountInfoDataList& rows) {
    Log().Debug("[HVBillboardAgent.OnEventRetrieveWinCount] dataList.Length = {0}", rows.DataList.size());
    // Each board has its own entry, so the same key can be held for both seasons side by side.
    _winCountDict[{_query.IsLastSeason, _query.BillboardKey}] = rows.DataList;
}

void HVBillboardAgent::OnEventGetSelfRankScoreBySeason(int32_t rankScore) {
    const auto query = Answered(BillboardCode::EventGetSelfRankScoreBySeason);
    if (!query) return;
    Log().Debug("[HVBillboardAgent.OnEventGetSelfRankScoreBySeason] rankScore = {0}", rankScore);
    // The score is stored before the event is raised, so listeners can read it from the cache.
    _selfRankScoreDict[query->IsLastSeason] = rankScore;
    OnEventGetSelfRankScoreCallBack(query->IsLastSeason);
}

void HVBillboardAgent::OnEventGetSelfWinCountBySeason(const HVWinCountInfoDataList& counts) {
    const auto query = Answered(BillboardCode::EventGetSelfWinCountBySeason);
    if (!query) return;
    Log().Debug("[HVBillboardAgent.OnEventGetSelfWinCountBySeason] {0} data", counts.DataList.size());
    // Stored as received; professions that are not in the list are filled in when
    // TryGetSelfWinCount looks them up.
    _selfWinCountDict[query->IsLastSeason] = counts.DataList;
    OnEventGetSelfWinCountCallBack(query->IsLastSeason);
}

void HVBillboardAgent::OnEventGetSelfRankThisSeason(int32_t rank) {
    Log().Info("[HVBillboardAgent.OnEventGetSelfRankThisSeason] rank = {0}", rank);
    // The rank is not cached, so whoever isn't listening at this moment has to request it again.
    OnEventGetSelfRankThisSeasonCallBack(rank);
}

}  // namespace Tavro::Gameplay::Halvane
