/*
 * Turns ranked seasons over and answers what their boards show. The running season's rank scores
 * are read from the players; wins by profession and the ended season's scores lie in standings,
 * under season, board and player. Two counters name the running season and the one that ended
 * last. Between turns, Score and CountWin feed the running season; TurnIfDue then keeps the
 * scores, moves the counters and settles each member. Settling makes a reward available, and
 * SendReward or TakeReward, whichever comes first, uses it up.
 */
#include "devserver/world/seasons.h"

#include "devserver/rules/ladder.h"
#include "devserver/rules/loot.h"
#include "devserver/world/mailbox.h"

namespace Tavro::DevServer::Seasons {

namespace {

constexpr std::string_view SeasonCounter = "season", LastSeasonCounter = "last season";

int64_t NumberOf(World& world, bool isLastSeason) {
    return world.Counter(isLastSeason ? LastSeasonCounter : SeasonCounter);
}

// The first call makes the row and later ones add to it: a score of 3 and one more win give 4. The
// conflict arises only because season, board and player together are unique.
void AddWins(World& world, int64_t season, int32_t board, int64_t playerId, int32_t wins) {
    world.Store.Run(
        "INSERT INTO standings VALUES (?, ?, ?, ?) ON CONFLICT DO UPDATE SET score = score + excluded.score",
        {season, board, playerId, wins});
}

/// Computer players win the same in every season, and keep their scores.
void EnterComputers(World& world, int64_t season) {
    // Wins are added, not set, so this may run only once for a season; a second run would double
    // them.
    for (const auto& row : world.Tables.Computers.Data()) {
        const auto* deck = world.Tables.StarterDecks.TryGetData(row.AiId);
        // The class of the starter deck is the board. A row without such a deck, or whose player
        // isn't in the store, is left out.
        if (deck && world.Players.Summary(Players::IdOfComputer(row.ID)))
            AddWins(world, season, deck->Class, Players::IdOfComputer(row.ID), row.WinCount);
    }
}

void Settle(World& world, Player& player, int32_t season) {
    auto& progress = player.Progress;
    // Taken before the score is lowered: the reward and the limit both belong to the stage reached
    // in the season that ended.
    const auto& stage = world.Tables.Stage(progress.RankStage);
    // Only a player who fought gets a new reward. One that is still waiting from before keeps its
    // own season and stage.
    if (progress.ArenaSeasonRewardState == Fought) {
        progress.ArenaSeasonRewardState = stage.SeasonPack > 0 ? RewardAvailable : HaventFought;
        progress.ArenaSeasonRewardSeason = season;
        progress.ArenaSeasonRewardRankStage = stage.ID;
    }
    progress.RankScoreMaxThisSeason = 0;
    // SettleRank is a ceiling, and a negative one leaves the score alone. With a ceiling of 2000,
    // a score of 2400 falls to 2000 and one of 1500 stays.
    SetRankScore(world.Tables, progress,
                 stage.SettleRank >= 0 ? std::min(progress.RankScore, stage.SettleRank) : progress.RankScore);
    if (world.Clients.SessionOf(player.Id)) SendReward(world, player);  // others get it when they sign in
    world.NotifyProgress(player);
}

}  // namespace

void TurnIfDue(World& world) {
    const auto season = world.Calendar.SeasonAt(World::Now());
    const int64_t stored = NumberOf(world, false);
    // A clock that was set back undoes nothing.
    if (!season || season->Number <= stored) return;

    // A new world's computer players have a past.
    const int64_t ended = stored != 0 ? stored : season->Number - 1;
    // With nothing stored and season 7 in the calendar, season 6 counts as ended and gets the
    // computer players' wins. If the store knows season 4 instead, 4 is the one that ended,
    // however many have passed since.
    if (stored == 0) EnterComputers(world, ended);
    // The next statement copies scores inside the database, so changes that are still in memory
    // must be written first.
    world.Players.Flush();
    world.Store.Run("INSERT OR REPLACE INTO standings SELECT ?, ?, id, score FROM players WHERE score > 0",
                    {ended, RankScoreBoard});
    // Keeps the season that just ended, with its wins by profession, and drops those before it.
    world.Store.Run("DELETE FROM standings WHERE season < ?", {ended});
    // Both counters move before anybody is settled, because SendReward reads the last season's
    // score through them.
    world.SetCounter(LastSeasonCounter, ended);
    world.SetCounter(SeasonCounter, season->Number);
    EnterComputers(world, season->Number);
    // Computer players aren't settled, which is how they keep their scores.
    for (const int64_t id : world.Store.Numbers("SELECT id FROM players WHERE NOT is_computer"))
        Settle(world, world.Players.Get(id), static_cast<int32_t>(ended));
}

std::vector<Standing> Top(World& world, int32_t board, bool isLastSeason, int32_t count) {
    // Equal scores are ordered by the lower id, the same rule by which PlaceOf counts.
    const auto rows =
        board == RankScoreBoard && !isLastSeason
            ? world.Store.Query("SELECT id, score FROM players WHERE score > 0 ORDER BY score DESC, id LIMIT ?",
                                {count})
            : world.Store.Query(
                  "SELECT player, score FROM standings WHERE season = ? AND board = ? ORDER BY score DESC, player LIMIT ?",
                  {NumberOf(world, isLastSeason), board, count});
    std::vector<Standing> standings;
    for (const Row& row : rows)
        standings.push_back({row.Number(0), row.Number32(1)});
    return standings;
}

// The running rank score comes from the player's record, everything else from standings. A player
// without a row there has 0.
int32_t ScoreOf(World& world, int64_t playerId, int32_t board, bool isLastSeason) {
    if (board == RankScoreBoard && !isLastSeason) return world.Players.Get(playerId).Progress.RankScore;
    return static_cast<int32_t>(
        world.Store.Number("SELECT score FROM standings WHERE season = ? AND board = ? AND player = ?",
                           {NumberOf(world, isLastSeason), board, playerId}));
}

// One more than the number of players ahead. If two have more points and players 3 and 8 share the
// next score, 3 is third and 8 is fourth.
int32_t PlaceOf(World& world, const Player& player) {
    if (player.Progress.RankScore == 0) return 0;
    return static_cast<int32_t>(
        world.Store.Number("SELECT 1 + count(*) FROM players WHERE score > ?1 OR (score = ?1 AND id < ?2)",
                           {player.Progress.RankScore, player.Id}));
}

void Score(World& world, Player& player, int32_t score) {
    // Must be read before SetRankScore, which may raise it.
    const int32_t reached = player.Progress.RankStageMax;
    SetRankScore(world.Tables, player.Progress, score);
    // One leap may pass several stages: from a highest stage of 3 to 5, mails go out for 4 and for
    // 5. A stage whose pack has no ticket sends none.
    for (int32_t number = reached + 1; number <= player.Progress.RankStageMax; ++number) {
        if (const auto ticket = TicketFor(world.Tables, world.Tables.Stage(number).RankUpPack))
            Mailbox(world, player.Id).AddGifts("Servers/Mail/RankUp", {*ticket}, {number});
    }
}

void CountWin(World& world, int64_t playerId, int32_t profession) {
    AddWins(world, NumberOf(world, false), profession, playerId, 1);
}

void SendReward(World& world, Player& player) {
    auto& progress = player.Progress;
    if (progress.ArenaSeasonRewardState != RewardAvailable) return;
    // Cleared before the mail goes out, so a later call of this or of TakeReward finds nothing.
    progress.ArenaSeasonRewardState = HaventFought;
    // The pack is that of the stage noted by Settle, not of the present one, which may be lower by
    // now.
    const int32_t pack = world.Tables.Stage(progress.ArenaSeasonRewardRankStage).SeasonPack;
    if (const auto ticket = TicketFor(world.Tables, pack))
        Mailbox(world, player.Id)
            .AddGifts("Servers/Mail/Season", {*ticket},
                      {ScoreOf(world, player.Id, RankScoreBoard, /*isLastSeason=*/true), progress.RankScore});
}

// Draws from the pack at once, where SendReward mails a ticket for it. Both test and clear the
// same state, so a reward is paid out by one of them only.
Loot TakeReward(World& world, Player& player) {
    auto& progress = player.Progress;
    if (progress.ArenaSeasonRewardState != RewardAvailable) return {};
    progress.ArenaSeasonRewardState = HaventFought;
    return DrawReward(world.Tables, HV::HVRewardType::CardPack,
                      world.Tables.Stage(progress.ArenaSeasonRewardRankStage).SeasonPack, world.Chance);
}

}  // namespace Tavro::DevServer::Seasons
