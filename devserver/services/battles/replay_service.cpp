#include "devserver/services/battles/replay_service.h"

#include "devserver/battles/battle.h"
#include "devserver/store/json_fields.h"

namespace Tavro::DevServer {

using namespace Gameplay::Halvane;

namespace {

constexpr int ReplaysOfAPlayer = 20, ReplaysRecommended = 10;
constexpr int64_t ShowBattles = 4;

/// Of rows with heading and tables. A battle that was fought by other tables would end otherwise today; one without a
/// mark is given the benefit of the doubt.
Params ListOf(const std::vector<Row>& rows, const std::string& tablesOfToday) {
    HVReplayMetaListInfoData list{WireArray<HVReplayMetaInfoData>::Empty()};
    for (const Row& row : rows) {
        list.DataList.push_back(FromStored<HVReplayMetaInfoData>(row.Text(0)));
        list.DataList.back().IsExpired = !row.Text(1).empty() && row.Text(1) != tablesOfToday;
    }
    return PayloadOf(list);
}

}  // namespace

ReplayService::ReplayService(World& world)
    : GameService(world, SubsystemCategory::HVReplaySystem, Acks::Plain<HVReplayAck>()) {
    using namespace ReplayCode;
    On(ReqRetrieve, RespRetrieve, &ReplayService::RetrieveOwn);
    On(ReqRetrieveRecommanded, RespRetrieveRecommanded, &ReplayService::RetrieveRecommended);
    On(ReqGetOneReplay, RespGetOneReplay, &ReplayService::GetOne);
}

Answer ReplayService::RetrieveOwn(const Request& request) {
    request.Then(
        ReplayCode::EventRetrieve,
        ListOf(_world.Store.Query(
                   "SELECT heading, tables FROM replays WHERE player1 = ?1 OR player2 = ?1 ORDER BY id DESC LIMIT ?2",
                   {request.PlayerId, ReplaysOfAPlayer}),
               _world.Tables.BattleDigest));
    return {};
}

Answer ReplayService::RetrieveRecommended(const Request& request) {
    const std::string& tables = _world.Tables.BattleDigest;
    StageShowBattles();
    request.Then(ReplayCode::EventRetrieveRecommanded,
                 ListOf(_world.Store.Query("SELECT heading, tables FROM replays WHERE merit > 0 AND tables IN ('', ?) "
                                           "ORDER BY merit DESC, id DESC LIMIT ?",
                                           {tables, ReplaysRecommended}),
                        tables));
    return {};
}

Answer ReplayService::GetOne(const Request& request) {
    const auto replay = Find(request.Read<HVReplayPayload::ReqReplayId, int64_t>());
    if (!replay) return HVReplayAck::NoReplayData;
    request.Then(ReplayCode::EventGetOneReplay, PayloadOf(*replay));
    return {};
}

std::optional<HVReplayInfoData> ReplayService::Find(int64_t replayId) {
    const auto row = _world.Store.First("SELECT record FROM replays WHERE id = ?", {replayId});
    return row ? std::optional(FromStored<HVReplayInfoData>(row->Text(0))) : std::nullopt;
}

void ReplayService::StageShowBattles() {
    if (_world.Store.Number("SELECT count(*) FROM replays WHERE merit > 0 AND tables IN ('', ?)",
                            {_world.Tables.BattleDigest}) >= ShowBattles)
        return;
    const auto best =
        _world.Store.Numbers("SELECT id FROM players WHERE is_computer ORDER BY score DESC LIMIT ?", {2 * ShowBattles});
    for (size_t i = 0; i + 1 < best.size(); i += 2) {
        Battle battle(_world, MatchType::Ranked, {best[i], best[i + 1]});
        battle.RunToEnd();
        OnBattleEnded(battle.Report());
    }
}

/// Ranked battles are recommended by the strength of their fighters.
void ReplayService::OnBattleEnded(const BattleReport& report) {
    const auto& [first, second] = report.Fighters;
    const int32_t merit = report.Type == MatchType::Ranked ? 1 + first.RankScore + second.RankScore : 0;
    _world.Store.Run("INSERT INTO replays VALUES (?, ?, ?, ?, ?, ?, ?)",
                     {report.Replay.ReplayId, first.PlayerId, second.PlayerId, merit, ToStored(report.Heading),
                      ToStored(report.Replay), _world.Tables.BattleDigest});
    constexpr int mostKept = 2000;
    _world.Store.Run(
        "DELETE FROM replays WHERE id <= ? AND id NOT IN (SELECT id FROM replays ORDER BY merit DESC, id DESC LIMIT ?)",
        {report.Replay.ReplayId - mostKept, ReplaysRecommended});
}

}  // namespace Tavro::DevServer
