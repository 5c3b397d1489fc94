/*
 * Answers requests for the leaderboards and for the player's own standing, with the figures taken
 * from Seasons. One board ranks by rank score, and each profession has a board of wins under its
 * own number. Each handler hands its data to request.Then as a separate event and returns a bare
 * ack, so the response itself carries no figures. The season comes from a flag in the request,
 * except for the player's own place.
 */
#include "devserver/services/social/leaderboard_service.h"

#include "devserver/world/seasons.h"
#include "records/battle_enums.h"
#include "records/billboard_records.h"

namespace Tavro::DevServer {

using namespace Gameplay::Halvane;

namespace {

constexpr int32_t RowsOfABoard = 100;
// These bounds serve as the range of valid win boards and as the loop in OwnWinCounts, so the
// professions must be numbered without gaps between them.
constexpr auto FirstProfession = static_cast<int32_t>(HVProfession::SwordMan),
               LastProfession = static_cast<int32_t>(HVProfession::Necromancer);

// Both list records have rows made of the player's details and a score, so one template fills
// either.
template <class List>
Params BoardPayload(World& world, int32_t board, bool isLastSeason) {
    List list{decltype(List::DataList)::Empty()};
    int32_t place = 0;
    // Places are given out in the order in which Top yields the rows, starting at 1. Equal scores
    // still get different places.
    for (const auto& [playerId, score] : Seasons::Top(world, board, isLastSeason, RowsOfABoard)) {
        // A player on a board must have a summary, as value() throws without one.
        const PlayerSummary player = world.Players.Summary(playerId).value();
        list.DataList.push_back(
            {{++place, playerId, player.Name, player.GuildId, player.GuildName, player.HeadIconId}, score});
    }
    return PayloadOf(list);
}

}  // namespace

LeaderboardService::LeaderboardService(World& world)
    : GameService(world, SubsystemCategory::HVBillboardSystem, Acks::Plain<HVBillboardAck>()) {
    using namespace BillboardCode;
    On(ReqRetrieve, RespRetrieve, &LeaderboardService::Retrieve);
    On(ReqGetSelfRankScoreBySeason, RespGetSelfRankScoreBySeason, &LeaderboardService::OwnRankScore);
    On(ReqGetSelfWinCountBySeason, RespGetSelfWinCountBySeason, &LeaderboardService::OwnWinCounts);
    On(ReqGetSelfRankThisSeason, RespGetSelfRankThisSeason, &LeaderboardService::OwnRank);
}

Answer LeaderboardService::Retrieve(const Request& request) {
    int32_t board = 0;
    bool isLastSeason = false;
    Request::Require(HVBillboardPayload::ReqRetrieve::Parse(request.Parameters, board, isLastSeason));
    const bool isOfScores = board == Seasons::RankScoreBoard;
    // The score board is let through before the range check, so its number needn't lie among the
    // professions.
    if (!isOfScores && (board < FirstProfession || board > LastProfession)) return HVBillboardAck::NoData;
    request.Then(BillboardCode::EventRetrieve,
                 isOfScores ? BoardPayload<HVBillboardRankScoreInfoDataList>(_world, board, isLastSeason)
                            : BoardPayload<HVBillboardWinCountInfoDataList>(_world, board, isLastSeason));
    return {};
}

Answer LeaderboardService::OwnRankScore(const Request& request) {
    const bool isLastSeason = request.Read<HVBillboardPayload::ReqIsLastSeason, bool>();
    const int32_t score = Seasons::ScoreOf(_world, request.PlayerId, Seasons::RankScoreBoard, isLastSeason);
    request.Then(BillboardCode::EventGetSelfRankScoreBySeason, HVBillboardPayload::EventRankScore::Create(score));
    return {};
}

Answer LeaderboardService::OwnWinCounts(const Request& request) {
    const bool isLastSeason = request.Read<HVBillboardPayload::ReqIsLastSeason, bool>();
    HVWinCountInfoDataList counts;
    // The last profession is included, and each one gets a row whatever its score.
    for (int32_t profession = FirstProfession; profession <= LastProfession; ++profession)
        counts.DataList.push_back({profession, Seasons::ScoreOf(_world, request.PlayerId, profession, isLastSeason)});
    request.Then(BillboardCode::EventGetSelfWinCountBySeason, PayloadOf(counts));
    return {};
}

Answer LeaderboardService::OwnRank(const Request& request) {
    // Unlike the two handlers above, this one reads no season from the request.
    request.Then(BillboardCode::EventGetSelfRankThisSeason,
                 HVBillboardPayload::EventRank::Create(Seasons::PlaceOf(_world, request.Me())));
    return {};
}

}  // namespace Tavro::DevServer
