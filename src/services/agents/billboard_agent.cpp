#include "services/agents/billboard_agent.h"

#include "records/subsystem_category.h"
#include "services/console/console_line.h"
#include "services/keyed_list.h"

namespace Tavro::Gameplay::Halvane {

namespace {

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
    const auto giveUp = [this] { ResetConnectState(); };
    Handle({
        Answer<Resp>(RespRetrieve, "OnRespRetrieve", &Self::OnRespRetrieve),
        Answer<Resp>(RespGetSelfRankScoreBySeason, "OnRespGetSelfRankBySeason", &Self::OnRespGetSelfRankScore),
        Answer<Resp>(RespGetSelfWinCountBySeason, "OnRespGetSelfWinCountBySeason", &Self::OnRespGetSelfWinCount),
        Answer<Resp>(RespGetSelfRankThisSeason, "OnReqGetSelfRankThisSeason"),
        Signal(EventRetrieve, &Self::OnEventRetrieve),
        Values(EventGetSelfRankScoreBySeason, "OnEventGetSelfRankScoreBySeason",
               &HVBillboardPayload::EventRankScore::Parse, &Self::OnEventGetSelfRankScoreBySeason)
            .Complaining("HVBillboardPayload.EventRankScore failed")
            .Otherwise(giveUp),
        Record(EventGetSelfWinCountBySeason, "OnEventGetSelfWinCountBySeason", &Self::OnEventGetSelfWinCountBySeason)
            .Otherwise(giveUp),
        Values(EventGetSelfRankThisSeason, "OnEventGetSelfRankThisSeason", &HVBillboardPayload::EventRank::Parse,
               &Self::OnEventGetSelfRankThisSeason)
            .Complaining("HVBillboardPayload.EventRank.Parse failed"),
    });
}

// --- Requests ---

void HVBillboardAgent::SendReqRetrieve(int32_t billboardKey, bool isLastSeason) {
    Log().Debug("[HVBillboardAgent.SendReqRetrieve] billboardKey = {0}, isLastSeason = {1}, isConnecting = {2}",
                billboardKey, isLastSeason, _query.IsConnecting);
    Ask(BillboardCode::ReqRetrieve, HVBillboardPayload::ReqRetrieve::Create(billboardKey, isLastSeason), isLastSeason,
        billboardKey);
}

void HVBillboardAgent::SendReqGetSelfRankScoreBySeason(bool isLastSeason) {
    Log().Debug("[HVBillboardAgent.SendReqGetSelfRankBySeason] isLastSeason = {0}, isConnecting = {1}", isLastSeason,
                _query.IsConnecting);
    Ask(BillboardCode::ReqGetSelfRankScoreBySeason, HVBillboardPayload::ReqIsLastSeason::Create(isLastSeason),
        isLastSeason);
}

void HVBillboardAgent::SendReqGetSelfWinCountBySeason(bool isLastSeason) {
    Log().Debug("[HVBillboardAgent.SendReqGetSelfWinCountBySeason] isLastSeason = {0}, isConnecting = {1}",
                isLastSeason, _query.IsConnecting);
    Ask(BillboardCode::ReqGetSelfWinCountBySeason, HVBillboardPayload::ReqIsLastSeason::Create(isLastSeason),
        isLastSeason);
}

void HVBillboardAgent::Ask(CommandCode code, Params parameters, bool isLastSeason, int32_t billboardKey) {
    if (!_query.IsConnecting && Send(code, std::move(parameters))) _query = {true, isLastSeason, billboardKey};
}

void HVBillboardAgent::SendReqGetSelfRankThisSeason() {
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
}

// --- Answers and events ---

HVBillboardAgent::Query HVBillboardAgent::Answered(HVBillboardAck ack) {
    return ack == HVBillboardAck::Success ? _query : std::exchange(_query, {});
}

void HVBillboardAgent::OnRespRetrieve(HVBillboardAck ack) {
    const Query query = Answered(ack);
    OnRespRetrieveCallBack(ack == HVBillboardAck::Success, query.IsLastSeason, query.BillboardKey);
}

void HVBillboardAgent::OnRespGetSelfRankScore(HVBillboardAck ack) {
    OnRespGetSelfRankScoreCallBack(ack == HVBillboardAck::Success, Answered(ack).IsLastSeason);
}

void HVBillboardAgent::OnRespGetSelfWinCount(HVBillboardAck ack) {
    OnRespGetSelfWinCountCallBack(ack == HVBillboardAck::Success, Answered(ack).IsLastSeason);
}

/// Which list it is, only the request knows. Listeners are told even when it can't be read: they show the old one.
void HVBillboardAgent::OnEventRetrieve(const Params& parameters) {
    using Self = HVBillboardAgent;
    const auto code = BillboardCode::EventRetrieve;
    const bool isRankScore = _query.BillboardKey == RankScoreKey;
    Take(isRankScore ? Record(code, "OnEventRetrieveRankScore", &Self::OnEventRetrieveRankScore)
                     : Record(code, "OnEventRetrieveWinCount", &Self::OnEventRetrieveWinCount),
         parameters);
    const Query query = std::exchange(_query, {});
    if (isRankScore) {
        OnEventRetrieveRankScoreCallBack(query.IsLastSeason);
    } else {
        OnEventRetrieveWinCountCallBack(query.IsLastSeason, query.BillboardKey);
    }
}

void HVBillboardAgent::OnEventRetrieveRankScore(const HVBillboardRankScoreInfoDataList& rows) {
    Log().Debug("[HVBillboardAgent.OnEventRetrieveRankScore] dataList.Length = {0}", rows.DataList.size());
    _rankScoreDict[_query.IsLastSeason] = rows.DataList;
}

void HVBillboardAgent::OnEventRetrieveWinCount(const HVBillboardWinCountInfoDataList& rows) {
    Log().Debug("[HVBillboardAgent.OnEventRetrieveWinCount] dataList.Length = {0}", rows.DataList.size());
    _winCountDict[{_query.IsLastSeason, _query.BillboardKey}] = rows.DataList;
}

void HVBillboardAgent::OnEventGetSelfRankScoreBySeason(int32_t rankScore) {
    const bool isLastSeason = std::exchange(_query, {}).IsLastSeason;
    Log().Debug("[HVBillboardAgent.OnEventGetSelfRankScoreBySeason] rankScore = {0}", rankScore);
    _selfRankScoreDict[isLastSeason] = rankScore;
    OnEventGetSelfRankScoreCallBack(isLastSeason);
}

void HVBillboardAgent::OnEventGetSelfWinCountBySeason(const HVWinCountInfoDataList& counts) {
    const bool isLastSeason = std::exchange(_query, {}).IsLastSeason;
    Log().Debug("[HVBillboardAgent.OnEventGetSelfWinCountBySeason] {0} data", counts.DataList.size());
    _selfWinCountDict[isLastSeason] = counts.DataList;
    OnEventGetSelfWinCountCallBack(isLastSeason);
}

void HVBillboardAgent::OnEventGetSelfRankThisSeason(int32_t rank) {
    Log().Info("[HVBillboardAgent.OnEventGetSelfRankThisSeason] rank = {0}", rank);
    OnEventGetSelfRankThisSeasonCallBack(rank);
}

}  // namespace Tavro::Gameplay::Halvane
